/*
 * Fills the parts of the page frame for the home screen: the student's strip, a template that
 * needs no data, and the marked tab.
 */
import "./templates/homepage.hbs";
import "./home.css";
import { CONTROLLER } from "../core/controller";
import { markTab } from "../shell/footer";
import { platformView } from "../shell/platformview";
import { renderHomeHeader } from "./header";

/** The student's home and the root of the navigation. */
export class HomePageView extends platformView {
  override renderHeader(): void {
    renderHomeHeader();
  }

  override renderContent(): void {
    CONTROLLER.setVariable("previousView", "HomePage");
    this.renderTemplate("homepage", {}, "#content_wrapper", true);
  }

  override setCustomStyles(): void {
    markTab("home_icon");
  }

  /**
   * Home is the root, so Back closes the app.
   */
  override onBack(): void {
    Platform.closeApplication();
  }
}
