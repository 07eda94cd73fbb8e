/*
 * Builds the template data for questions that weren't answered right in a quiz's first stored
 * attempt. Answers are matched to the quiz's questions by nid, and answerFields adds what suits
 * the question type: a matching table, a typed text with its key, or columns of options labelled
 * by marked.
 */
import { answersOf } from "../../services/quiz/answers";
import { storedAttempts } from "../../services/quiz/attempt-calls";
import { getQuestionsForQuiz } from "../../services/quiz/quiz-data";
import type { Alternative, QuestionRecord, QuestionResult, QuizRecord } from "../../services/quiz/records";
import { contestButton, getContestData } from "../question/contest";
import { answeredRows, isGrid, valuesOf } from "../question/match-rows";
import { getMatrixOptions } from "../question/matrix";
import { blanksOf } from "../question/mcq-view";
import { explained } from "../question/question-view";
import { TRUE_OR_FALSE } from "../question/true-false-view";

export interface WrongQuestion extends QuestionRecord {
  result_id: string;
}

/**
 * What wasn't answered right in the quiz's first attempt, as the template `incorrect_question` shows it. The attempt is
 * read anew: a sync may have given it the portal's id.
 */
export function getQuestionsWithWrongAnswers({ nid, changed }: QuizRecord): WrongQuestion[] {
  const [attempt] = storedAttempts(nid);
  const list = attempt && getQuestionsForQuiz(nid, changed);
  // Without an attempt or a question list the result is empty, and the caller then draws no report
  // for the quiz.
  if (!list) return [];
  const { result_id } = attempt;
  const answers = answersOf(attempt).map(([, answer]) => answer);
  // The index runs over the whole quiz, so the second of seven questions keeps number 2 even if
  // the first was right and is left out.
  return list.question.flatMap((question, index) => {
    const answer = answers.findLast((given) => given.nid === question.nid);
    // Both 0 and "0" count as wrong. An undefined verdict gives NaN and is left out.
    if (!answer || Number(answer.is_correct) !== 0) return [];
    const contest = getContestData(result_id, question.nid)?.contest;
    return {
      ...question,
      ...answerFields(question, answer),
      result_id,
      number: index + 1,
      total: list.question.length,
      explained: explained(question),
      contestButton: contest && contestButton(contest, `_${question.nid}`),
    };
  });
}

/** The student's answer beside the right one. */
function answerFields(question: QuestionRecord, { user_answer }: QuestionResult) {
  const chosen = Array.isArray(user_answer) ? user_answer : [];
  const kind = question.questiontype ?? question.type;
  switch (kind) {
    case "matching": {
      const values = valuesOf(question, user_answer);
      return isGrid(question)
        ? { matrixquestions: getMatrixOptions(question, values) }
        : { rows: answeredRows(question, values) };
    }
    case "short_answer":
    case "long_answer":
      return { typed: { text: user_answer, key: question.correct_answer } };
    case "truefalse": {
      // The score is derived from correct_answer, 1 for the matching id and 0 for the other, so
      // that marked can treat these options like alternatives.
      const options = TRUE_OR_FALSE.map((option) => ({
        ...option,
        score_if_chosen: Number(option.id === String(question.correct_answer)),
      }));
      return { columns: [{ options: marked(options, chosen) }] };
    }
    default: {
      // Type checking fails here if a new question type gets no case of its own.
      kind satisfies "multichoice";
      const columns = blanksOf(question) ?? [{ option_data: question.alternatives ?? [] }];
      return { columns: columns.map((column) => ({ ...column, options: marked(column.option_data, chosen) })) };
    }
  }
}

/**
 * Combines whether an option is right with whether it was chosen. If A scores 1, B scores 0 and
 * only B was chosen, A is "missed" and B "wrongAnswer"; an option that is neither right nor chosen
 * gets no mark.
 */
function marked(options: Alternative[], chosen: string[]) {
  return options.map(({ id, answer, score_if_chosen }) => {
    const isRight = Number(score_if_chosen) === 1;
    if (!chosen.includes(id)) return { answer, ...(isRight && { mark: "missed", label: "Right, not chosen" }) };
    return { answer, mark: isRight ? "correctAnswer" : "wrongAnswer", label: isRight ? "Right" : "Wrong" };
  });
}
