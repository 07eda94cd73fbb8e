/** What every page with screens begins with. It comes before all other imports: constants are read from the phone. */
import "../src/host/connect";
import "../src/core/styles/app.css";
import { handleBackClick } from "../src/core/back";
import { CONTROLLER } from "../src/core/controller";
import { exposeToHost } from "../src/core/expose";
import { guarded } from "../src/core/log";
import { listenForLogout, onScreenLocked } from "../src/core/session";
import { SERVICECONFIG } from "../src/edition/services";
import { VIEWCONFIG } from "../src/edition/views";

guarded("device orientation", () => {
  Platform.setDeviceOrientation("portrait");
  Platform.enableZoom(false);
});
exposeToHost({ handleBackClick, onScreenLocked });
listenForLogout();
CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
