/*
 * Loads a break into a form of four spinners, a choice and some checkboxes, and keeps that form
 * and the break's box on the video in step. Loading notes the break's id, seeks the player to it
 * and fills the fields. From then on typing in a spinner changes the box, and dragging the box
 * writes back into the spinners. Saving reads everything from the form, so nothing reaches the
 * portal before that.
 */
import { alert } from "../../core/dialogs";
import { all, byId, show } from "../../core/dom";
import type { BreakRecord } from "../../services/files/breaks";
import { asLength, boxOf, type Side } from "../player/break-boxes";
import type { BreakManager } from "../player/break-manager";
import type { PlayerManager } from "../player/player-manager";
import { bindActions, openFramed, removeContent } from "./dialogs";
import { whenDragged } from "./dragging";
import { reloadPage, sendChange } from "./requests";

const input = (id: string) => byId<HTMLInputElement>(id);
/**
 * Takes the first input inside the side's element. Without one it is undefined, and spinnerValue
 * and write would throw.
 */
const spinner = (side: Side) => all<HTMLInputElement>(`#break-${side} input`)[0];
const modalChoices = () => all<HTMLInputElement>("[name=break-modal]");

/** A spinner holds a number; whether that is a percentage stands beside it. */
function spinnerValue(side: Side): string {
  const { value, dataset } = spinner(side);
  // An emptied field counts as zero: "" with the unit "%" gives "0%", and "40" without a unit
  // gives "40".
  return `${value || 0}${dataset.unit}`;
}

/** Lets an administrator add, preview, place and remove the breaks of a video. */
export class BreakEditor {
  /** The break that was loaded last. */
  private previewBreakId = "";

  constructor(
    private readonly player: PlayerManager,
    private readonly breaks: BreakManager,
  ) {}

  initAdminActions(records: Record<string, BreakRecord>, clipId: string): void {
    // The id is compared when the callback runs, not now, so only the box of the break loaded last
    // becomes movable.
    this.breaks.admin = (box, { breakId }) => breakId === this.previewBreakId && this.makeMovable(box);
    const idOf = (element: Element) => element.getAttribute("breakId") ?? "";
    bindActions(".break-action", {
      add: () => this.addBreak(clipId),
      load: (element) => this.loadBreak(records[idOf(element)]),
      save: (element) => this.saveBreakAttrs(idOf(element)),
      remove: (element) => this.removeBreak(idOf(element)),
    });
  }

  /** Plays up to the break, which then waits in its box. */
  loadBreak(record: BreakRecord, breakQp = false): void {
    byId("form-message")?.replaceChildren(" ");
    this.breaks.closeAllActiveBreaks();
    this.breaks.noTimeOut = true;
    // Has to be set before the seek, because the admin callback compares a box's break with it.
    this.previewBreakId = record.breakId;
    const start = Number(record.duration);
    // Milliseconds become seconds, so 12500 seeks to 12.5. A negative duration is passed as
    // exactly -1 and not divided, which would make -1 into -0.001.
    this.player.seekBreak(start < 0 ? -1 : start / 1000, breakQp);
    this.breakLoaded(record);
  }

  private breakLoaded(record: BreakRecord): void {
    const { clientWidth, clientHeight } = this.player.place;
    // Keeps the record's own value, unit included, if its number is neither missing nor zero.
    // "50%" stays "50%", while undefined, "" and "0" give the full size of the player's place.
    const size = (value: number | string | undefined, whole: number) =>
      (Number.parseFloat(`${value}`) && value) || whole;
    show("#break-pos-settings");
    this.initSpinnerControl("left", record.leftPos || 0, 0);
    this.initSpinnerControl("top", record.topPos || 0, 0);
    this.initSpinnerControl("width", size(record.width, clientWidth), -1000);
    this.initSpinnerControl("height", size(record.height, clientHeight), -1000);
    modalChoices()[Number(record.modal ?? 0)]?.click();
    Object.assign(input("break-duration") ?? {}, { value: record.duration, disabled: true });
    Object.assign(input("break-resize") ?? {}, { checked: record.enableResize === "on" });
    Object.assign(input("break-enable-close") ?? {}, { checked: record.enableClose === "on" });
    // The actions read the id from the tapped element, so the loaded break's id must be put there
    // before a save.
    for (const element of all("#save-break-changes, #break-pos-settings"))
      element.setAttribute("breakId", record.breakId);
  }

  private initSpinnerControl(side: Side, value: number | string, min: number): void {
    const host = byId(`break-${side}`);
    const field = document.createElement("input");
    Object.assign(field, { type: "number", className: "spinContainer", min, max: 1000 });
    // The number and its unit are parted here: "25%" shows 25 and keeps "%" in the dataset, from
    // where spinnerValue joins them again.
    field.value = String(Number.parseFloat(String(value)));
    field.dataset.unit = String(value).includes("%") ? "%" : "";
    field.addEventListener("input", () => this.onChangeAttrValue(side));
    // The old field must go, since spinner takes the first input it finds and would go on reading
    // the previous break's value.
    host?.querySelector(".spinContainer")?.remove();
    host?.append(field);
  }

  private onChangeAttrValue(side: Side): void {
    const length = asLength(spinnerValue(side));
    byId(`load-break-${this.previewBreakId}`)?.setAttribute(`${side}Value`, length);
    boxOf(this.previewBreakId)?.style.setProperty(side, length);
  }

  /** The box moves with a drag, and its corner resizes it. */
  private makeMovable(box: HTMLElement): void {
    const corner = box.appendChild(Object.assign(document.createElement("i"), { className: "break_corner" }));
    box.classList.add("movable");
    // The start position is fixed when the drag begins, and each move adds the whole distance
    // travelled since then. A box at 10 that is dragged 30 to the left stops at 0px.
    const follow = (across: Side, along: Side, x: number, y: number) => (right: number, down: number) => {
      box.style.setProperty(across, `${Math.max(0, x + right)}px`);
      box.style.setProperty(along, `${Math.max(0, y + down)}px`);
    };
    whenDragged(
      box,
      () => follow("left", "top", box.offsetLeft, box.offsetTop),
      () => this.onDrag(box),
    );
    // The corner lies inside the box, but whenDragged stops the pointer event there, so resizing
    // does not also start a move.
    whenDragged(
      corner,
      () => follow("width", "height", box.offsetWidth, box.offsetHeight),
      () => this.onResize(box),
    );
  }

  private onDrag({ offsetLeft, offsetTop }: HTMLElement): void {
    this.write("left", offsetLeft);
    this.write("top", offsetTop);
  }

  private onResize({ offsetWidth, offsetHeight }: HTMLElement): void {
    this.write("width", offsetWidth);
    this.write("height", offsetHeight);
  }

  /** Writes pixels into a spinner, in its own unit. */
  private write(side: Side, pixels: number): void {
    const { clientWidth, clientHeight } = this.player.place;
    const whole = side === "left" || side === "width" ? clientWidth : clientHeight;
    const field = spinner(side);
    // With a percentage the pixels are set against the player's place and cut to a whole number:
    // 101 of 400 pixels is 25.25 and becomes 25.
    field.value = String(field.dataset.unit ? Math.trunc((pixels / whole) * 100) : pixels);
    // A value set by code fires no input event, so the change is passed on by hand. This also puts
    // the box itself back into the spinner's unit.
    this.onChangeAttrValue(side);
  }

  saveBreakAttrs(breakId: string): void {
    const onOff = (id: string) => (input(id)?.checked ? "on" : "off");
    const values = {
      breakId,
      width: spinnerValue("width"),
      height: spinnerValue("height"),
      top: spinnerValue("top"),
      left: spinnerValue("left"),
      modal: modalChoices().find(({ checked }) => checked)?.value ?? "0",
      enableResize: onOff("break-resize"),
      enableClose: onOff("break-enable-close"),
    };
    sendChange("/update/break", values, reloadPage);
  }

  addBreak(clipId: string): void {
    this.player.pauseVideo();
    const values = { clip_id: clipId, videoDuration: Math.floor(Number(this.player.getTime())) };
    openFramed("add_break_dialog", "New Break", "/node/add/clipping-breaks", values).id = "break_add";
  }

  removeBreak(breakId: string): void {
    if (breakId) removeContent(breakId, "Are you sure to remove the break from this clipping?");
    else alert("Please Select a Break to Remove");
  }
}
