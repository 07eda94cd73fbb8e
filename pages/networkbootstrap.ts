import "./common";
import { CONTROLLER } from "../src/core/controller";
import { state } from "../src/core/state";

state.NETWORK_BOOTSTRAP = true;
if (Platform.getBootstrapStatus() === "completed") {
  window.location.assign("index.html");
} else {
  CONTROLLER.getService("Settings");
  CONTROLLER.loadView("Signin");
}
Client.removeDialog();
