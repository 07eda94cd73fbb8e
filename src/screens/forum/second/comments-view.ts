import "./templates/question_with_comments.hbs";
import "./thread.css";
import { CONTROLLER } from "../../../core/controller";
import { getDateFormated, getTime } from "../../../core/dates";
import { byId, show, whenTapped } from "../../../core/dom";
import { sameId } from "../../../core/ids";
import { whenOnline } from "../../../core/online";
import { QUESTION_TITLE } from "../../../edition/messages";
import { EXPERT } from "../../../edition/words";
import type { Id } from "../../../host/contract";
import { openPostLink } from "../../../widgets/posts/post-markup";
import { type ForumCommentRecord, type Threaded, threadOf } from "../../../widgets/posts/thread";
import { AskanExpertView, drawContent } from "../askan-expert-view";
import { ago, author, getQuestionDetails, isMarkedAsExpert } from "../cards";
import { mayReplyTo } from "../posting";
import type { CommentsParams, ListPlace } from "../records";
import { backToList, placeOf, whenMayPost } from "../topics";
import { bindCommentLinks, isExpertAnswer, showOnlyExpertAnswers, withLinks } from "./expert-answers";
import { openQuestion } from "./open-question";

/** A question with the comments on it and the replies to those. Writing has a screen of its own. */
export class CommentsView extends AskanExpertView<CommentsParams> {
  private place: ListPlace = placeOf(undefined);

  override getTitle(): string {
    return QUESTION_TITLE;
  }

  override renderContent(params: CommentsParams): void {
    this.place = params;
    openQuestion.COMMENTS_DATA = params;
    renderComments(params);
  }

  override onBack(): void {
    if (CONTROLLER.getVariable("notificationType") === "action") {
      CONTROLLER.loadView("HomePage");
      CONTROLLER.setVariable("notificationType", "");
    } else {
      whenOnline(() => backToList(this.place))();
    }
  }
}

function renderComments({ forumquestionswithcomments: question, ...place }: CommentsParams): void {
  const { nid, comments: flat = [] } = question;
  const comments = threadOf(flat, entry);
  drawContent("question_with_comments", {
    ...getQuestionDetails(question),
    comments,
    hasExpert: hasExpert(comments),
    EXPERT,
  });
  byId("count_comt")?.replaceChildren(String(flat.length));
  show("#comm_countwrp");

  const reply = (cid?: Id): void => {
    openQuestion.CID = cid;
    CONTROLLER.loadView("PostReply", nid);
  };
  whenTapped("#comments_img_wrapper", () => whenMayPost(reply));
  whenTapped(".comment_reply_text", ({ id }, event) => {
    event.stopPropagation();
    whenOnline(() => reply(id))();
  });
  const onQuestion = flat.filter(({ pid }) => sameId(pid, 0));
  whenTapped(
    ".expert_answered_div",
    whenOnline(() => showOnlyExpertAnswers(onQuestion, { ...place, nid, view: "Comments" })),
  );
  whenTapped(".comments_outer_wrapper", getCommentReplies);
  whenTapped(".comment_question_title", (text, event) => {
    event.preventDefault();
    openPostLink(text.querySelector("a"));
  });
  bindCommentLinks();
}

function entry(comment: ForumCommentRecord) {
  const time = Number(comment.date) * 1000;
  return {
    ...comment,
    ...author(comment),
    body: withLinks(comment.body),
    date: ago(comment.date),
    ...(Number.isNaN(time) ? {} : { qp_date: getDateFormated(time), qp_time: getTime(time) }),
    isMarked: isMarkedAsExpert(comment),
    isAnswer: isExpertAnswer(comment),
    mayReply: mayReplyTo(comment),
  };
}

/** The third level isn't shown, but counts. */
function hasExpert(comments: Threaded<{ isMarked: boolean }>[]): boolean {
  return comments.some(({ isMarked, replies }) => isMarked || hasExpert(replies));
}

function getCommentReplies(comment: HTMLElement): void {
  const areShown = getallReplies(comment.dataset.cid ?? "");
  if (areShown) comment.parentElement?.scrollIntoView?.({ block: "nearest", behavior: "smooth" });
}

/** Shows or hides the replies to a comment; true when they are shown then. */
function getallReplies(cid: Id): boolean {
  const replies = byId(`reply_outer_wrapper_${cid}`);
  if (!replies) return false;
  replies.hidden = !replies.hidden;
  replies.previousElementSibling
    ?.querySelector("[aria-expanded]")
    ?.setAttribute("aria-expanded", String(!replies.hidden));
  return !replies.hidden;
}
