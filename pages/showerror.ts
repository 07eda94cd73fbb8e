import "./common";
import { getUrlVars } from "../src/core/address";
import { CONTROLLER } from "../src/core/controller";

const value = (key: string) => String(getUrlVars(window.location.href, key));

CONTROLLER.loadView("Error", {
  errortype: value("error"),
  block: value("block"),
  warn: value("warn"),
  days: value("days"),
});
Client.removeDialog();
