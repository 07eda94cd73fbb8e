/*
 * Shows which products and user the app is registered to, together with its version, and works out
 * where Back leads. The way back depends on the controller's variables for the previous screen and
 * the active skill and sub-skill, on the edition, and on the last stored error.
 */
import "./templates/infolist.hbs";
import "./info-list.css";
import { CONTROLLER } from "../../core/controller";
import { hide, whenTapped } from "../../core/dom";
import type { Destination } from "../../core/screens";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ABOUT_US_TITLE } from "../../edition/messages";
import { SCHOOL_PROGRAM } from "../../edition/words";
import { getUserProducts } from "../../services/user/products";
import { platformView } from "../../shell/platform-view";

/** "About Us": the maker, whom the app is registered to, and its version. */
export class InfoListView extends platformView {
  /**
   * A subclass can name another template here and keep the same context and Back behaviour.
   */
  protected readonly template: string = "infolist";

  override getTitle(): string {
    return ABOUT_US_TITLE;
  }

  override renderFooter(): void {
    hide("#footer_wrapper");
  }

  override renderContent(): void {
    // Without products the joined title below becomes "".
    const products = getUserProducts(state.OBJECT_USER_ID) || [];
    const context = {
      PROJECT_TITLE: edition.PROJECT_TITLE,
      SCHOOL_PROGRAM,
      productTitle: products.map(({ title }) => title).join(" , "),
      username: state.OBJECT_USER_NAME,
      appver: Platform.getApplicationVersionName(),
    };
    this.renderTemplate(this.template, context, "#content_wrapper", true);
    whenTapped("#info-button", () => Client.showSystemSettings());
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #right-menu-icon");
  }

  /** To the screen that has opened it, else to what the student was learning. */
  override onBack(): void {
    const previousView = CONTROLLER.getVariable("previousView");
    CONTROLLER.goTo(wayBack(previousView));
    // Cleared after leaving, so the menu isn't taken for the previous screen another time; other
    // values stay as they are.
    if (previousView === "RightMenu") CONTROLLER.setVariable("previousView", "");
  }
}

/**
 * The first rule that fits wins, so the order matters. From "SubscribedCategories" with skill "7"
 * active, the second rule is skipped and the student lands in category "7".
 */
function wayBack(previousView: string | undefined): Destination {
  const catid = CONTROLLER.getVariable("activecatid");
  const courseid = CONTROLLER.getVariable("activecourseid");
  // The error screen can't be drawn without its parameters, so when none are stored the later
  // rules decide.
  if (previousView === "Error" && state.ERROR_TYPE) return { view: previousView, params: state.ERROR_TYPE };
  if (previousView === "SubscribedCategories" && !catid) return { view: previousView, params: "" };
  if (previousView === "HomePage" || previousView === "RightMenu") return { view: previousView };
  // Stands before the edition's rule: an open sub-skill is returned to in every edition, while a
  // skill alone leads to "Weeks" in that one.
  if (catid && courseid) return { view: "Course", params: courseid };
  if (edition.PROJECT_TITLE === "Zolvane") return { view: "Weeks" };
  return catid ? { view: "Category", params: catid } : { view: "AllSubjects" };
}
