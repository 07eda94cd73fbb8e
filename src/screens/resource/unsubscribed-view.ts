/*
 * Puts a video's preview into a frame on the page once the phone is in landscape, and leads on to
 * the neighbours in the chapter. The frame reports taps through window messages, and these bring
 * back the title and the phone's bars for a while. A step to a neighbour passes the gate first,
 * then looks for a source, and only then loads the Resource view.
 */
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId, hide, show, whenTurned } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { FIRST_CONTENT_MSG } from "../../edition/messages";
import { OBJECT_CHAPTER, OBJECT_VIDEO } from "../../edition/words";
import { getResourcesForChapter } from "../../services/catalog/modules";
import { getResourcePath, getUnsubscribedResourcePath } from "../../services/files/playback";
import { admit } from "../../shell/assessment";
import { platformView } from "../../shell/platform-view";
import { isVideoViewable } from "../../shell/sequence";
import { showFrame } from "../../widgets/framed-page";
import { leave, onBack, openOrigin } from "./leave";
import { drawPage } from "./page";
import { paramsOfNeighbour, type ResourceOpenParams } from "./params";

const FRAME = "unsubscribed_resource";
/** Milliseconds for which a tap on the preview brings back the title. */
const TITLE_TIME = 5000;

/** The portal's preview of a video outside the student's subscriptions. */
export class UnsubscribedResourceView extends platformView<ResourceOpenParams> {
  override readonly level = "item";

  /**
   * One timer serves all taps, so a new tap replaces the running countdown instead of adding a
   * second one.
   */
  private titleTimer?: ReturnType<typeof setTimeout>;

  override renderHeader(): void {}

  override renderFooter(): void {}

  override renderContent(params: ResourceOpenParams): void {
    const address = getUnsubscribedResourcePath(params.resourceid);
    const title = storedRecord(OBJECT_VIDEO, params.resourceid)?.title ?? "";
    drawPage(this, params, title);
    hide("#video-menu-icon");
    byId("wrapper")?.classList.add("preview");
    whenTurned("landscape", () => {
      // The turn may come after another item has been opened. The comparison is by identity, so
      // only the very params object of this opening still gets its frame.
      if (state.RESOURCE_PARAMS === params) this.showResource(address, title);
    });
  }

  private showResource(address: string, title: string): void {
    Platform.keepScreenOn();
    showFrame(() => address, { id: FRAME, title, wrapper: ".player", allow: "autoplay; fullscreen" });
    const frame = byId<HTMLIFrameElement>(FRAME);
    // Nothing removes this listener when the screen is left: it removes itself at the first
    // message that arrives after the frame has gone from the page. Messages from other windows are
    // ignored, and the flag is the string "true", not a boolean.
    const listen = ({ source, data }: MessageEvent) => {
      if (!frame?.isConnected) window.removeEventListener("message", listen);
      else if (source === frame.contentWindow && data?.videoclicked === "true") this.showTitleBar(frame);
    };
    window.addEventListener("message", listen);
  }

  private showTitleBar(frame: HTMLElement): void {
    Platform.setStatusAndNavigationBar(true);
    show(".title-overlay-wrapper");
    this.hideTitleBar(frame);
  }

  /**
   * Taps at 0 and 3 seconds hide the title at 8 seconds, not at 5.
   */
  private hideTitleBar(frame: HTMLElement): void {
    clearTimeout(this.titleTimer);
    this.titleTimer = setTimeout(() => {
      // Once the frame is gone, the phone's bars belong to the next screen and must stay as they
      // are.
      if (!frame.isConnected) return;
      Platform.setStatusAndNavigationBar(false);
      hide(".title-overlay-wrapper");
    }, TITLE_TIME);
  }

  nextResource(params: ResourceOpenParams): void {
    this.move(params, 1, `This is the last video of the ${OBJECT_CHAPTER}`);
  }

  prevResource(params: ResourceOpenParams): void {
    this.move(params, -1, FIRST_CONTENT_MSG);
  }

  /** A neighbour that is outside the subscriptions too gets its own preview from the gate. */
  private move(params: ResourceOpenParams, step: number, atTheEnd: string): void {
    clearTimeout(this.titleTimer);
    const { chapterid = "", courseid = "" } = params;
    const workouts = getResourcesForChapter(chapterid)?.workout ?? [];
    const at = workouts.findIndex(({ nid }) => nid === params.resourceid);
    const target = workouts[at + step];
    // An unknown item has index -1, and a step of 1 would then lead to workouts[0], the first of
    // the chapter.
    if (at < 0) return;
    if (!target) {
      alert(atTheEnd);
      return;
    }
    const catid = CONTROLLER.getVariable("activecatid");
    withProgress("Loading...", () => {
      const next = admit(target, paramsOfNeighbour(target, params));
      if (!next) return;
      // Only a step forward is checked, and only an explicit false stops it.
      if (step > 0 && isVideoViewable({ catid: catid ?? "", courseid, chapterid, resourceid: target.nid }) === false)
        return;
      const [mode, message] = getResourcePath(target.nid, courseid, catid) ?? [];
      if (mode === "error") alert(message);
      else CONTROLLER.loadView("Resource", next);
    });
  }

  /**
   * The call inside goes to the imported function, not back to this method.
   */
  override leave(): void {
    leave();
  }

  override onBack(): void {
    onBack(() => openOrigin("SubscribedCategories"));
  }
}
