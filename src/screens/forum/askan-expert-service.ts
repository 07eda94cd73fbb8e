import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalGet, portalPost, type Query } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, LIMIT_OF_QUESTIONS } from "../../edition/messages";
import { ASKANEXPERT_QUESTIONS, QUESTIONS_WITH_COMMENTS } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getUserProducts } from "../../services/user/products";
import { loginRedirect } from "../../services/user/session";
import type { ForumQuestionRecord, ForumUserConfig } from "./records";

/** The text of what went wrong, the status of a post's rejection, or nothing after a reply that can't be read. */
export type Failure = string | number | undefined;

/** With these the portal rejects a post, such as one over the day's limit. */
export const REFUSALS = [400, 205, 401];

/** How many questions a day the user's main product allows, if it says so. */
export function allowedQuestions(): string | undefined {
  return (getUserProducts(state.OBJECT_USER_ID) || [])[0]?.allowed_no_of_questions?.toString();
}

/** The portal's forum. Bodies are JSON text. */
export class AskanExpertService {
  private readonly samlLogin = Platform.getPreference("samlLogin");
  private readonly emailid = Platform.getPreference("emailid");

  /** `page` counts from 0. */
  getForumTopics(json: string, page: number): { forumquestions: ForumQuestionRecord[] } | Failure {
    const ask = () => portalPost("/api/getforumtopics", this.query({ page }), json);
    return this.request("getForumTopics", ask, (text) => {
      const questions = readJson(text);
      return Array.isArray(questions) ? { [ASKANEXPERT_QUESTIONS]: questions } : undefined;
    });
  }

  getCommentData(nid: Id): { forumquestionswithcomments: ForumQuestionRecord } | Failure {
    const ask = () => portalPost("/api/getforumtopicfromid", this.query({ nid }), nid);
    return this.request("getCommentData", ask, (text) => {
      const question = readJson<ForumQuestionRecord | null>(text);
      return question?.nid ? { [QUESTIONS_WITH_COMMENTS]: question } : undefined;
    });
  }

  getUserForumConfig(): ForumUserConfig | Failure {
    const ask = () => portalGet("/api/get/userforum/config", { ...this.user(), auth: AUTH_ENABLED });
    return this.request("getUserForumConfig", ask, (text) => readJson(text) ?? {});
  }

  postQuestion(json: string): "true" | Failure {
    const allowed = allowedQuestions();
    const limit = allowed ? `Only ${allowed} question(s) can be asked per day.` : LIMIT_OF_QUESTIONS;
    return this.post("postQuestion", "/api/update/forumtopic", json, limit);
  }

  addComment(json: string): "true" | Failure {
    return this.post("addComment", "/api/update/forumcomment", json, ERROR_MESSAGE);
  }

  /** What the queries say of the user. */
  protected user(): Query {
    return {};
  }

  /** The result of a post that the portal has rejected. */
  protected refusal(_status: number, text: string): Failure {
    return text;
  }

  private query(values: Query): Query {
    return { ...values, auth: AUTH_ENABLED, ...this.user() };
  }

  private post(operation: string, path: string, json: string, refusalText: string): "true" | Failure {
    const ask = () => portalPost(path, this.query({}), json);
    const failed = (status: number) => (REFUSALS.includes(status) ? this.refusal(status, refusalText) : ERROR_MESSAGE);
    return this.request(operation, ask, () => "true", failed);
  }

  private request<T>(
    operation: string,
    ask: () => PortalAnswer<unknown>,
    read: (text: string) => T,
    failed: (status: number) => Failure = () => ERROR_MESSAGE,
  ): T | Failure {
    return guarded(operation, () => {
      if (!Platform.getNetworkState()) return INTERNET_ERROR;
      const first = ask();
      const { status, text } = orSignIn((first.status === 403 && this.onForumAccessDenied(ask)) || first);
      return status === 200 ? read(text) : failed(status);
    });
  }

  /** Whoever has signed in on the portal's own page is signed in again silently, and asks once more. */
  private onForumAccessDenied(ask: () => PortalAnswer<unknown>): PortalAnswer<unknown> | undefined {
    if (this.samlLogin !== "true") return undefined;
    loginRedirect(this.emailid);
    return ask();
  }
}
