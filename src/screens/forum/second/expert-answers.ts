import { CONTROLLER } from "../../../core/controller";
import { all } from "../../../core/dom";
import { replaceURLWithHTMLLinks } from "../../../core/links";
import { ifOnline } from "../../../core/online";
import type { Id } from "../../../host/contract";
import { openPostLink } from "../../../widgets/posts/post-markup";
import type { ForumCommentRecord } from "../../../widgets/posts/thread";
import type { ListPlace } from "../records";

export interface ExpertAnswerParams extends ListPlace {
  expertanswers: ForumCommentRecord[];
  /** The question, and the screen that Back leads to. */
  nid: Id;
  view: "Comments" | "ForumTopics";
}

export function showOnlyExpertAnswers(
  comments: ForumCommentRecord[],
  from: Omit<ExpertAnswerParams, "expertanswers">,
): void {
  ifOnline(() => CONTROLLER.loadView("ExpertAnswer", { ...from, expertanswers: comments.filter(isExpertAnswer) }));
}

function isExpertAnswer({ answeredbyexpert }: ForumCommentRecord): boolean {
  return answeredbyexpert === "true";
}

/** What the template "comment_body" shows. Bare addresses become links, in a text without a link or a picture. */
export function setCommentsData(comment: ForumCommentRecord): ForumCommentRecord & { isAnswer: boolean } {
  const { body = "" } = comment;
  const shown = /<a|<img/.test(body) ? body : replaceURLWithHTMLLinks(body);
  return { ...comment, body: shown, isAnswer: isExpertAnswer(comment) };
}

/** In comments only an expert's links lead anywhere, and only by their words "Click here". */
export function bindCommentLinks(): void {
  for (const link of all(".expert_answer a")) {
    if (link.innerHTML) link.innerHTML = `<span class="expert_comment_link">Click here</span> to view answer`;
  }
  for (const link of all(".comments_detail_outer_wrpper a")) {
    link.addEventListener("click", (event) => {
      event.preventDefault();
      // The Enter key activates the link itself.
      const words = event.detail === 0 && event.target === link ? link.firstElementChild : event.target;
      if (!(words instanceof Element && words.matches(".expert_comment_link"))) return;
      event.stopPropagation();
      openPostLink(link);
    });
  }
}
