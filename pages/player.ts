import "./common";
import { CONTROLLER } from "../src/core/controller";
import { setUserProductType } from "../src/core/session";
import { VideoPageView } from "../src/screens/video-page/video-page-view";
import { whenReady } from "./edition";

// A video is watched with the phone held either way.
Platform.setDeviceOrientation("remove");

// No screen of the app leads here, so no registry names this one.
whenReady(() => {
  setUserProductType();
  const view = new VideoPageView();
  CONTROLLER.activeView = view;
  view.render();
});
Client.removeDialog();
