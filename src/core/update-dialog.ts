import { picture } from "../edition/pictures";
import { openMessage } from "./dialogs";
import { openTypedAddress, replaceURLWithHTMLLinks } from "./links";
import { cleanStrictly } from "./markup";

/** Offers the app update that the start-up page has noted. A forced one has no "LATER". */
export function corvath_update_dialog_show(title: string, description: string): void {
  const update = () => {
    Platform.setPreference("update_app_dailog", "true");
    Client.installApplication();
  };
  const isForced = Platform.getPreference("force_update_app") !== "false";
  const dialog = openMessage(
    `<div class="alert_dialog_update"><img src="${picture("../images/version_upgrade.png")}" alt=""> Update</div>
     <h2 class="update_dialog_title">${cleanStrictly(title)}</h2>
     <div id="update_link" class="update_dialog_description">${cleanStrictly(replaceURLWithHTMLLinks(description))}</div>`,
    {
      className: isForced ? "update_dialog message" : "update_dialog",
      buttons: [
        { text: "UPDATE NOW", run: update, stays: true },
        ...(isForced ? [] : [{ text: "LATER", quiet: true }]),
      ],
    },
  );
  dialog.querySelector("#update_link")?.addEventListener("click", (event) => {
    const link = event.target instanceof Element ? event.target.closest("a") : null;
    if (!link) return;
    event.preventDefault();
    event.stopPropagation();
    openTypedAddress(link.getAttribute("href") ?? "");
  });
}
