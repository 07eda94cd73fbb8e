import "./templates/attachment.hbs";
import "./posts.css";
import { whenTapped } from "../../core/dom";
import { renderMarkup } from "../../core/templates";
import { type AttachSheet, type Picture, renderAttachFile, uploadFileifImagePath } from "../picture";

/** The one picture of a form, which has a button `.attach_picture` and a place `.attachment`. */
export class Attachment {
  private picture: Picture | undefined;
  /** Where the portal keeps the picture: a post that is tried again doesn't send it twice. */
  private filepath = "";

  constructor(
    private readonly form: Element,
    private readonly sheet: AttachSheet,
  ) {
    whenTapped(".attach_picture", () => this.onAttachImageClick(), form);
  }

  get isEmpty(): boolean {
    return !this.picture;
  }

  /** Posts with the picture's address on the portal once it is there, or at once with "" when there is none. */
  checkImagePath(post: (filepath: string) => void): void {
    if (!this.picture || this.filepath) {
      post(this.filepath);
      return;
    }
    uploadFileifImagePath(this.picture, "forum", this.form, (file) => {
      if (!file || !this.form.isConnected) return;
      this.filepath = file.filepath;
      post(file.filepath);
    });
  }

  private onAttachImageClick(): void {
    renderAttachFile(this.sheet, this.form, (picture) => this.attachImage(picture));
  }

  /** Takes the place of the former one; nothing removes it. */
  private attachImage(picture: Picture | undefined): void {
    this.picture = picture;
    this.filepath = "";
    const place = this.form.querySelector(".attachment");
    if (!place) return;
    place.innerHTML = picture ? renderMarkup("attachment", picture) : "";
    if (picture && picture.address === picture.file) attachGalleryImage(picture.file, place);
    whenTapped("button", () => this.attachImage(undefined), place);
    place.scrollIntoView?.({ block: "nearest" });
  }
}

/** A picture from the gallery shows its file's name; that of a photo would tell the user nothing. */
function attachGalleryImage(path: string, place: Element): void {
  place.querySelector("small")?.append(path.slice(path.lastIndexOf("/") + 1));
}
