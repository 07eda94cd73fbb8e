import "./templates/attach_file.hbs";
import "./picture.css";
import { withQuery } from "../core/address";
import { alert, openDialog, removeDialog } from "../core/dialogs";
import { whenTapped } from "../core/dom";
import { exposeToHost } from "../core/expose";
import { type PortalAnswer, portalAddress, readReply } from "../core/portal";
import { orSignIn } from "../core/session";
import { state } from "../core/state";
import { renderMarkup } from "../core/templates";
import { ERROR_MESSAGE } from "../edition/messages";
import type { AsyncTaskRequest, ServerReply } from "../host/contract";
import { uploadFiletoServer } from "../services/files/posters";

/** A picture on the phone. */
export interface Picture {
  /** Where the page can show it from. */
  address: string;
  /** Where the phone finds it for an upload. */
  file: string;
}

export interface UploadedFile {
  fid: string;
  /** Its address on the portal. */
  filepath: string;
}

/** Who waits for the phone. A picture belongs to the screen that asked for it, whichever is open when it arrives. */
interface PictureReceivers {
  picked?: (localPath: string) => void;
  /** Of the uploads under way, oldest first. */
  uploaded: ((answer: PortalAnswer<UploadedFile[]>) => void)[];
}

declare module "../core/state" {
  interface State {
    pictureReceivers?: PictureReceivers;
  }
}

const PHOTO_FOLDER = "/sites/default/files/askexpertimages/";

/** A screen's words and ids for the choice between gallery and camera. */
export interface AttachSheet {
  id: string;
  /** With a title the sheet also has "Cancel". */
  title?: string;
  sources: { id: string; text: string; source: "gallery" | "camera" }[];
}

/**
 * Lets the user choose a picture. `attach` gets it while `form` is still in the page, and nothing when the choice is
 * given up.
 */
export function renderAttachFile(sheet: AttachSheet, form: Element, attach: (picture: Picture) => void): void {
  const dialog = openDialog({
    id: sheet.id,
    className: "sheet attach_sheet",
    content: renderMarkup("attach_file", sheet),
    buttons: sheet.title ? [{ text: "Cancel", quiet: true }] : [],
    closable: true,
  });
  const receive = (picture: Picture): void => {
    if (form.isConnected) attach(picture);
  };
  whenTapped(
    "[data-source]",
    ({ dataset }) => {
      removeDialog(dialog);
      onAttachClick(dataset.source, receive);
    },
    dialog,
  );
}

function onAttachClick(source: string | undefined, receive: (picture: Picture) => void): void {
  if (source === "camera") {
    takePhoto(receive);
  } else {
    receivers().picked = (path) => receive({ address: path, file: path });
    Platform.openFileExplorer();
  }
}

function takePhoto(receive: (picture: Picture) => void): void {
  const name = state.OBJECT_USER_NAME.replace(/[/\\?#%]|\.\./g, "_");
  const path = `${PHOTO_FOLDER}${state.OBJECT_USER_ID}_${name}_${Date.now()}.png`;
  const address = Platform.getLocalServerPath() + path;
  const folder = Platform.getApplicationFolder();
  const base = folder.includes("http") ? folder : Platform.getLocalServerPath() + folder;
  receivers().picked = () => {
    if (Platform.isFilePresentInDocRoot(path)) receive({ address, file: Platform.getDocumentRoot() + path });
  };
  Platform.setLastUrl(withQuery(`${base}/html/index.html`, { imagepath: address, crop: "true" }));
  Platform.takePhoto(address);
}

/**
 * Sends a picture to the portal while the phone shows its progress. `done` runs once, also when the screen has gone: with
 * the stored file, or with nothing after a failure, which is told while `form` is in the page.
 */
export function uploadFileifImagePath(
  picture: Picture,
  type: "forum" | "userprofile",
  form: Element,
  done: (file: UploadedFile | undefined) => void,
): void {
  const { uploaded } = receivers();
  uploaded.push((answer) => {
    const { status, data } = answer;
    const file = status === 200 && data?.[0]?.filepath ? data[0] : undefined;
    if (!file && form.isConnected) {
      alert(ERROR_MESSAGE);
      orSignIn(answer);
    }
    done(file);
  });
  const refusal = uploadFiletoServer(getDatatoUploadFile(picture.file, type));
  if (!refusal) return;
  uploaded.pop();
  alert(refusal);
  done(undefined);
}

function getDatatoUploadFile(path: string, type: string): string {
  const request: AsyncTaskRequest = {
    message: "Uploading image...",
    data: `file:${path}`,
    url: portalAddress("/api/forumupload", { uid: state.OBJECT_USER_ID, type }),
    method: "post",
    showdialog: "true",
    callback: "getserverImagePath",
  };
  return JSON.stringify(request);
}

function receivers(): PictureReceivers {
  state.pictureReceivers ??= { uploaded: [] };
  return state.pictureReceivers;
}

function resultcallback(imagepath: string): void {
  if (imagepath) receivers().picked?.(imagepath);
}

function getserverImagePath(reply: ServerReply): void {
  receivers().uploaded.shift()?.(readReply(reply));
}

exposeToHost({ resultcallback, getserverImagePath });
