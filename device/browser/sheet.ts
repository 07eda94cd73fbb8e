/** A sheet at the lower edge of the phone, closed by "Close", by a tap beside it or by one of its buttons. */
export function openSheet(title: string, content: Node[], buttons: Record<string, () => void> = {}): void {
  const sheets = document.getElementById("sheets");
  if (!sheets) return;
  const heading = document.createElement("h2");
  heading.textContent = title;
  const row = document.createElement("div");
  row.className = "buttons";
  row.append(
    button("Close", closeSheet, "quiet"),
    ...Object.entries(buttons).map(([label, run]) =>
      button(label, () => {
        closeSheet();
        run();
      }),
    ),
  );
  const sheet = document.createElement("div");
  sheet.className = "sheet";
  sheet.role = "dialog";
  sheet.ariaLabel = title;
  sheet.append(heading, ...content, row);
  sheets.replaceChildren(sheet);
  sheets.hidden = false;
  sheets.onclick = ({ target }) => {
    if (target === sheets) closeSheet();
  };
  row.querySelector("button")?.focus();
}

/** Answers whether one was open. */
export function closeSheet(): boolean {
  const sheets = document.getElementById("sheets");
  if (!sheets || sheets.hidden) return false;
  sheets.hidden = true;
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
