import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import type { AttachSheet } from "../picture";
import { Attachment } from "./attachment";
import type { Draft } from "./thread";

interface CommentForm {
  sheet: AttachSheet;
  /** What the user is told when he has neither typed nor attached anything. */
  whenEmpty: string;
  /** What is kept of a text that goes without a picture; by default all of it. */
  trim?(text: string): string;
  post(draft: Omit<Draft, "cid">): void;
}

/** Brings to life a form for a comment or a reply: a text area, a picture and a `.button` that sends them. */
export function bindCommentForm(form: Element, { sheet, whenEmpty, trim, post }: CommentForm): void {
  const attachment = new Attachment(form, sheet);
  const typed = (): string => {
    const text = form.querySelector("textarea")?.value ?? "";
    return trim && attachment.isEmpty ? trim(text) : text;
  };
  // The text is read when the picture is there: the user may have typed on meanwhile.
  const addAttachedFile = (filepath: string): void => post({ text: typed(), filepath });
  const onCommentSubmit = (): void => {
    if (attachment.isEmpty && !typed()) alert(whenEmpty);
    else attachment.checkImagePath(addAttachedFile);
  };
  whenTapped(".button", whenOnline(onCommentSubmit), form);
}
