/*
 * Lists what points can buy and buys one goodie after a confirmation. Each drawing reads the
 * stored points afresh and works out what every goodie still lacks, so a purchase only has to
 * lower the stored points and draw again. A tap finds its goodie by its index in the sorted list.
 */
import "./templates/redeem.hbs";
import "./rewards.css";
import { alert, confirm } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { sortByRank } from "../../core/lists";
import { escaped } from "../../core/markup";
import { withProgress } from "../../core/progress";
import { OBJECT_SERVER_DOMAIN } from "../../edition/addresses";
import { GET_REDEMPTION_FAILURE, REDEEM_TITLE } from "../../edition/messages";
import { addStoredPoints, storedPoints } from "../../services/user/profile";
import { type GoodieRecord, getRedeempoints, getRedemptionDetails } from "../../services/user/rewards";
import { PlainView } from "../../shell/plain-view";

/** What the student's points can buy. */
export class RedeemView extends PlainView {
  private goodies: GoodieRecord[] = [];
  /** Stands in place of an empty list. */
  private failure = GET_REDEMPTION_FAILURE;
  private isBuying = false;

  override getTitle(): string {
    return REDEEM_TITLE;
  }

  override renderContent(): void {
    this.drawWithProgress("Loading", () => {
      const reply = getRedemptionDetails();
      // A reply that is neither list nor string changes nothing: the list stays as it was and the
      // default failure text stands.
      if (Array.isArray(reply)) this.goodies = sortByRank(reply);
      else if (typeof reply === "string") this.failure = reply;
      this.draw();
    });
  }

  private draw(): void {
    const points = storedPoints();
    // With 90 points, a goodie of 150 misses 60 and one of 50 misses 0.
    const goodies = this.goodies.map((goodie) => ({
      ...goodie,
      image: `${OBJECT_SERVER_DOMAIN}/${goodie.file}`,
      missing: Math.max(0, Number(goodie.points) - points),
    }));
    this.renderTemplate("redeem", { points, goodies, failure: this.failure }, "#content_wrapper", true);
    whenTapped(".redeem_goodie", ({ dataset }) => {
      const goodie = this.goodies[Number(dataset.index)];
      const question = `Redeem ${goodie.points} points for <b>${escaped(goodie.name)}</b>?`;
      confirm(question, () => this.buy(goodie), "Yes", "No");
    });
  }

  private async buy({ nid, name, points }: GoodieRecord): Promise<void> {
    // Yes can be tapped twice before the dialog is gone; the second call ends here, so the points
    // are taken once.
    if (this.isBuying) return;
    this.isBuying = true;
    await withProgress("Loading", () => {
      const result = getRedeempoints(nid);
      // Only true counts as bought. Another truthy reply is shown as the message, and the points
      // stay.
      if (result === true) {
        addStoredPoints(-Number(points));
        this.draw();
        alert(`<b>${escaped(name)}</b> is yours!`);
      } else if (result) alert(result);
    });
    this.isBuying = false;
  }
}
