/*
 * Opens the index page if the content is complete, and otherwise the sign-in with
 * `NETWORK_BOOTSTRAP` already set for it.
 */
import "./common";
import { CONTROLLER } from "../src/core/controller";
import { openPage } from "../src/core/pages";
import { state } from "../src/core/state";
import { whenReady } from "./edition";

state.NETWORK_BOOTSTRAP = true;
if (Platform.getBootstrapStatus() === "completed") {
  openPage("index");
} else {
  whenReady(() => CONTROLLER.loadView("Signin"));
}
Client.removeDialog();
