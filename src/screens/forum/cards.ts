import "./templates/no_questions.hbs";
import "./templates/renderforumquestions.hbs";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { time_ago } from "../../core/time-ago";
import { STATIC_SERVER } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { EXPERT_ANSWER } from "../../edition/messages";
import { getAllCategories } from "../../services/catalog/skills";
import { firstTwoWords } from "../../shell/groups";
import type { ForumCommentRecord } from "../../widgets/posts/thread";
import { activeSubskill } from "./askan-expert-view";
import type { ForumQuestionRecord, ListPlace } from "./records";

/**
 * Adds a card for each question to the list. A tap opens the question, which comes back to `place`; a tap on an
 * expert's mark does so too, unless `onExpertMark` is given.
 */
export function addCards(
  questions: ForumQuestionRecord[],
  place: () => ListPlace,
  onExpertMark?: (question: ForumQuestionRecord) => void,
): void {
  const answered = expertAnsweredQuestions(questions);
  const shown = questions.map((question) => ({
    ...getQuestionDetails(question),
    commentscount: getCommentsLength(question),
    expert: answered.includes(question) && EXPERT_ANSWER,
  }));
  const before = cards().length;
  renderTemplate("renderforumquestions", shown, "#renderqun_wrapper");
  for (const [at, card] of cards().slice(before).entries()) {
    card.addEventListener("click", (event) => {
      event.preventDefault();
      const isOnMark = event.target instanceof Element && event.target.closest(".answered_main_div");
      if (isOnMark && onExpertMark) onExpertMark(questions[at]);
      else callCommentsView(questions[at], place());
    });
  }
}

function cards(): HTMLElement[] {
  return all("#renderqun_wrapper .question_detail_wrapper");
}

/** An empty list says so, in place of its loader or page bar. */
export function renderResultsMessage(): void {
  if (!cards().length) renderTemplate("no_questions", {}, "#after_questions", true);
}

export function callCommentsView(question: ForumQuestionRecord, place: ListPlace, isLinked?: boolean): void {
  ifOnline(() => CONTROLLER.loadView("Comments", { forumquestionswithcomments: question, ...place, isLinked }));
}

/** Comments and replies of every level. */
export function getCommentsLength({ comments }: ForumQuestionRecord): number {
  return comments?.length ?? 0;
}

/** Those whose cards get the expert's mark. */
function expertAnsweredQuestions(questions: ForumQuestionRecord[]): ForumQuestionRecord[] {
  return questions.filter(({ comments }) => comments?.some(isMarkedAsExpert));
}

/** Any value marks a comment; only "true" makes it one of the experts' answers. */
export function isMarkedAsExpert({ answeredbyexpert }: ForumCommentRecord): boolean {
  return answeredbyexpert !== undefined;
}

/** The question as its card shows it. */
function getQuestionDetails(question: ForumQuestionRecord) {
  const details = getCommentsDetails(question);
  return { ...details, ...author(details), questiontitle: questionTitle(question.body) };
}

/** The question with who asked it, when, and about what, as people read that. */
export function getCommentsDetails(question: ForumQuestionRecord) {
  const catid = activeSubskill() && CONTROLLER.getVariable("activecatid");
  const skill = getAllCategories()?.skill.find(({ nid, tid }) =>
    catid ? nid === catid : tid === (question.subject ?? ""),
  );
  const group = edition.APP_USER_GROUPS.find(({ nid }) => nid === question.groups);
  return {
    ...question,
    username: question.uid === state.OBJECT_USER_ID ? "You" : question.username,
    created_date: ago(question.created_date),
    grouptitle: group && firstTwoWords(group.title),
    subjecttitle: skill?.title.toUpperCase(),
    coursetitle: storedRecord("subskill", question.course ?? "")?.title.toUpperCase(),
    subject_color: edition.SUBJECT_COLORS_MAP?.[question.subject ?? ""],
  };
}

/** What the template "forum_avatar" shows. */
export function author({ username, profile_photo: photo }: Pick<ForumCommentRecord, "username" | "profile_photo">) {
  return {
    username,
    username_first_char: username?.charAt(0).toUpperCase(),
    profile_photo: photo && (photo.startsWith(`${STATIC_SERVER}/`) ? photo : `${STATIC_SERVER}/${photo}`),
  };
}

/** Such as "2 days ago", of Unix seconds. */
export function ago(time: number | string = ""): string | number {
  return Number(time) ? time_ago(Number(time) * 1000) : time;
}

/** A card shows neither pictures nor links: of a question that has one it shows the words, or the picture's address. */
function questionTitle(body: string): string {
  if (!/<img|<a\b.*<\/a>/.test(body)) return body;
  const words = body.replace(/<[^>]*>/g, "").trim();
  return (words || body.replace(/<img[^>]*?\ssrc=["']([^"']*)[^>]*>/g, "$1")).replaceAll('"', "'");
}
