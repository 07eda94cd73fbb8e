import "./templates/carousel.hbs";
import "./carousel.css";
import { all, whenTapped } from "../core/dom";
import { state } from "../core/state";
import { renderMarkup } from "../core/templates";

/** Milliseconds for which a slide stands. */
const SLIDE_TIME = 5000;

interface Carousel {
  goTo(slide: number): void;
}

declare module "../core/state" {
  interface State {
    /** The carousel that was started last. */
    OBJECT_CAROUSEL?: Carousel;
  }
}

interface CarouselOptions {
  /** Goes on to the last slide by itself, unless a pointer or the focus rests on it or the user wants no motion. */
  autoplay?: boolean;
  onTap?(slide: number): void;
}

/** Makes slides of the element's children, with arrows and bullets below them. */
export function startCarousel(selector: string, { autoplay, onTap }: CarouselOptions = {}): void {
  const [holder] = all(selector);
  if (!holder) return;
  const slides = [...holder.children];
  holder.innerHTML = renderMarkup("carousel", { numbers: slides.map((_, index) => index + 1) });
  const [track] = all(".carousel_track", holder);
  const bullets = all(".carousel_bullet", holder);
  const [previous, next] = all<HTMLButtonElement>(".carousel_arrow", holder);
  track.append(...slides);

  let current = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const goTo = (slide: number): void => {
    track.scrollLeft = (slide * track.scrollWidth) / slides.length;
  };
  const wait = (): void => {
    clearTimeout(timer);
    if (!autoplay || next.disabled || !holder.isConnected) return;
    if (window.matchMedia?.("(prefers-reduced-motion: reduce)").matches) return;
    timer = setTimeout(() => {
      if (!isHeld(holder)) goTo(current + 1);
      wait();
    }, SLIDE_TIME);
  };
  const mark = (): void => {
    current = Math.round((track.scrollLeft / track.scrollWidth) * slides.length) || 0;
    for (const [index, bullet] of bullets.entries()) bullet.ariaCurrent = String(index === current);
    previous.disabled = current === 0;
    next.disabled = current === slides.length - 1;
    wait();
  };

  track.addEventListener("scroll", mark);
  whenTapped(".carousel_bullet", (bullet) => goTo(bullets.indexOf(bullet)), holder);
  whenTapped(".carousel_arrow", (arrow) => goTo(current + (arrow === next ? 1 : -1)), holder);
  for (const [index, slide] of slides.entries()) {
    slide.addEventListener("click", () => {
      onTap?.(index);
      wait();
    });
  }
  mark();
  state.OBJECT_CAROUSEL = { goTo };
}

/** Where a finger has tapped, `:hover` stays; only a mouse counts. */
function isHeld(holder: HTMLElement): boolean {
  const hasMouse = window.matchMedia?.("(hover: hover)").matches;
  return (hasMouse && holder.matches(":hover")) || holder.querySelector(":focus-visible") !== null;
}

/** Pages of help, which the reader turns himself. */
export function initHelperCarousel(): void {
  startCarousel(".helpslider");
}
