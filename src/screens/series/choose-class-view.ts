import "./templates/choose_class.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { openHome } from "../../shell/plain-view";
import { getGroupInfo } from "./collections";
import { SeriesView } from "./series-view";

/** A student of several classes says for which one he has come. */
export class ChooseClassView extends SeriesView {
  override getTitle(): string {
    return "Choose Class";
  }

  override renderContent(): void {
    const classes = getGroupInfo(state.OBJECT_USER_GROUPS).filter(({ type }) => type === "content");
    this.renderTemplate("choose_class", classes, "#content_wrapper", true);
    whenTapped(".class_row", ({ dataset: { nid } }) => {
      CONTROLLER.setVariables({ chosenClass: nid, activegroupid: nid });
      CONTROLLER.loadView(CONTROLLER.getVariable("renderTestCollection") === "true" ? "TestCollection" : "HomePage");
    });
  }

  override onBack(): void {
    openHome();
  }
}
