/** What every page with screens begins with. It comes before all other imports: constants are read from the phone. */
import "../src/host/connect";
import "../src/core/styles/app.css";
import { handleBackClick } from "../src/core/back";
import { CONTROLLER } from "../src/core/controller";
import { rebuildPage } from "../src/core/dom";
import { exposeToHost } from "../src/core/expose";
import { guarded } from "../src/core/log";
import { listenForLogout, onScreenLocked } from "../src/core/session";
import { edition } from "../src/edition/edition";
import { SERVICECONFIG } from "../src/registry/services";
import { VIEWCONFIG } from "../src/registry/views";
import { setLastLoggedinUser } from "../src/services/user/current-user";

guarded("error while setting zoom or setting device orientation.", () => {
  Platform.setDeviceOrientation("portrait");
  Platform.enableZoom(false);
});
document.title = edition.PROJECT_TITLE;
rebuildPage();
// From here on the phone can call these two by name; pages may expose more of their own later.
exposeToHost({ handleBackClick, onScreenLocked });
listenForLogout();
// Has to happen while this module loads: the importing pages call `CONTROLLER.loadView` by name in
// their own code, which runs after it.
CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
// `bootstrap` asks for the last user right after this import, so this can't be put off to a
// callback.
setLastLoggedinUser();
