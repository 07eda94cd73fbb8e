import { alert } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { NO_QUESTIONS, QUIZ_ERROR_MESSAGE } from "../../edition/messages";
import { OBJECT_GROUP, OBJECT_QUIZ } from "../../edition/words";
import { isFileAvailable } from "../../services/files/availability";
import { downloadItem } from "../../services/files/downloads";
import { getQuestionsForQuiz } from "../../services/quiz/quiz-data";
import type { QuizRecord } from "../../services/quiz/records";
import { beginQuiz } from "../../shell/begin-quiz";

/** The user's group that holds the tests for the whole school. */
export function commonGroup(): string | undefined {
  return state.OBJECT_USER_GROUPS.find((id) => storedRecord(OBJECT_GROUP, id)?.title.toLowerCase().includes("common"));
}

/** Starts a test that `isOpen` lets through. Its package is fetched meanwhile, in case the network goes. */
export function startTest(quiz: QuizRecord, isOpen: () => boolean): void {
  withProgress("Loading...", () => {
    if (!isOpen()) return;
    const { nid, changed, type } = quiz;
    if (isFileAvailable(nid, changed, "", "quiz")?.filestatus === "Not Available")
      downloadItem(quiz, { type: OBJECT_QUIZ });
    const list = getQuestionsForQuiz(nid, changed);
    if (!list || list.question.length === 0) {
      alert(list === undefined ? QUIZ_ERROR_MESSAGE : NO_QUESTIONS);
      return;
    }
    beginQuiz(nid, type);
  });
}
