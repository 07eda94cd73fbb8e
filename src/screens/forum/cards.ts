import "./templates/renderforumquestions.hbs";
import { CONTROLLER } from "../../core/controller";
import { time_ago } from "../../core/dates";
import { all, byId } from "../../core/dom";
import { sameId } from "../../core/ids";
import { whenOnline } from "../../core/online";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { STATIC_SERVER } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { EXPERT_ANSWER } from "../../edition/messages";
import { getAllCategories } from "../../services/catalog/skills";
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
  const shown = questions.map((question) => ({
    ...getQuestionDetails(question),
    questiontitle: questionTitle(question.body),
    commentscount: question.comments?.length ?? 0,
    expert: question.comments?.some(isMarkedAsExpert) && EXPERT_ANSWER,
  }));
  const before = all(".question_detail_wrapper").length;
  renderTemplate("renderforumquestions", shown, "#renderqun_wrapper");
  const cards = all(".question_detail_wrapper", byId("renderqun_wrapper") ?? undefined).slice(before);
  cards.forEach((card, at) => {
    card.addEventListener("click", (event) => {
      event.preventDefault();
      const isOnMark = event.target instanceof Element && event.target.closest(".answered_main_div");
      whenOnline(() => {
        if (isOnMark && onExpertMark) onExpertMark(questions[at]);
        else CONTROLLER.loadView("Comments", { forumquestionswithcomments: questions[at], ...place() });
      })();
    });
  });
}

/** Any value marks a comment; only "true" makes it one of the experts' answers. */
export function isMarkedAsExpert({ answeredbyexpert }: ForumCommentRecord): boolean {
  return answeredbyexpert !== undefined;
}

/** The question with who asked it, when, and about what, as people read that. */
export function getQuestionDetails(question: ForumQuestionRecord) {
  const username = sameId(question.uid, state.OBJECT_USER_ID) ? "You" : question.username;
  const catid = activeSubskill() && CONTROLLER.getVariable("activecatid");
  const skill = getAllCategories()?.skill.find(({ nid, tid }) =>
    catid ? sameId(nid, catid) : sameId(tid, question.subject),
  );
  const group = edition.APP_USER_GROUPS.find(({ nid }) => sameId(nid, question.groups));
  return {
    ...question,
    ...author({ ...question, username }),
    created_date: ago(question.created_date),
    grouptitle: group?.title.split(/\s+/).slice(0, 2).join(" "),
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
export function ago(time: number | string): string | number {
  return Number.isNaN(Number(time)) ? time : time_ago(Number(time) * 1000);
}

/** A card shows neither pictures nor links: of a question that has one it shows the words, or the picture's address. */
function questionTitle(body: string): string {
  if (!/<img|<a\b.*<\/a>/.test(body)) return body;
  const words = body.replace(/<[^>]*>/g, "").trim();
  return (words || body.replace(/<img[^>]*?\ssrc=["']([^"']*)[^>]*>/g, "$1")).replaceAll('"', "'");
}
