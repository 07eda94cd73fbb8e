/*
 * Shows a short question in the control that its way of checking calls for, and turns that
 * control's state into a scored result and back. The mode from checkMode steers everything:
 * prepare() fills the template by it, bindAnswer() adds the keypad, and read() and write()
 * translate between controls and text. These two must mirror each other, or a stored answer would
 * come back as another one. Scoring itself is left to checkUserCorrectAnswer.
 */
import "./templates/short_answer_summary.hbs";
import "./templates/short_question.hbs";
import { all } from "../../core/dom";
import { CHECK, checkMode, hasTwoDigits } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult } from "../../services/quiz/records";
import { showHelpDialog } from "./help-dialog";
import { initKeypad } from "./keypad";
import { asRead, checkUserCorrectAnswer } from "./short-score";
import { TextView } from "./text-view";

const DIGITS = [..."0123456789"];

/** A word or a number: typed, chosen from a list, or given digit by digit, as the question's way of checking says. */
export class ShortAnswerView extends TextView {
  protected override readonly help = showHelpDialog;

  /**
   * Taken from the question itself, not from its translation, so changing the language can't
   * change how an answer is checked.
   */
  private get mode(): number {
    return checkMode(this.question);
  }

  /** A translated list stands for the question's own, place by place: those texts are stored and compared. */
  private get ownList(): string[] {
    return this.question.answer_list ?? [];
  }

  /**
   * Null where the answer is given by digit rows, which is how read() knows to collect the ticked
   * digits instead.
   */
  private get field(): HTMLInputElement | HTMLSelectElement | null {
    return this.root.querySelector(":is(input, select)#edit-tries");
  }

  protected override get template(): string {
    return this.isReview ? "short_answer_summary" : "short_question";
  }

  /**
   * Adds what the template needs to the shown question. For a list, the stored text is looked up
   * in the question's own list and the entry at the same place of the shown list is displayed:
   * stored "red" at place 0 appears as "rojo" if that is the translation's first entry.
   */
  protected override prepare(): void {
    const { mode, question, localeQuestion: shown } = this;
    const list = shown.answer_list ?? this.ownList;
    const given = String(shown.question_result?.user_answer ?? "");
    Object.assign(shown, {
      isChosen: mode === CHECK.range || mode === CHECK.list,
      entries: mode === CHECK.range ? rangeOf(question) : list,
      digitRows: mode === CHECK.digits && digitRows(question),
      isByHand: mode === CHECK.byHand,
      correct_answer: shown.correct_answer ?? question.correct_answer,
      given: mode === CHECK.list ? list[this.ownList.indexOf(given)] : given,
      status: Number(shown.question_result?.is_correct) === 0 ? "wrong" : "correct",
    });
  }

  protected override bindAnswer(): void {
    super.bindAnswer();
    const { field } = this;
    const area = field?.closest(".question");
    // Only a typed field gets the keypad, and only inside a .question element, which initKeypad
    // needs as its area.
    if (this.mode === CHECK.keypad && field instanceof HTMLInputElement && area) initKeypad(field, area);
  }

  protected override read(skip_flag: boolean): QuestionResult {
    const { field, question } = this;
    const value = field?.value ?? "";
    // The select has one entry before those of the list, so selectedIndex 1 is place 0. With that
    // first entry selected the place is -1, and the field's own value counts.
    const place = this.mode === CHECK.list && field instanceof HTMLSelectElement ? field.selectedIndex - 1 : -1;
    const digits = all<HTMLInputElement>(".digits :checked", this.root).map((digit) => digit.value);
    const given = field ? (this.ownList[place] ?? value) : digits.join("");
    // Text that reads as nothing, such as blanks or invisible characters, is stored as empty.
    // Anything else is kept as given, not in its normalized form.
    const user_answer = asRead(given) === "" ? "" : given;
    return this.resultOf("short_answer", skip_flag, {
      ...checkUserCorrectAnswer(question, user_answer),
      answer: String(question.correct_answer ?? ""),
      user_answer,
      answer_charlength: value.trim().length,
      user_answer_id: place < 0 ? "" : String(place),
    });
  }

  protected override write(text: string): void {
    const { field } = this;
    if (this.mode === CHECK.list && field instanceof HTMLSelectElement) {
      // A text that isn't in the list gives -1 + 1 = 0, which selects the entry before the list's
      // own.
      field.selectedIndex = this.ownList.indexOf(text) + 1;
    } else if (field) {
      field.value = text;
    }
    // Each row takes the character at its place: "42" ticks 4 in the first row and 2 in the
    // second. A place beyond the text's end unticks its row, so an empty text clears them all.
    all(".digits", this.root).forEach((row, place) => {
      for (const digit of all<HTMLInputElement>("input", row)) digit.checked = digit.value === text[place];
    });
  }

  /** A review shows the key by itself. */
  override showCorrectOptions(): void {
    this.write(String(this.question.correct_answer ?? ""));
  }
}

/** Where the range reaches 10, the numbers 0 to 9 have two digits like the others. */
function rangeOf({ answer_range_start, answer_range_end }: QuestionRecord): string[] {
  const start = Number.parseInt(String(answer_range_start), 10);
  const end = Number.parseInt(String(answer_range_end), 10);
  // Both ends belong to the range: 8 to 10 gives "08", "09", "10", and 1 to 3 gives "1", "2", "3".
  // An end below the start, or one that isn't a number, gives an empty list.
  return Array.from({ length: end - start + 1 }, (_, step) => String(start + step).padStart(end < 10 ? 1 : 2, "0"));
}

/**
 * Tens come first because read() joins the ticked digits in row order and write() deals them out
 * in the same order.
 */
function digitRows(question: QuestionRecord) {
  const titles = hasTwoDigits(question) ? ["Tens", "Units"] : [""];
  return titles.map((title, place) => ({ title, suffix: place || "", digits: DIGITS }));
}
