/** Folds or unfolds the `.replies` that stand beside a comment, and brings unfolded ones into view. */
export function getCommentReplies(comment: HTMLElement): void {
  if (getallReplies(comment)) comment.parentElement?.scrollIntoView?.({ block: "nearest", behavior: "smooth" });
}

/** The same without scrolling; true when they are shown then. */
function getallReplies(comment: HTMLElement): boolean {
  const replies = comment.parentElement?.querySelector<HTMLElement>(":scope > .replies");
  if (!replies) return false;
  replies.hidden = !replies.hidden;
  comment.querySelector("[aria-expanded]")?.setAttribute("aria-expanded", String(!replies.hidden));
  return !replies.hidden;
}
