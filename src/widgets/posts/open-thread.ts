import "./templates/open_thread.hbs";
import { all, whenTapped } from "../../core/dom";
import type { AttachSheet } from "../picture";
import { bindCommentForm } from "./comment-form";
import { bindPostLinks } from "./post-markup";
import { getCommentReplies } from "./replies";
import type { Draft } from "./thread";

interface ThreadActions {
  sheet: AttachSheet;
  /** Asked before a box opens. */
  mayWrite?(): boolean;
  /** The box stays as it is until the thread is drawn anew. */
  post(draft: Draft): void;
}

/**
 * Brings to life a thread in which one writes in place: the template "open_thread". It takes `comments`, whose entries
 * have `cid`, `byline`, `body`, `replies` and `repliescount`, and where they apply `box` (the id of the box for a reply),
 * `expert` (a label) and `isFolded`.
 */
export function bindOpenThread({ sheet, mayWrite = () => true, post }: ThreadActions): void {
  const boxes = all<HTMLFormElement>(".comment_box");
  const showOnly = (open?: Element | null): void => {
    for (const box of boxes) box.hidden = box !== open;
    open?.querySelector("textarea")?.focus();
    open?.scrollIntoView?.({ block: "nearest" });
  };
  for (const box of boxes) bindBox(box, sheet, post);
  whenTapped("[data-opens]", ({ dataset }, event) => {
    event.stopPropagation();
    if (mayWrite()) showOnly(boxes.find(({ id }) => id === dataset.opens));
  });
  whenTapped(".open_thread .comment:has(.fold_replies)", getCommentReplies);
  bindPostLinks(".post_text");

  // A tap beside an open box closes it and does nothing else.
  const onBodyClick = (event: Event): void => {
    const isBeside = event.target instanceof Element && !event.target.closest(".comment_box, [data-opens]");
    if (!isBeside || boxes.every(({ hidden }) => hidden)) return;
    event.preventDefault();
    event.stopPropagation();
    showOnly();
  };
  document.querySelector(".open_thread")?.parentElement?.addEventListener("click", onBodyClick, true);
}

function bindBox(box: HTMLFormElement, sheet: AttachSheet, post: ThreadActions["post"]): void {
  const cid = box.dataset.cid || undefined;
  const whenEmpty = cid ? "Please type your reply." : "Please type your comment.";
  bindCommentForm(box, { sheet, whenEmpty, post: (draft) => post({ ...draft, cid }) });
}
