/** The element with this id inside `parent`, by default the page. */
export function byId<E extends HTMLElement = HTMLElement>(id: string, parent: ParentNode = document): E | null {
  return parent.querySelector<E>(`[id=${JSON.stringify(id)}]`);
}

export function all<E extends HTMLElement = HTMLElement>(selector: string, parent: ParentNode = document): E[] {
  return [...parent.querySelectorAll<E>(selector)];
}

/** Runs on a tap on each element that the selector finds now. */
export function whenTapped<E extends HTMLElement = HTMLElement>(
  selector: string,
  run: (element: E, event: MouseEvent) => void,
  parent: ParentNode = document,
): void {
  for (const element of all<E>(selector, parent)) element.addEventListener("click", (event) => run(element, event));
}

/** Runs when the focus leaves the element for another: what lies open over the page closes, as at a tap beside it. */
export function whenFocusLeaves(selector: string, run: (event: FocusEvent) => void): void {
  for (const element of all(selector)) {
    element.addEventListener("focusout", (event) => {
      const next = event.relatedTarget;
      // A tap on what takes no focus gives it to something around both.
      if (next instanceof Node && !element.contains(next) && !next.contains(element)) run(event);
    });
  }
}

/** Runs with the value of the entry that was chosen. */
export function whenChosen(choice: HTMLSelectElement | null, run: (value: string) => void): void {
  choice?.addEventListener("change", () => run(choice.value));
}

/** Runs in place of the browser's own sending of the form. */
export function whenSubmitted(formId: string, run: () => void): void {
  byId(formId)?.addEventListener("submit", (event) => {
    event.preventDefault();
    run();
  });
}

export function show(selector: string, visible = true): void {
  for (const element of all(selector)) element.classList.toggle("hidden", !visible);
}

export function hide(selector: string): void {
  show(selector, false);
}

/** Writes into a line that shows only while it has something to say. */
export function showLine(selector: string, text: string): void {
  for (const line of all(selector)) line.textContent = text;
  show(selector, text !== "");
}

export function scrollToTop(selector: string): void {
  for (const element of all(selector)) element.scrollTop = 0;
}

/**
 * The page's frame: header, content and footer, into which screens draw. The content takes the focus, so that a keyboard
 * scrolls it also where it holds no control.
 */
const SKELETON = `<div id="wrapper"><div id="header_wrapper"></div><div id="content_wrapper" tabindex="0"></div><div id="footer_wrapper"></div></div>`;

/** Puts a fresh skeleton in place of the old one; dialogs beside it stay. */
export function rebuildSkeleton(): void {
  byId("wrapper")?.remove();
  document.body.insertAdjacentHTML("beforeend", SKELETON);
}

/** Empties the page, dialogs included, and starts with a fresh skeleton. */
export function rebuildPage(): void {
  document.body.replaceChildren();
  rebuildSkeleton();
}

type Orientation = "portrait" | "landscape";

export function orientation(): Orientation {
  return window.innerWidth > window.innerHeight ? "landscape" : "portrait";
}

/**
 * Turns the phone and runs once when the window has that shape: at once if it has it already, and after a second in
 * any case, since some windows never turn.
 */
export function whenTurned(wanted: Orientation, run: () => void): void {
  Platform.setDeviceOrientation(wanted);
  if (orientation() === wanted) {
    run();
    return;
  }
  const finish = () => {
    window.removeEventListener("resize", check);
    clearTimeout(limit);
    run();
  };
  const check = () => {
    if (orientation() === wanted) finish();
  };
  const limit = setTimeout(finish, 1000);
  window.addEventListener("resize", check);
}
