import "../src/host/connect";
import "../src/core/styles/app.css";
import { getUrlVars } from "../src/core/address";
import { alert } from "../src/core/dialogs";
import { whenTapped } from "../src/core/dom";
import { exposeToHost } from "../src/core/expose";

Client.removeDialog();
exposeToHost({ handleBackClick: () => Platform.closeApplication() });
whenTapped("#retry", () => {
  if (Platform.getNetworkState()) {
    const group = getUrlVars(window.location.href, "classname") ?? "";
    window.location.assign(`bootstrap.html?classname=${encodeURIComponent(group)}`);
  } else {
    alert("Internet connectivity is required to continue. Please check your internet connection");
  }
});
