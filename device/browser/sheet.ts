/** Runs when the sheet that stands has gone. */
let onClosed: (() => void) | undefined;

/** A sheet at the lower edge of the phone, closed by "Close", by a tap beside it or by one of its buttons. */
export function openSheet(title: string, content: Node[], buttons: Record<string, () => void> = {}): void {
  const choices = Object.entries(buttons).map(([label, run]) =>
    button(label, () => {
      closeSheet();
      run();
    }),
  );
  showSheet(title, content, [button("Close", closeSheet, "quiet"), ...choices], true);
}

/** A sheet that stays until its one button or the Back key ends it. */
export function holdSheet(title: string, content: Node[], label: string, onEnd: () => void): void {
  showSheet(title, content, [button(label, closeSheet)], false);
  onClosed = onEnd;
}

function showSheet(title: string, content: Node[], buttons: HTMLElement[], closesBeside: boolean): void {
  const sheets = document.getElementById("sheets");
  if (!sheets) return;
  closeSheet();
  const heading = document.createElement("h2");
  heading.textContent = title;
  const row = document.createElement("div");
  row.className = "buttons";
  row.append(...buttons);
  const sheet = document.createElement("div");
  sheet.className = "sheet";
  sheet.role = "dialog";
  sheet.ariaLabel = title;
  sheet.append(heading, ...content, row);
  sheets.replaceChildren(sheet);
  sheets.hidden = false;
  sheets.onclick = ({ target }) => {
    if (closesBeside && target === sheets) closeSheet();
  };
  row.querySelector("button")?.focus();
}

/** Answers whether one was open. */
export function closeSheet(): boolean {
  const sheets = document.getElementById("sheets");
  if (!sheets || sheets.hidden) return false;
  sheets.hidden = true;
  const closed = onClosed;
  onClosed = undefined;
  closed?.();
  return true;
}

function button(label: string, run: () => void, look = ""): HTMLButtonElement {
  const element = document.createElement("button");
  element.type = "button";
  element.className = `button ${look}`;
  element.textContent = label;
  element.onclick = run;
  return element;
}
