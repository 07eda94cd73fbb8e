import { all } from "../../core/dom";
import type { BreakRecord } from "../../services/files/breaks";
import type { PlayerManager } from "./player-manager";

export type Side = "left" | "top" | "width" | "height";

export function boxOf(breakId: string): HTMLElement | undefined {
  return all(".break-content").find((box) => box.getAttribute("breakId") === breakId);
}

/** Gives a break its box over the player, hidden, in place of an earlier one. */
export function addBox(place: HTMLElement, breakId: string, content: Node | string): HTMLElement {
  boxOf(breakId)?.parentElement?.remove();
  const wrapper = document.createElement("div");
  wrapper.id = `clipping-break-wrapper-${breakId}`;
  const box = wrapper.appendChild(document.createElement("div"));
  box.className = `break-content clipping-break-${breakId} hidden`;
  box.setAttribute("breakId", breakId);
  box.append(content);
  place.append(wrapper);
  return box;
}

/** A percentage of the player's size in pixels; any other value stays. In full screen the picture lies in the middle. */
function getBreakPercentageValues(
  player: HTMLElement,
  side: Side,
  value: number | string,
  isFullScreen = false,
): number | string {
  if (!String(value).includes("%")) return value;
  const { clientWidth: width, clientHeight: height } = player;
  const share = Number.parseFloat(String(value)) / 100;
  if (side === "top" || side === "height") return share * height;
  return share * width + (side === "left" && isFullScreen ? (width - Math.trunc((height * 16) / 9)) / 2 : 0);
}

/** A value without "%" is pixels. */
export function asLength(value: number | string): string {
  return String(value).includes("%") ? String(value) : `${Number.parseFloat(String(value)) || 0}px`;
}

/** Lays a break's box where its record says. In full screen its corner moves with the size of the player. */
export function placeBox({ place, params, isFullscreen }: PlayerManager, record: BreakRecord): void {
  const { leftPos, topPos, width, height, type } = record;
  const sides: [Side, number | string, scale: number][] = [
    ["left", leftPos || 0, params.width ? place.clientWidth / params.width : 1],
    ["top", topPos || 0, params.height ? place.clientHeight / params.height : 1],
    ["width", width || "100%", 1],
    ["height", height || "100%", 1],
  ];
  for (const [side, given, scale] of sides) {
    let value = given;
    if (isFullscreen && !String(given).includes("%")) value = Number.parseInt(String(given), 10) * scale;
    else if (isFullscreen && side !== "left") value = getBreakPercentageValues(place, side, given, true);
    boxOf(record.breakId)?.style.setProperty(side, asLength(type === "skip" ? 0 : value));
  }
}
