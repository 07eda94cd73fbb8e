/*
 * Draws the student's badges, or a single text in their place, from one template.
 */
import "./templates/mybadges.hbs";
import "./rewards.css";
import { TITLE_BADGES, YOU_HAVE_NO_BADGES_EARNED } from "../../edition/messages";
import type { getUserBadge } from "../../services/user/rewards";
import { PlainView } from "../../shell/plain-view";

type Badges = ReturnType<typeof getUserBadge>;

/** The badges that the portal has awarded, as it has composed them. */
export class MyBadgesView extends PlainView<Badges> {
  override getTitle(): string {
    return TITLE_BADGES;
  }

  override renderContent(badges: Badges): void {
    // A string reply is itself the text to show. A list travels with the text for no badges, which
    // an empty list needs.
    const context = typeof badges === "string" ? { text: badges } : { data: badges, text: YOU_HAVE_NO_BADGES_EARNED };
    this.renderTemplate("mybadges", context, "#content_wrapper", true);
  }
}
