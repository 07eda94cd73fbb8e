import "./templates/quiz_start_instruction.hbs";
import { CONTROLLER } from "../../core/controller";
import { type DialogButton, openDialog, removeDialog } from "../../core/dialogs";
import { byId, hide, whenChosen } from "../../core/dom";
import { renderMarkup } from "../../core/templates";
import type { LanguageOption, QuizRecord } from "../../services/quiz/records";
import { attemptNumbers, quizArea } from "../../shell/quiz-place";
import type { QuizView } from "./quiz-view";

interface Instructions {
  title: string;
  instructions: string;
  /** Languages of the instructions, when there are several. */
  localeInfo?: LanguageOption[];
  /** Languages of the questions, when there are several. */
  defaultLang?: LanguageOption[];
}

/** Shows the instructions, in the given language or the quiz's own. A quiz without any starts at once. */
export function getQuizInstructions(screen: QuizView, lang = ""): void {
  const context = getActiveLangInstructions(screen, lang);
  if (!context.instructions) {
    hide("#gameinfo_wrapper");
    screen.startQuiz();
    return;
  }
  const place = document.querySelector(quizArea());
  let isAnswered = false;
  const answer = (run: () => void): void => {
    isAnswered = true;
    removeDialog(dialog);
    run();
  };
  const dialog = openDialog({
    id: "quiz_instructions",
    className: "full instructions_outer_wrapper",
    content: `<div class="page">${renderMarkup("quiz_start_instruction", {
      ...context,
      instructions: replaceInstructionPlaceholders(screen.allQuestions, context.instructions),
    })}</div>`,
    buttons: [bindContinueClick(() => answer(() => screen.startQuiz()))],
    // Back has closed the dialog: there is no question yet, so it leads out of the quiz.
    // Other ways out close it too, and take the quiz off the page right after.
    onGone: () => queueMicrotask(() => !isAnswered && place?.isConnected && CONTROLLER.onBack()),
  });
  bindQuizLanguageChange((language) => answer(() => getQuizInstructions(screen, language)));
  bindQuizChooseLanguage(screen);
}

function bindQuizLanguageChange(showIn: (language: string) => void): void {
  whenChosen(byId("selectedInsLang"), showIn);
}

function bindQuizChooseLanguage(screen: QuizView): void {
  whenChosen(byId("selectedQuizLang"), (language) => {
    byId("quiz_language_prompt")?.classList.remove("missing");
    screen.activeQuizLanguage = language;
  });
}

/** The dialog's button. A quiz in several languages waits for a choice. */
function bindContinueClick(start: () => void): DialogButton {
  const run = (): void => {
    const isChosen = byId<HTMLSelectElement>("selectedQuizLang")?.value !== "";
    byId("quiz_language_prompt")?.classList.toggle("missing", !isChosen);
    if (isChosen) start();
  };
  return { text: "Continue", stays: true, run };
}

function getActiveLangInstructions(screen: QuizView, lang = ""): Instructions {
  const { title, quiz_instruction = "", language = [], updatedLocale } = screen.allQuestions;
  const texts = updatedLocale?.quiz_instruction ?? {};
  if (language.length < 2) return { title, instructions: quiz_instruction };
  const defaultLang = screen.quiz.getQuestionLocaleInfo(language, screen.activeQuizLanguage);
  if (Object.keys(texts).length < 2) return { title, instructions: quiz_instruction, defaultLang };
  const localeInfo = screen.quiz.getQuestionLocaleInfo(Object.keys(texts), lang);
  return { title, instructions: texts[lang] ?? quiz_instruction, localeInfo, defaultLang };
}

export function replaceInstructionPlaceholders(quiz: QuizRecord, instruction: string): string {
  const { time_limit, pass_rate, question_count } = quiz;
  const { current, allowed } = attemptNumbers(quiz);
  const values = {
    "@user_attempt": current,
    "@max_attempt": allowed,
    "@test_time": Math.round(Number(time_limit ?? 0) / 60),
    "@pass_marks": pass_rate,
    "@total_question": question_count,
  };
  return Object.entries(values).reduce(
    (text, [name, value]) => text.replaceAll(name, String(value ?? "")),
    instruction,
  );
}
