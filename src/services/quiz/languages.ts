import { guarded } from "../../core/log";
import { getAllLanguages } from "../user/settings";
import type { LanguageOption, LocalQuestion, QuestionRecord, QuizRecord } from "./records";

/** The languages of `language` as entries of a choice, in the order in which the phone keeps its languages. */
export function getQuestionLocaleInfo(language: string[], activeLang?: string): LanguageOption[] {
  const known = getAllLanguages()?.lang ?? [];
  return known
    .filter(({ tid }) => language.includes(tid))
    .map(({ tid, name }) => ({ tid, name, selected: tid === activeLang ? "selected" : "" }));
}

/** Gives a quiz its instructions and sections in all its languages. */
export function updateQuizLocale(quiz: QuizRecord): QuizRecord {
  const { locale, language = [], quiz_instruction = "", sections = [] } = quiz;
  const own = language[0];
  if (!locale || own === undefined) return quiz;
  quiz.updatedLocale = {
    quiz_instruction: { [own]: quiz_instruction, ...locale.quiz_instruction },
    quiz_section: structuredClone({ [own]: Object.values(sections), ...locale.quiz_section }),
  };
  return quiz;
}

/** Gives each question a whole copy in each of its languages. */
export function updateQuestionLocale(questions: { question: QuestionRecord[] }): { question: QuestionRecord[] } {
  return (
    guarded("updateQuestionLocale", () => {
      for (const question of questions.question) question.updatedLocale = copies(question);
      return questions;
    }) ?? questions
  );
}

function copies(question: QuestionRecord): Record<string, LocalQuestion> {
  const { updatedLocale: _made, ...record } = question;
  const own = { ...structuredClone(record), locale: {}, localeQuestionId: question.nid };
  const all: Record<string, LocalQuestion> = { [question.language?.[0] ?? ""]: own };
  for (const language of Object.keys(question.locale ?? {})) all[language] = translated(record, language);
  return all;
}

/** A translation may have fewer rows or options than the original: those that it lacks stay as they are. */
function translated(question: QuestionRecord, language: string): LocalQuestion {
  const texts = question.locale?.[language];
  const copy: LocalQuestion = {
    ...structuredClone(question),
    locale: {},
    localeQuestionId: texts?.nid ?? question.nid,
  };
  if (!texts) return copy;
  const { title, body, hints, solution, match, alternatives, answer_list, correct_answer } = structuredClone(texts);
  Object.assign(copy, { title, body, hints, solution });
  if (question.type === "matching") {
    copy.match?.forEach((row, index) => {
      const { question: left, answer, feedback } = match?.[index] ?? row;
      Object.assign(row, { question: left, answer, feedback });
    });
  }
  if (question.type === "multichoice") {
    copy.alternatives?.forEach((option, index) => {
      option.answer = alternatives?.[index]?.answer ?? option.answer;
    });
  }
  if (question.type === "short_answer" && String(question.correct_answer_evaluation) === "5") {
    Object.assign(copy, { answer_list, correct_answer });
  }
  return copy;
}
