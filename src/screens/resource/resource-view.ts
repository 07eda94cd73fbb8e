import { platformView } from "../../shell/platform-view";
import { updateVideoViewHistory } from "./history";
import { renderContent } from "./items";
import { goBack, leave, loadCoursePage, onBack } from "./leave";
import { nextResource, prevResource } from "./moves";
import { checkInternet } from "./online";
import type { ResourceOpenParams } from "./params";

/** One item of the content tree: a video, a document, a package, an activity. Each operation lives in the module of its subject. */
export class ResourceView extends platformView<ResourceOpenParams> {
  /** The solution of a question leaves the quiz below it as it stands. */
  override render(params: ResourceOpenParams): void {
    if (params.solution_embed) this.renderContent(params);
    else super.render(params);
  }

  /** An item fills the page. */
  override renderHeader(): void {}

  override renderContent(params: ResourceOpenParams): void {
    renderContent(this, params);
  }

  override leave(): void {
    leave(this);
  }

  override onBack(): void {
    onBack(this);
  }

  goBack(): void {
    goBack();
  }

  loadCoursePage(): void {
    loadCoursePage();
  }

  nextResource(params: ResourceOpenParams, autonext?: boolean): void {
    nextResource(this, params, autonext);
  }

  prevResource(params: ResourceOpenParams): void {
    prevResource(this, params);
  }

  updateVideoViewHistory(event?: "onFinish"): void {
    updateVideoViewHistory(event);
  }

  checkInternet(): boolean {
    return checkInternet();
  }
}
