import "./templates/attachment.hbs";
import "./posts.css";
import { whenTapped } from "../../core/dom";
import { renderMarkup } from "../../core/templates";
import { type AttachSheet, choosePicture, type Picture, uploadPicture } from "../picture";

/** The one picture of a form, which has a button `.attach_picture` and a place `.attachment`. */
export class Attachment {
  private picture: Picture | undefined;
  /** Where the portal keeps the picture: a post that is tried again doesn't send it twice. */
  private filepath = "";

  constructor(
    private readonly form: Element,
    sheet: AttachSheet,
  ) {
    whenTapped(".attach_picture", () => choosePicture(sheet, form, (picture) => this.attachImage(picture)), form);
  }

  get isEmpty(): boolean {
    return !this.picture;
  }

  /** Runs with the picture's address on the portal once it is there, or at once with "" when there is none. */
  whenUploaded(post: (filepath: string) => void): void {
    if (!this.picture || this.filepath) {
      post(this.filepath);
      return;
    }
    uploadPicture(this.picture, "forum", this.form, (file) => {
      if (!file || !this.form.isConnected) return;
      this.filepath = file.filepath;
      post(file.filepath);
    });
  }

  private attachImage(picture: Picture | undefined): void {
    this.picture = picture;
    this.filepath = "";
    const place = this.form.querySelector(".attachment");
    if (!place) return;
    const isFromGallery = picture?.address === picture?.file;
    const name = isFromGallery && picture?.file.split("/").at(-1);
    place.innerHTML = picture ? renderMarkup("attachment", { ...picture, name }) : "";
    whenTapped("button", () => this.attachImage(undefined), place);
    place.scrollIntoView?.({ block: "nearest" });
  }
}
