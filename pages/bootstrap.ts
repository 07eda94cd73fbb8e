import "./common";
import { getUrlVars } from "../src/core/address";
import { CONTROLLER } from "../src/core/controller";
import { openPage } from "../src/core/pages";
import { getLastLoggedinUser } from "../src/services/user/current-user";
import { whenReady } from "./edition";

/** Time for the phone to hand over the user whom it is setting up. */
const USER_TIME = 5000;

Client.showDialog();
if (Platform.getBootstrapStatus() === "completed") {
  Client.removeDialog();
  openPage("index");
} else if (getLastLoggedinUser()) {
  whenReady(() => CONTROLLER.loadView("Bootstrap"));
} else {
  const username = String(getUrlVars(window.location.href, "username"));
  setTimeout(() => openPage("index", { username }), USER_TIME);
}
