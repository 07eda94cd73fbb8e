/*
 * Carries blog requests to the portal and turns each reply into a value or the text of a failure.
 * All four methods go through send, which handles the network, the session and the status, and
 * leaves only the reading of a good reply to the caller. Callers tell success by its type or by
 * the exact string "true", since failures are strings or undefined.
 */
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalPost, type Query } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { ERROR_MESSAGE, INTERNET_ERROR, LIMIT_OF_QUESTIONS } from "../../edition/messages";
import { BLOGS, BLOGS_WITH_COMMENTS } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { ForumCommentRecord } from "../../widgets/posts/thread";

export interface BlogRecord {
  nid: Id;
  title: string;
  body: string;
  username: string;
  /** Unix seconds. */
  created_date: number | string;
  comments?: ForumCommentRecord[];
  /** On the first of a page: how many there are on all pages. */
  total_items?: number | string;
}

/** The text of what went wrong, or nothing after a reply that can't be read. */
type Failure = string | undefined;

/** The portal's blogs. Bodies are JSON text. */
export class BlogService {
  getAllBlogs(json: string, page: number): { blogs: BlogRecord[] | "" } | Failure {
    return send("getAllBlogs", "/api/getallblog", { page }, json, (text) => {
      // A blank reply is a success without blogs and stays "". Readable JSON that isn't a list
      // gives undefined.
      const blogs = text.trim() && readJson(text);
      return blogs === "" || Array.isArray(blogs) ? { [BLOGS]: blogs } : undefined;
    });
  }

  getblogsCommentData(json: string): { blogswithcomments: BlogRecord } | Failure {
    return send("getblogsCommentData", "/api/getblogcomments", {}, json, (text) => {
      const blog = readJson<BlogRecord | null>(text);
      // A reply without an id isn't taken for a blog.
      return blog?.nid ? { [BLOGS_WITH_COMMENTS]: blog } : undefined;
    });
  }

  createBlog(json: string): "true" | Failure {
    // For this call 400 and 205 mean that the limit is reached; in the other methods they give the
    // general error.
    return send("createBlog", "/api/blog/create", {}, json, () => "true", [400, 205]);
  }

  addblogComment(json: string): "true" | Failure {
    return send("addblogComment", "/api/update/blogcomment", {}, json, () => "true");
  }
}

function send<T>(
  operation: string,
  path: string,
  query: Query,
  json: string,
  read: (text: string) => T,
  overLimit: number[] = [],
): T | Failure {
  return guarded(operation, () => {
    // Checked before the request, so nothing is sent without a network.
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    // Every reply passes through orSignIn before its status is looked at. The auth field is spread
    // last and so overrides one in the query.
    const { status, text } = orSignIn(portalPost(path, { ...query, auth: AUTH_ENABLED }, json));
    if (status === 200) return read(text);
    return overLimit.includes(status) ? LIMIT_OF_QUESTIONS : ERROR_MESSAGE;
  });
}
