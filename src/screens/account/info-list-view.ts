import "./templates/infolist.hbs";
import "./info-list.css";
import { CONTROLLER } from "../../core/controller";
import { hide, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ABOUT_US_TITLE } from "../../edition/messages";
import { SCHOOL_PROGRAM } from "../../edition/words";
import { getUserProducts } from "../../services/user/products";
import { platformView } from "../../shell/platform-view";

/** "About Us": the maker, whom the app is registered to, and its version. */
export class InfoListView extends platformView {
  override getTitle(): string {
    return ABOUT_US_TITLE;
  }

  override renderFooter(): void {
    hide("#footer_wrapper");
  }

  override renderContent(): void {
    const products = getUserProducts(state.OBJECT_USER_ID) || [];
    const context = {
      PROJECT_TITLE: edition.PROJECT_TITLE,
      SCHOOL_PROGRAM,
      productTitle: products.map(({ title }) => title).join(" , "),
      username: state.OBJECT_USER_NAME,
      appver: Platform.getApplicationVersionName(),
    };
    this.renderTemplate("infolist", context, "#content_wrapper", true);
    whenTapped("#info-button", () => Client.showSystemSettings());
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #right-menu-icon");
  }

  /** To the screen that has opened it, else to what the student was learning. */
  override onBack(): void {
    const previousView = CONTROLLER.getVariable("previousView");
    const courseid = CONTROLLER.getVariable("activecourseid");
    if (previousView === "HomePage" || previousView === "RightMenu") {
      CONTROLLER.loadView(previousView);
      if (previousView === "RightMenu") CONTROLLER.setVariable("previousView", "");
    } else if (CONTROLLER.getVariable("activecatid") && courseid) {
      CONTROLLER.loadView("Course", courseid);
    } else {
      CONTROLLER.loadView("Weeks");
    }
  }
}
