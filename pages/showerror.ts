/*
 * Shows the "Error" view, filled with four values from the page's address, once the edition is
 * ready.
 */
import "./common";
import { getUrlVars } from "../src/core/address";
import { CONTROLLER } from "../src/core/controller";
import { whenReady } from "./edition";

const value = (key: string) => String(getUrlVars(window.location.href, key));

whenReady(() =>
  CONTROLLER.loadView("Error", {
    errortype: value("error"),
    block: value("block"),
    warn: value("warn"),
    days: value("days"),
  }),
);
Client.removeDialog();
