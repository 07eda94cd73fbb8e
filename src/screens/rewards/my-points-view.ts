/*
 * Draws the student's points from the stored profile, with a way to the goodies unless that tab is
 * hidden; Back leads home.
 */
import "./templates/mypoints.hbs";
import "./rewards.css";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { REDEEM } from "../../edition/home";
import { storedPoints } from "../../services/user/profile";
import { openHome, PlainView } from "../../shell/plain-view";
import { bindStudent, refreshPoints } from "../../shell/student";

/** The student's points, and the way to spend them. */
export class MyPointsView extends PlainView {
  override getTitle(): string {
    return "My Points";
  }

  override renderContent(): void {
    CONTROLLER.setVariable("previousView", "MyPoints");
    // With "Redeem Points" among the hidden tabs canRedeem is false, and the page has no link to
    // the goodies.
    const context = { points: storedPoints(), canRedeem: !state.HOMEPAGETABSTOHIDE.includes(REDEEM) };
    this.renderTemplate("mypoints", context, "#content_wrapper", true);
    bindStudent();
    refreshPoints();
  }

  override onBack(): void {
    openHome();
  }
}
