import { expect, onTestFinished, test, vi } from "vitest";
import { tap, text } from "../../test/page";
import { all } from "../core/dom";
import { state } from "../core/state";
import { initHelperCarousel, startCarousel } from "./carousel";

test("pages of help turn by arrow and bullet only, and stop at both ends", () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  document.body.innerHTML = `<div class="helpslider"><p>One</p><p>Two</p><p>Three</p></div>`;
  initHelperCarousel();
  const [track] = all(".carousel_track");
  Object.defineProperty(track, "scrollWidth", { value: 900 });
  /** The marked bullet and the arrow that leads nowhere, once the track has come to rest. */
  const marks = () => {
    track.dispatchEvent(new Event("scroll"));
    const marked = all<HTMLButtonElement>("button").filter((one) => one.disabled || one.ariaCurrent === "true");
    return marked.map((button) => button.getAttribute("aria-label"));
  };
  expect(text(".carousel_track p")).toBe("One; Two; Three");
  vi.advanceTimersByTime(6000);
  expect(marks()).toEqual(["Previous slide", "Slide 1"]);
  tap(`[aria-label="Next slide"]`);
  expect(marks()).toEqual(["Slide 2"]);
  tap(`[aria-label="Slide 3"]`);
  expect(marks()).toEqual(["Slide 3", "Next slide"]);
  state.OBJECT_CAROUSEL?.goTo(1);
  expect(marks()).toEqual(["Slide 2"]);
});

test("a carousel that goes on by itself stops at its last slide", () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  document.body.innerHTML = `<div id="slides"><p>One</p><p>Two</p></div>`;
  startCarousel("#slides", { autoplay: true });
  const [track] = all(".carousel_track");
  Object.defineProperty(track, "scrollWidth", { value: 600 });
  const places = [1, 2, 3].map(() => {
    vi.advanceTimersByTime(5000);
    track.dispatchEvent(new Event("scroll"));
    return track.scrollLeft;
  });
  expect(places).toEqual([300, 300, 300]);
});
