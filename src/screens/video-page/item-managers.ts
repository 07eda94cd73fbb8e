import { alert } from "../../core/dialogs";
import type { PlayerManager } from "../player/player-manager";
import { bindActions, openFramed, removeContent } from "./dialogs";

const DIALOG = "add_index_item_dialog";

/** The administration of the items of a video's index. */
export class IndexItemManager {
  protected readonly kind: string = "Index";
  protected readonly selector: string = ".index-item-action";
  /** What tells the portal's form the kind of item. */
  protected readonly query: Record<string, string> = {};

  constructor(private readonly player: PlayerManager) {}

  initAdminActions(indexid: string): void {
    bindActions(this.selector, this.actions(indexid));
  }

  protected actions(indexid: string): Parameters<typeof bindActions>[1] {
    return {
      add: () => this.addItem(indexid),
      remove: (element) => this.removeItem(element.getAttribute("itemid")),
    };
  }

  /** At the second where the video stands. */
  addItem(indexid: string): void {
    this.player.pauseVideo();
    const values = { ...this.query, indexid, videoDuration: Math.floor(Number(this.player.getTime())) };
    openFramed(DIALOG, `New ${this.kind} Item`, "/node/add/video-index-item", values);
  }

  removeItem(itemId: string | null): void {
    if (itemId) removeContent(itemId, "Are you sure to you want to delete this?");
    else alert(`Please Select a ${this.kind} Item to Remove`);
  }
}

/** A transcript's items are items of the index too, and can be imported. */
export class TranscriptItemManager extends IndexItemManager {
  protected override readonly kind = "Transcript";
  protected override readonly selector = ".index-transcript-item";
  protected override readonly query = { type: "transcript" };

  protected override actions(indexid: string) {
    return { ...super.actions(indexid), import: () => this.importItem(indexid) };
  }

  importItem(indexid: string): void {
    openFramed(DIALOG, "Import Items", "/reviewer/transcriptitem/import", { id: indexid });
  }
}
