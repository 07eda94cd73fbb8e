import { CONTROLLER } from "../core/controller";
import { openMessage } from "../core/dialogs";
import { rebuildSkeleton, whenTurned } from "../core/dom";
import { cleanStrictly } from "../core/markup";
import { withProgress } from "../core/progress";
import { disableZoom } from "../core/zoom";
import { INTERNET_ERROR } from "../edition/messages";

/**
 * The alert of pages that have no other. On a screen that a notification has opened, its button first leads back to the
 * notifications or home.
 */
export function corvath_dialog_show(text: string, callback?: () => void): void {
  const previous = CONTROLLER.getVariable("previousView");
  const isNotified =
    CONTROLLER.getVariable("notificationType") === "action" && !CONTROLLER.getVariable("notificationUrlType");
  const isLost = text === INTERNET_ERROR || (previous && previous !== "HomePage");

  const goOn = () => {
    const here = CONTROLLER.activeViewName;
    if (here === "TestSeries") return;
    if (isNotified && isLost) {
      rebuildSkeleton();
      disableZoom();
      withProgress("Loading...", () =>
        whenTurned("portrait", () => CONTROLLER.loadView(here === "Notifications" ? here : "HomePage")),
      );
    }
    CONTROLLER.setVariable("notificationUrlType", "");
    CONTROLLER.setVariable("notificationType", "");
    callback?.();
  };
  openMessage(cleanStrictly(text), { className: "message", buttons: [{ text: "Ok", run: goOn }] });
}
