import "../src/host/connect";
import "../src/core/styles/app.css";
import "../src/shell/header.css";
import { getUrlVars } from "../src/core/address";
import { alert } from "../src/core/dialogs";
import { whenTapped } from "../src/core/dom";
import { exposeToHost } from "../src/core/expose";
import { openPage } from "../src/core/pages";

Client.removeDialog();
exposeToHost({
  handleBackClick() {
    Platform.closeApplication();
    return "";
  },
});
whenTapped("#retry", () => {
  if (Platform.getNetworkState()) {
    openPage("bootstrap", { classname: getUrlVars(window.location.href, "classname") ?? "" });
  } else {
    alert("Internet connectivity is required to continue. Please check your internet connection");
  }
});
