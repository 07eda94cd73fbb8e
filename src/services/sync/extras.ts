import { guarded } from "../../core/log";
import type { ProductRecord } from "../../core/records";
import { state } from "../../core/state";
import { saveRecord } from "../../core/store";
import type { PendingEvent } from "../../host/contract";
import { applyAtOnce, removePendingEvent } from "./pending";
import { removeObject } from "./relations";

// What lies beside the content tree: products, the FAQ and folders.

interface FolderRecord {
  nid: string;
  /** A file below the document root. The phone refuses a path that leads anywhere else. */
  path?: string | null;
}

declare module "../../core/records" {
  interface StoreRecords {
    folder: FolderRecord;
    faq: { nid: string };
  }
}

export function downloadPendingUserProducts(products: ProductRecord[], event: PendingEvent): void {
  if (products.length > 0) {
    guarded("downloadPendingUserProducts", () => saveRecord("userproducts", state.OBJECT_USER_ID, products));
  }
  removePendingEvent(event.id);
}

export function downloadPendingFAQ(entries: { nid: string }[], event: PendingEvent): void {
  applyAtOnce(entries, event, (entry) => saveRecord("faq", entry.nid, entry));
}

/** The request was for the first folder, so its file is the one that is out of date. */
export function downloadModifiedFolder(folders: FolderRecord[], event: PendingEvent): void {
  applyAtOnce(folders, event, (folder, position) => {
    removeObject("folder", folder.nid);
    saveRecord("folder", folder.nid, folder);
    if (position === 1) deleteModifiedFolder(folder);
  });
}

export function deleteModifiedFolder(folder: FolderRecord | undefined): void {
  if (folder?.path && Platform.isFilePresentInDocRoot(folder.path)) Platform.deleteFileFromDocRoot(folder.path);
}
