/*
 * Reads a sub-skill's remark, fills the form with it and sends changes back. The caller gets the
 * text from storedRemark, renders the screen and then passes the text to bindRemark, because the
 * box has to exist by then. A successful save swaps the form for the panel.
 */
import { alert } from "../../core/dialogs";
import { byId, show, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { ADD_COMMENTS, COMMENTS_ERROR_MESSAGE, ERROR_MESSAGE } from "../../edition/messages";
import { getreviewerID, getUserRemarks, setUserRemarks } from "../../services/user/reviewer";
import { KEYBOARD_TIME } from "../../widgets/passcode";

// The one remark that a student gets for a sub-skill. The portal keeps it under the sub-skill's title, its `tag`.

export function storedRemark(tag: string): string {
  const reply = getUserRemarks(tag);
  if (reply === ERROR_MESSAGE) alert(COMMENTS_ERROR_MESSAGE);
  return (typeof reply === "object" && Number(reply?.total_items) > 0 && reply[0]?.remark) || "";
}

/** Gives the panel that shows the remark and the form that changes it their actions. */
export function bindRemark(tag: string, stored: string): void {
  const box = byId<HTMLTextAreaElement>("remark_text");
  if (!box) return;
  // This must come before bindCommentsClick, which takes the box's value as the initial text.
  box.value = stored;
  bindFocusIn(box);
  bindEditCommentsClick(box);
  bindCommentsClick(box, tag);
}

/** The keyboard takes the lower half of the window. */
function bindFocusIn(box: HTMLTextAreaElement): void {
  box.addEventListener("focus", () => byId("remark_form")?.scrollIntoView?.({ block: "end" }));
}

function bindEditCommentsClick(box: HTMLTextAreaElement): void {
  whenTapped("#remark_edit", () => {
    showForm(true);
    if (box.value) byId("remark_save")?.replaceChildren("Save");
    box.focus();
  });
}

function bindCommentsClick(box: HTMLTextAreaElement, tag: string): void {
  const initial = box.value;
  let saved = initial;
  whenTapped("#remark_save", (button) => {
    button.blur();
    const text = box.value;
    if (!text.trim()) {
      alert(ADD_COMMENTS);
    } else if ((text === initial && text === saved) || send(text, tag) === 200) {
      saved = text;
      // The panel appears KEYBOARD_TIME later, when the teacher may have left the screen, hence
      // the check of isConnected.
      setTimeout(() => box.isConnected && showPanel(text), KEYBOARD_TIME);
    } else {
      alert(ERROR_MESSAGE);
    }
  });
}

function send(text: string, tag: string): number | undefined {
  // The backslash has to come first, since escape leaves no quotes to find: a single quote mark "
  // ends up as %5C%22.
  const remark = escape(text.replaceAll('"', '\\"'));
  return setUserRemarks(
    JSON.stringify({ uid: state.OBJECT_USER_ID, reviewer_uid: getreviewerID(), remark, tags: escape(tag) }),
  );
}

function showPanel(text: string): void {
  byId("remark")?.replaceChildren(text);
  showForm(false);
}

function showForm(isShown: boolean): void {
  show("#remark_form", isShown);
  show("#remark_panel", !isShown);
}
