import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";
import { edition } from "../edition/edition";
import { SHELL } from "../edition/peersync";
import { HomePageView } from "../screens/peers/alone/home-page-view";
import { PeerSyncService } from "../screens/peers/peer-sync-service";
import { corvath_dialog_show } from "../shell/platform-alert";
import { PEER_VIEWS } from "./peer-views";

/** Sets up the page that has no other screens than those from phone to phone. */
export function loadPeerSyncShell(): void {
  const { CLIENT_NAME, PLATFORM_VERSION, USER_PRODUCT_TYPE, APP_USER_GROUPS } = SHELL;
  Object.assign(edition, { CLIENT_NAME, PLATFORM_VERSION });
  Object.assign(state, { USER_PRODUCT_TYPE, APP_USER_GROUPS, PEER_HEADER: "peersync_header" });
  state.showAlert = corvath_dialog_show;
  CONTROLLER.loadConfig({ PeerSync: PeerSyncService }, { ...PEER_VIEWS, HomePage: async () => HomePageView });
}
