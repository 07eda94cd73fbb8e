/*
 * Runs the page that offers another try at the bootstrap. A tap on the retry button leads back to
 * `bootstrap` if there is a network and shows an alert if not, while going back closes the app.
 */
import "../src/host/connect";
import "../src/core/styles/app.css";
import "../src/shell/header.css";
import { getUrlVars } from "../src/core/address";
import { alert } from "../src/core/dialogs";
import { all, whenTapped } from "../src/core/dom";
import { exposeToHost } from "../src/core/expose";
import { guarded } from "../src/core/log";
import { openPage } from "../src/core/pages";
import { edition } from "../src/edition/edition";

guarded("removeDialog", () => Client.removeDialog());
for (const title of all("title, .title_text")) title.textContent = edition.PROJECT_TITLE;
exposeToHost({
  handleBackClick() {
    Platform.closeApplication();
    return "";
  },
});
whenTapped("#retry", restartBootstrap);

function restartBootstrap(): void {
  if (Platform.getNetworkState()) {
    // The class name is handed on through the address; if it is missing, an empty one goes along.
    openPage("bootstrap", { classname: getUrlVars(window.location.href, "classname") ?? "" });
  } else {
    alert("Internet connectivity is required to continue. Please check your internet connection");
  }
}
