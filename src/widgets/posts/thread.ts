import { state } from "../../core/state";
import type { Id } from "../../host/contract";

/** What was said to a question or a blog, as the portal lists it: all levels in one list. */
export interface ForumCommentRecord {
  cid: Id;
  /** The comment that it answers; "0" for the post itself, as is none. */
  pid?: Id;
  uid: Id;
  username?: string;
  profile_photo?: string;
  /** Unix seconds. */
  date?: number | string;
  body?: string;
  answeredbyexpert?: string;
}

export type Threaded<Shown> = Shown & { replies: Threaded<Shown>[]; repliescount: number };

const LEVELS = 3;

/**
 * The comments on a post, each with its replies and the replies to those, in the list's order. What stands deeper, or
 * answers nothing that is there, is left out. `show` makes an entry of a comment; the records stay as they are.
 */
export function filterAllComments<Shown extends object>(
  comments: ForumCommentRecord[] = [],
  show: (comment: ForumCommentRecord, level: number) => Shown,
): Threaded<Shown>[] {
  const below = (parent: Id, level: number): Threaded<Shown>[] =>
    comments
      .filter(({ pid = "0" }) => level <= LEVELS && pid === parent)
      .map((comment) => getReplyCount(show(comment, level), below(comment.cid, level + 1)));
  return below("0", 1);
}

/** The entry with its replies and their number, in which the replies to those don't count. */
function getReplyCount<Shown extends object>(entry: Shown, replies: Threaded<Shown>[]): Threaded<Shown> {
  return { ...entry, replies, repliescount: replies.length };
}

export function takesReplies(level: number): boolean {
  return level < LEVELS;
}

/** What a user has written into a comment box. */
export interface Draft {
  text: string;
  /** Address of its picture on the portal; "" without one. */
  filepath: string;
  /** The comment that it answers. */
  cid?: Id;
}

/** The request that posts a comment on `nid`, or a reply. */
export function commentBody(nid: Id, { text, filepath, cid }: Draft): Record<string, string> {
  const lines = withoutQuotes(asMarkup(text).replaceAll("\n", "<br />"));
  const image =
    filepath && `${text && "<div></div>"}<img id="questiontext_image" href="${filepath}" src="${filepath}">`;
  return {
    uid: state.OBJECT_USER_ID,
    op: cid === undefined ? "add" : "reply",
    nid,
    ...(cid === undefined ? {} : { cid }),
    comment: `<p>${lines}${image}</p>`,
  };
}

function asMarkup(text: string): string {
  return text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}

/** The portal takes a quote as "&quot", which would swallow a semicolon that was typed after it. */
export function withoutQuotes(markup: string): string {
  return markup.replaceAll('";', '";;').replaceAll('"', "&quot");
}
