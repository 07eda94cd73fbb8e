import "./templates/platform_infolist.hbs";
import { InfoListView } from "./info-list-view";

/** "About Us" of an edition without a client of its own: it presents the platform. */
export class PlatformInfoListView extends InfoListView {
  protected override readonly template = "platform_infolist";
}
