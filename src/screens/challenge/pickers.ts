import "./templates/date_picker.hbs";
import "./templates/time_picker.hbs";
import "./pickers.css";
import { dateDiffInDays, numberformatter } from "../../core/dates";
import { type DialogButton, openDialog, removeDialog } from "../../core/dialogs";
import { all, whenTapped } from "../../core/dom";
import { renderMarkup, renderTemplate } from "../../core/templates";

/** The field is marked while its picker is open: Back then sends it "close". */
function openPicker(field: HTMLElement, content: string, buttons: DialogButton[] = []): HTMLDialogElement {
  const close = (): void => removeDialog(picker);
  const picker = openDialog({
    id: "picker",
    className: "sheet",
    content,
    buttons: [...buttons, { text: "Cancel", quiet: true }],
    closable: true,
    onGone() {
      field.classList.remove("isOpen");
      field.removeEventListener("close", close);
    },
  });
  field.classList.add("isOpen");
  field.addEventListener("close", close);
  return picker;
}

/** A calendar, month by month, of the days from `first` to `last`. */
export function pickDate(
  field: HTMLElement,
  { chosen, first, last }: Record<"chosen" | "first" | "last", Date>,
  done: (day: Date) => void,
): void {
  const picker = openPicker(field, "");
  const isOffered = (day: Date): boolean => dateDiffInDays(first, day) >= 0 && dateDiffInDays(day, last) >= 0;
  const showMonth = (month: number): void => {
    const dayAt = (number: number): Date => new Date(chosen.getFullYear(), month, number);
    const length = new Date(chosen.getFullYear(), month + 1, 0).getDate();
    const context = {
      name: dayAt(1).toLocaleDateString("en", { month: "long", year: "numeric" }),
      hasEarlier: isOffered(dayAt(0)),
      hasLater: isOffered(dayAt(length + 1)),
      column: dayAt(1).getDay() || 7,
      days: Array.from({ length }, (_, index) => ({
        number: index + 1,
        isOffered: isOffered(dayAt(index + 1)),
        isChosen: dateDiffInDays(chosen, dayAt(index + 1)) === 0,
      })),
    };
    renderTemplate("date_picker", context, "#picker .dialog_content", true);
    whenTapped<HTMLButtonElement>(".picker_month button", ({ value }) => showMonth(month + Number(value)), picker);
    whenTapped<HTMLButtonElement>("#picker .picker_days button", ({ value }) => {
      removeDialog(picker);
      done(dayAt(Number(value)));
    });
  };
  showMonth(chosen.getMonth());
}

/** A time on the day of `shown`. */
export function pickTime(field: HTMLElement, shown: Date, done: (time: Date) => void): void {
  const count = (length: number): number[] => [...Array(length).keys()];
  const content = renderMarkup("time_picker", {
    hours: count(12).map((hour) => numberformatter(hour || 12)),
    minutes: count(60).map(numberformatter),
  });
  const take = (): void => {
    const time = new Date(shown);
    time.setHours(hour.selectedIndex + 12 * half.selectedIndex, minute.selectedIndex);
    done(time);
  };
  const [hour, minute, half] = all<HTMLSelectElement>(
    "select",
    openPicker(field, content, [{ text: "OK", run: take }]),
  );
  hour.selectedIndex = shown.getHours() % 12;
  minute.selectedIndex = shown.getMinutes();
  half.selectedIndex = Math.floor(shown.getHours() / 12);
}
