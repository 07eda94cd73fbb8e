import { byId, whenTapped } from "../../core/dom";

// What the two pages in the reader's frame share.

export function part<E extends HTMLElement = HTMLElement>(id: string): E {
  const element = byId<E>(id);
  if (!element) throw new Error(`the page has no "${id}"`);
  return element;
}

/** The way out is that of the reader's screen, in the page around this one. */
export function bindClose(): void {
  const close = () => Reflect.get(window.parent, "handleBackClick")();
  whenTapped("#close", close);
  document.addEventListener("keydown", ({ key }) => {
    if (key === "Escape") close();
  });
}
