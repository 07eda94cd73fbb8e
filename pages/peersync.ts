/*
 * Sets up the peer sync page without `common`, so it has its own back handler and loads
 * `loadPeerSyncShell` in place of the full configuration. The shell and the user come before
 * `HomePage` is loaded.
 */
import "../src/host/connect";
import "../src/core/styles/app.css";
import { CONTROLLER } from "../src/core/controller";
import { rebuildPage } from "../src/core/dom";
import { exposeToHost } from "../src/core/expose";
import { edition } from "../src/edition/edition";
import { loadPeerSyncShell } from "../src/registry/peersync";
import { handleBackClick } from "../src/screens/peers/alone/client";
import { setLastLoggedinUser } from "../src/services/user/current-user";

document.title = edition.PROJECT_TITLE;
rebuildPage();
exposeToHost({ handleBackClick });
loadPeerSyncShell();
setLastLoggedinUser();
CONTROLLER.loadView("HomePage");
