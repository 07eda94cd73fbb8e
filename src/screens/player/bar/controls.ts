import { all, hide } from "../../../core/dom";
import { isAndroid, isIpad } from "../capabilities";
import type { PlayerManager } from "../player-manager";
import { pageGlobals } from "../settings";
import type { BarSetup, Titles } from "./config";

export const isTouchDevice = (): boolean => isAndroid() || isIpad();

/** The bar's elements by their `data-control`. One that wasn't built is an element outside the page. */
export class Controls {
  constructor(
    private readonly container: HTMLElement,
    private readonly switches: Record<string, string | undefined>,
  ) {}

  get(name: string): HTMLElement {
    return all(`[data-control="${name}"]`, this.container)[0] ?? document.createElement("div");
  }

  slider(name: string): HTMLInputElement {
    const element = this.get(name);
    return element instanceof HTMLInputElement ? element : document.createElement("input");
  }

  /** One that is switched off gets no action, and stays dimmed. */
  bind(name: string, action: () => void, isPossible = true): void {
    if (isPossible && this.switches[name] !== "disable") this.get(name).addEventListener("click", action);
    else this.get(name).toggleAttribute("disabled", true);
  }

  /** Dimming takes no action away. */
  disableButton(name: string, isDimmed = true): void {
    this.get(name).ariaDisabled = String(isDimmed);
  }

  enableButton(name: string): void {
    this.disableButton(name, false);
  }

  setLook(name: string, icon: string, title: string): void {
    const button = this.get(name);
    button.title = title;
    button.firstElementChild?.setAttribute("class", `icon icon-${icon}`);
  }
}

export function bindTranscript(controls: Controls, { transcriptContainer = "", buttonsConfig }: BarSetup): void {
  const transcriptToggle = (): void => {
    for (const element of all(transcriptContainer))
      controls.get("transcript").ariaPressed = String(!element.classList.toggle("hidden"));
  };
  controls.bind("transcript", transcriptToggle, transcriptContainer !== "");
  if (transcriptContainer && (buttonsConfig.transcript ?? "show") === "show") hide(transcriptContainer);
}

export function bindFullScreen(player: PlayerManager, controls: Controls, titles: Titles): void {
  const isPossible = !isTouchDevice() && !pageGlobals.halvard_browser && !/MSIE|Trident/.test(navigator.userAgent);
  const fullScreenToggle = () => (player.isFullscreen ? player.cancelFullScreen() : player.requestFullScreen());
  controls.bind("fullscreen", fullScreenToggle, isPossible);
  const fullScreen = () => controls.setLook("fullscreen", "corners-in", titles.fullscreenexittitle);
  const normalScreen = () => controls.setLook("fullscreen", "corners-out", titles.fullscreentitle);
  player.addEvent("fullscreen", fullScreen);
  player.addEvent("fullscreenexit", normalScreen);
}
