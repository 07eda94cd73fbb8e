import "./question.css";
import "./choice.css";
import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { all, hide, show, whenTapped } from "../../core/dom";
import { popImg } from "../../core/image";
import { View } from "../../core/view";
import { switches } from "../../edition/switches";
import { PRACTICE } from "../../edition/words";
import { ANSWER, isEmptyAnswer } from "../../services/quiz/answers";
import type {
  LanguageOption,
  LocalQuestion,
  QuestionRecord,
  QuestionResult,
  Solution,
  TakenQuiz,
} from "../../services/quiz/records";
import { quizFooter } from "../../shell/quiz-place";
import { bindAudioClick } from "./audio";
import { bindContestButtonClick } from "./contest";
import { sectionsOf, showSections } from "./sections";
import { displaySolutionContent, openSolution } from "./solution";

/** What the type of a question says of an answer. */
type Scored = Pick<QuestionResult, "is_correct" | "points_awarded" | "user_answer"> & Partial<QuestionResult>;

/** What a screen hands to the view of a question. */
export interface QuestionViewParams {
  quiz: QuestionRecord;
  /** Its place in the quiz, from 0. */
  index: number;
  total_questions: number;
  /** The quiz's type; a review always says "practice". */
  type: string;
  quizAttrs: TakenQuiz;
  /** Selector of the element that the question is drawn into. */
  replace_item: string;
  replace: true;
  mode: "all" | "review";
  questiontype?: string;
  /** Milliseconds; only in timed tests. */
  start_question?: number;
  activeQuizLanguage?: string;
  localeInfo?: LanguageOption[];
  match_type?: string;
}

/** The question as it is on screen: what its template is drawn from. */
export interface DisplayedQuestion extends LocalQuestion {
  count: number;
  /** `count` from 1. */
  number: number;
  total: number;
  /** Per cent of the quiz that lies behind. */
  done: number;
  /** The quiz's type. */
  quiztype: string;
  isReview: boolean;
  localeInfo?: LanguageOption[];
  /** What a review tells of the solution; `hasItem`: a video or document shows it. */
  explained?: { content?: string; hasItem: boolean };
}

/**
 * The base of the views that show one question each. A screen creates a new one whenever it shows a question: what must
 * outlive it stands in the question's `question_result`.
 */
export abstract class QuestionView extends View {
  /** As the quiz holds it. */
  question!: QuestionRecord;
  /** In the language that is on screen. */
  localeQuestion!: DisplayedQuestion;
  quizAttrs!: TakenQuiz;
  start_time: number | undefined;
  /** The element that holds the question. Ids can be on the page twice while a video's break shows a quiz. */
  root!: HTMLElement;

  /** Scores the answer on screen and keeps it, before the question is left. A review has none. */
  keepAnswer?: () => void;

  /** JSON text of the first answer that this view has scored or found. */
  private user_first_attempt = "";

  /** Name of the template that draws the question. */
  protected abstract readonly template: string;

  /** What helps after a wrong answer; false when the question has no such help. */
  protected abstract readonly help: (view: QuestionView) => boolean;

  /** Draws the question. */
  renderContent(params: QuestionViewParams): void {
    this.question = params.quiz;
    this.quizAttrs = params.quizAttrs;
    this.start_time = params.start_question;
    this.localeQuestion = displayed(params);
    this.prepare();
    this.renderTemplate(this.template, this.localeQuestion, params.replace_item, params.replace);
    const [root] = all(params.replace_item);
    if (!root) throw new Error(`no place ${params.replace_item} for a question`);
    this.root = root;
    root.scrollTop = 0;
    showSection(this, params.activeQuizLanguage);
    root.dataset.context = CONTROLLER.getVariable("contextView") ?? "";
    const isWithoutList = this.isPractice || CONTROLLER.getVariable("previousView") === "Championship";
    if (switches.DISABLE_SHOW_LEGEND_PRACTICEQUIZ === "true" && isWithoutList) hide("#search_wrapper");
    hide(`${quizFooter()} .flipQuestion_showanswer`);
    bindAudioClick(root);
    popImg(all("img:not(.audio)", root));
    whenTapped("#solution_text_wrapper", () => displaySolutionContent(this.localeQuestion.solution), root);
    bindContestButtonClick(root, this.quizAttrs.quiz_result?.result_id, this.question.nid);
    if (this.isReview) this.bindReview();
    else this.bindAnswer();
  }

  /** Completes `localeQuestion` for the template. */
  protected prepare(): void {}

  /** Gives the controls their actions. */
  protected abstract bindAnswer(): void;

  /** The answer can't be changed in a review. */
  protected bindReview(): void {}

  /** Puts back the answer of `question.question_result`; `showuseranswer`: the latest of a practice quiz, not the first. */
  abstract setPreviousData(
    question: QuestionRecord,
    passrate?: number | string,
    quizAttrs?: TakenQuiz,
    showuseranswer?: boolean,
  ): void;

  /**
   * Goes on with an answer that isn't handed in, so nothing tells whether it is right. `before`: the view of this question
   * whose place is taken.
   */
  goOnFrom(before: QuestionView | null, draft: QuestionResult): void {
    const { question } = this;
    const saved = question.question_result;
    question.question_result = draft;
    this.setPreviousData(question, "", this.quizAttrs, true);
    question.question_result = saved;
    if (before) this.user_first_attempt = before.user_first_attempt;
    for (const row of all(".correctAnswer, .wrongAnswer", this.root))
      row.classList.remove("correctAnswer", "wrongAnswer");
  }

  /**
   * Reads and scores the answer on screen, any number of times. `skip_flag` marks it for later; only one that
   * `isHandedIn` can become the first answer to a practice question.
   */
  abstract checkUserScore(skip_flag?: boolean, isHandedIn?: boolean): { user_result_answer: QuestionResult };

  /** Empties the answer on screen. */
  clearAnswer(): void {
    for (const input of all<HTMLInputElement | HTMLTextAreaElement>("input, textarea", this.root)) {
      if (input instanceof HTMLInputElement && ["radio", "checkbox"].includes(input.type)) input.checked = false;
      else input.value = "";
    }
    for (const choice of all<HTMLSelectElement>("select:not(#selectedLang)", this.root)) choice.selectedIndex = 0;
    for (const row of all(".choice", this.root)) row.classList.remove("chosen", "correctAnswer", "wrongAnswer");
  }

  /** "Show Solution" was tapped. */
  showSolution(): void {
    if (this.solution) openSolution(this.solution, this);
  }

  protected get solution(): Solution | undefined {
    return this.localeQuestion.solution ?? this.question.solution;
  }

  /** Marks the right answer beside the student's. */
  abstract showCorrectOptions(): void;

  /**
   * Helps after a wrong answer in a practice quiz that wants every answer right, and offers "Show Solution" from then on.
   * False when nothing was said.
   */
  repeat_until_correct_error(): boolean {
    if (!this.isPractice) return false;
    show(`${quizFooter()} .flipQuestion_showanswer`, !!this.solution);
    return this.help(this);
  }

  get isPractice(): boolean {
    return this.localeQuestion.quiztype === PRACTICE;
  }

  get isReview(): boolean {
    return this.localeQuestion.isReview;
  }

  /** The quiz wants every answer right. */
  get repeats(): boolean {
    return Number(this.quizAttrs.repeat_until_correct) === 1;
  }

  /** The answer that shows when the question comes back. In practice, what was put right stays so. */
  protected resultToShow(showuseranswer: boolean): QuestionResult | undefined {
    const stored = this.question.question_result;
    const latest = this.isReview ? undefined : stored?.userattemptdata;
    return latest && (showuseranswer || latest.is_correct === 1) ? latest : stored;
  }

  /** An answer of this moment, with what the results of all types hold. */
  protected resultOf(questiontype: string, skip_flag: boolean, scored: Scored): QuestionResult {
    const code = isEmptyAnswer(scored.user_answer) ? ANSWER.missing : ANSWER.given;
    return {
      nid: this.question.nid,
      is_skipped: skip_flag ? ANSWER.later : code,
      // Later than the answer that it replaces, though a clock may have been put right meanwhile.
      answer_timestamp: Math.max(getSyncedServerTime(), (this.question.question_result?.answer_timestamp ?? 0) + 1),
      ...scored,
      questiontype,
      start_time_per_question: this.start_time,
    };
  }

  /**
   * Adds the first answer to this question to a result of a practice quiz. An empty answer is nobody's first, nor is
   * one that doesn't count.
   */
  protected withFirstAttempt(result: QuestionResult, counts = true): QuestionResult {
    if (!this.isPractice) return result;
    if (!this.user_first_attempt) {
      const stored = this.question.question_result;
      const earlier = [stored?.userattemptdata?.user_first_attempt, stored?.user_first_attempt];
      const first = (counts ? [...earlier, result] : earlier).find(hasAnswer);
      if (first) this.user_first_attempt = JSON.stringify(first);
    }
    return this.user_first_attempt && hasAnswer(result)
      ? { ...result, user_first_attempt: JSON.parse(this.user_first_attempt) }
      : result;
  }
}

function hasAnswer(result: QuestionResult | undefined): boolean {
  return result !== undefined && !isEmptyAnswer(result.user_answer);
}

function displayed(params: QuestionViewParams): DisplayedQuestion {
  const { quiz, index, total_questions: total, activeQuizLanguage } = params;
  const copies = quiz.updatedLocale ?? {};
  const isTranslated = Object.keys(copies).length > 1;
  const shown = (isTranslated && activeQuizLanguage && copies[activeQuizLanguage]) || quiz;
  return {
    localeQuestionId: quiz.nid,
    ...shown,
    question_result: quiz.question_result,
    count: index,
    number: index + 1,
    total,
    done: ((index + 1) * 100) / total,
    quiztype: params.type,
    isReview: params.mode === "review",
    explained: params.mode === "review" ? explained(shown) : undefined,
    ...(isTranslated && { localeInfo: params.localeInfo }),
  };
}

export function explained({ solution }: QuestionRecord): DisplayedQuestion["explained"] {
  if (!solution?.type || (solution.type === "HTML5" && !solution.content)) return undefined;
  return { content: solution.content, hasItem: ["Video", "Document"].includes(solution.type) };
}

/** A passage that there isn't in the language on screen stays as it is. */
function showSection({ root, question, localeQuestion, quizAttrs }: QuestionView, language = ""): void {
  const { localeQuestionId: nid } = localeQuestion;
  const { sections, updatedLocale } = quizAttrs;
  const found = [
    sectionsOf(nid, sections),
    sectionsOf(nid, updatedLocale?.quiz_section?.[language]),
    sectionsOf(question.nid, sections),
  ];
  showSections(root, found.find(({ length }) => length > 0) ?? []);
}
