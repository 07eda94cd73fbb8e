import { isEmptyAnswer } from "../../services/quiz/answers";
import type { QuestionResult } from "../../services/quiz/records";
import { keepAttempt } from "./attempt";
import { currentQuestion } from "./navigation";
import type { QuizView } from "./quiz-view";

/** Milliseconds without a key. */
const PAUSE = 500;

/**
 * Keeps a long answer with the attempt while it is written: at each pause, when the page is hidden, and when the function
 * that this returns ends it.
 */
export function keepDrafts(screen: QuizView): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  let pause: ReturnType<typeof setTimeout> | undefined;
  const keep = (): void => {
    clearTimeout(pause);
    keepDraft(screen);
  };
  const keepSoon = (): void => {
    clearTimeout(pause);
    pause = setTimeout(keep, PAUSE);
  };
  document.addEventListener("input", keepSoon, { signal });
  // A button clears the field.
  document.addEventListener("click", keepSoon, { signal });
  document.addEventListener("visibilitychange", keep, { signal });
  return () => {
    listening.abort();
    keep();
  };
}

function keepDraft(screen: QuizView): void {
  const attempt = screen.currentQuestionView && screen.allQuestions.quiz_result;
  const draft = draftOf(screen);
  if (!attempt || draft?.user_answer === attempt.draft?.user_answer) return;
  attempt.draft = draft;
  keepAttempt(screen);
}

/** The long answer on screen, unless it has been taken as it stands. All other kinds count only once they are taken. */
export function draftOf(screen: QuizView): QuestionResult | undefined {
  const isLong = screen.currentQuestionView?.question.questiontype === "long_answer";
  const written = screen.draft ?? (isLong ? screen.readAnswer(screen.revise) : undefined);
  if (written?.questiontype !== "long_answer" || screen.gameMode || isEmptyAnswer(written.user_answer))
    return undefined;
  const { nid, question_result } = currentQuestion(screen);
  // After Next, the question before stands there until the next one has come.
  return nid !== written.nid || written.user_answer === question_result?.user_answer ? undefined : written;
}
