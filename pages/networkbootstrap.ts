import "./common";
import { CONTROLLER } from "../src/core/controller";
import { openPage } from "../src/core/pages";
import { state } from "../src/core/state";

state.NETWORK_BOOTSTRAP = true;
if (Platform.getBootstrapStatus() === "completed") {
  openPage("index");
} else {
  CONTROLLER.loadView("Signin");
}
Client.removeDialog();
