import "./common";
import { getUrlVars } from "../src/core/address";
import { CONTROLLER } from "../src/core/controller";

/** Time for the phone to hand over the user whom it is setting up. */
const USER_TIME = 5000;

Client.showDialog();
if (Platform.getBootstrapStatus() === "completed") {
  Client.removeDialog();
  window.location.assign("index.html");
} else if (CONTROLLER.getService("Settings").getLastLoggedinUser()) {
  CONTROLLER.loadView("Bootstrap");
} else {
  const username = encodeURIComponent(String(getUrlVars(window.location.href, "username")));
  setTimeout(() => window.location.assign(`index.html?username=${username}`), USER_TIME);
}
