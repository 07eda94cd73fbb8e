/*
 * Lists, shows, creates and comments on blogs, all from one list that the portal keeps and the
 * school's blogs begin. Reading and commenting go through `readable`, so a blog that is hidden
 * from the user can't be commented on either. Creating works on the full list.
 */
import type { PortalReply } from "../../src/host/exchange";
import { once } from "../once";
import { addComment, isAmong, isAtDaysLimit, newPost, pageOf, visible, withAuthors, written } from "../posts";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import type { Blog } from "../school/posts";

export const blogRoutes: Routes = {
  "/api/getallblog": listBlogs,
  "/api/getblogcomments": (call) => {
    const blog = readable(call).find(({ nid }) => nid === String(call.body.nid));
    return blog ? json(withAuthors(call.portal, blog)) : status(404);
  },
  "/api/blog/create": once(createBlog),
  "/api/update/blogcomment": once((call) => addComment(readable(call), call)),
};

function blogs(portal: Portal): Blog[] {
  return portal.kept("blogs", () => portal.school.blogs);
}

/**
 * A blog whose status isn't "1" is found by its author alone.
 */
function readable(call: SignedInCall): Blog[] {
  return visible(blogs(call.portal), call).filter(({ status, uid }) => status === "1" || uid === call.account.uid);
}

function listBlogs(call: SignedInCall): PortalReply {
  const { portal, account, body } = call;
  // Unless `all` is "true", only the user's own blogs are listed. Filtering makes a new array, so
  // sorting leaves the kept order alone.
  const found = readable(call)
    .filter(({ uid, status }) => (body.all === "true" || uid === account.uid) && isAmong(status, body.status))
    .sort((a, b) => b.created_date - a.created_date);
  const page = pageOf(found, call, body.limits, (blog) => withAuthors(portal, blog));
  return page.length ? json(page) : { status: 200, data: "" };
}

/** Takes `title`, `body`, `status` ("1" publishes it) and, if it isn't for the author's first group, `group`. */
function createBlog(call: SignedInCall): PortalReply {
  const { portal, account, body } = call;
  // Checked before the input, so at the limit even an invalid post gets 205.
  if (isAtDaysLimit(blogs(portal), call)) return status(205);
  const post = newPost(call, body.group ? [String(body.group)] : account.groups, body.body);
  const title = written(call, body.title);
  if (!post || !title) return status(400);
  // Any status but "1" is stored as "0".
  blogs(portal).push({ ...post, title, status: body.status === "1" ? "1" : "0" });
  return json([{ nid: post.nid }]);
}
