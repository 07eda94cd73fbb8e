import type { Id } from "../../host/contract";
import type { ForumCommentRecord } from "../../widgets/posts/thread";

export interface ForumQuestionRecord {
  nid: Id;
  uid: Id;
  username?: string;
  /** A path on the static server, or a full address. */
  profile_photo?: string;
  /** Unix seconds. */
  created_date: number | string;
  /** The skill's term id, the sub-skill and the group. */
  subject?: Id;
  course?: Id;
  groups?: Id;
  body: string;
  comments?: ForumCommentRecord[];
  /** On the first of a page: how many there are on all pages. */
  total_items?: number | string;
}

export interface ForumUserConfig {
  /** A day. */
  allowed_questions?: number | string;
}

/** A filter of the list: the skill's term id, the group and any sub-skills; "" for none. */
export type Subjects = [tids: string[], groups: string[], subskills: string[]] | "";

/** Where the list stood when one of its questions was opened. */
export interface ListPlace {
  /** The tab. */
  mode: string;
  pagenum: number;
  subjects: Subjects;
}

/** The place to come back to, or the id of the question that a link names. */
export type TopicsParams = [mode: string, pagenum: number, subjects: Subjects] | string | null | undefined;

export interface CommentsParams extends ListPlace {
  forumquestionswithcomments: ForumQuestionRecord;
  /** A link has opened the question. */
  isLinked?: boolean;
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The forum's banner is scrolled away. */
    scrollpostiontop: "true" | "";
    /** The sub-skills that the forum's filter was last applied with. */
    filterchapters: string[] | "";
  }
}
