import "./templates/help.hbs";
import { CONTROLLER } from "../../../core/controller";
import { DOWNLOADS_URL } from "../../../edition/addresses";
import { edition } from "../../../edition/edition";
import { openHome, PlainView } from "../../../shell/plain-view";
import { showFrame, showPortalPage } from "../../../widgets/framed-page";
import "./help.css";

/** The portal's list of what the student can download. */
export class DownloadsView extends PlainView {
  override getTitle(): string {
    return "Downloads";
  }

  override renderContent(): void {
    showPortalPage(DOWNLOADS_URL, { dialog: true }, { id: "usercertificate_content", title: "Downloads", wait: 2000 });
  }

  override onBack(): void {
    openHome();
  }
}

export class GlossaryView extends PlainView {
  override getTitle(): string {
    return "Glossaries";
  }

  override renderContent(): void {
    showPortalPage("/glossary", { dialog: true }, { id: "glossary_content", title: "Glossaries", wait: 2000 });
  }

  override onBack(): void {
    openHome();
  }
}

/** The edition's help page, in the shape of a video. It is told its size. */
export class HelpView extends PlainView {
  override getTitle(): string {
    return "Help";
  }

  override renderContent(): void {
    const width = window.innerWidth - 20;
    const address = edition.BRIVO_HELP_URL && `${edition.BRIVO_HELP_URL}&width=${width}&height=${(9 * width) / 16}`;
    this.renderTemplate("help", {}, "#content_wrapper", true);
    if (address) showFrame(() => address, { id: "home_help", title: "Help", wrapper: "#help_frame" });
  }

  override onBack(): void {
    CONTROLLER.loadView("HomePage");
  }
}
