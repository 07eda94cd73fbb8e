import { CONTROLLER } from "../core/controller";
import { byId, rebuildPage, whenTurned } from "../core/dom";
import { guarded } from "../core/log";
import { forgetOutsideSignIn } from "../core/session";
import { state } from "../core/state";
import { USER_LOGOUT_ERROR } from "../edition/messages";

/** The portal has refused the session and renewing it failed: nobody is signed in any more. */
export function callAccessDenied(): void {
  guarded("callAccessDenied", () => {
    Platform.setPreference("saml_access_denied", "true");
    forgetOutsideSignIn();
    endTeacherReview();
    const user = state.OBJECT_USER_DATA;
    if (user) {
      user.loginRequiredOnline = true;
      Platform.saveObject("user", user.uid, "content", JSON.stringify(user));
    }
    Platform.saveObject("currentuser", "1", "content", "");
    Platform.showMessage(USER_LOGOUT_ERROR);
    rebuildPage();
    whenTurned("portrait", () => {
      clearTimeout(state.titleTimer);
      Platform.setStatusAndNavigationBar(true);
      CONTROLLER.loadView("Signin");
    });
  });
}

/** "Logout" */
export function loadSigninPage(): false {
  rebuildPage();
  Platform.saveObject("currentuser", "1", "content", "");
  Platform.saveObject("Currentteacher", "2", "content", "");
  Platform.setPreference("teacherreview", "off");
  forgetOutsideSignIn();
  CONTROLLER.loadView("Signin");
  return false;
}

function endTeacherReview(): void {
  if (Platform.getPreference("teacherreview") !== "on") return;
  const label = byId("review")?.querySelector(".homemenu_li_text");
  if (label) label.textContent = "Teacher Review Mode: Off";
  Platform.setPreference("teacherreview", "off");
}
