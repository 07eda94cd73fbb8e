/*
 * Shows one blog with its thread of comments and posts replies to it. The view itself only keeps
 * the blog it was opened with, for the way back; drawing and posting are done by functions outside
 * the class. After a reply is posted, the blog is fetched again and the whole page redrawn, which
 * also binds the thread anew for the next reply.
 */
import "./templates/blogtitlewithcomments.hbs";
import { CONTROLLER } from "../../core/controller";
import { getTime } from "../../core/dates";
import { alert } from "../../core/dialogs";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { renderTemplate } from "../../core/templates";
import { ERROR_MESSAGE, REPLY_POSTED } from "../../edition/messages";
import type { Id } from "../../host/contract";
import type { AttachSheet } from "../../widgets/picture";
import { bindOpenThread } from "../../widgets/posts/open-thread";
import { commentBody, type Draft, filterAllComments, takesReplies } from "../../widgets/posts/thread";
import type { BlogList } from "./blog-list-views";
import type { BlogRecord } from "./blog-service";
import { BlogsView, getBlogsCreatedDate } from "./blogs-view";

interface BlogCommentsParams {
  /** The blog, with the list and the page that it was opened from. */
  blogswithcomments?: BlogRecord & { page?: number; type?: BlogList };
}

const ATTACH_SHEET: AttachSheet = {
  id: "blogs_attach_content_wrapper",
  title: "Attach",
  sources: [
    { id: "blogs_attach_image_wrapper", text: "Attach images from gallery", source: "gallery" },
    { id: "blogs_take_picture_wrapper", text: "Take a picture", source: "camera" },
  ],
};

/** One blog with its comments. */
export class BlogCommentsView extends BlogsView<BlogCommentsParams> {
  private blog: BlogCommentsParams["blogswithcomments"];

  override renderContent({ blogswithcomments: blog }: BlogCommentsParams): void {
    // Kept before the network is checked, so that back finds the right list and page even if
    // nothing was drawn. Without a blog it leads to the first page of all blogs.
    this.blog = blog;
    if (blog) ifOnline(() => renderBlogsComments(blog));
  }

  override onBack(): void {
    CONTROLLER.loadView(this.blog?.type === "myblogs" ? "MyBlogs" : "AllBlogs", this.blog?.page);
  }
}

function renderBlogsComments(blog: BlogRecord): void {
  // Comments of level 1 start folded. A comment gets the id of a reply box only where its level
  // takes replies, otherwise false. Its date is in seconds and is multiplied by 1000 for the time
  // functions.
  const comments = filterAllComments(blog.comments, ({ cid, username, date, body }, level) => ({
    cid,
    body,
    byline: `${username ? `by ${username}` : ""} ${date ? `on ${commentTime(Number(date) * 1000)}` : ""}`,
    box: takesReplies(level) && `blogs_reply_comment_div_${cid}`,
    isFolded: level === 1,
  }));
  renderTemplate("blogtitlewithcomments", { ...getBlogsCreatedDate(blog), comments }, "#content_wrapper", true);
  // Must follow the drawing, which replaces the content that the thread belongs to.
  bindOpenThread({ sheet: ATTACH_SHEET, post: (draft) => ifOnline(() => addblogsComment(blog, draft)) });
}

/** Such as "5/3/2017  9:7". */
function commentTime(time: number): string {
  // Uses the phone's time zone and pads neither day nor month; getMonth counts from 0, hence the
  // 1.
  const date = new Date(time);
  return `${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}  ${getTime(time)}`;
}

function addblogsComment(blog: BlogRecord, draft: Draft): void {
  const { nid } = blog;
  withProgress("Loading...", () => {
    const service = CONTROLLER.getService("Blogs");
    const result = service.addblogComment(blogscommentJson(nid, draft));
    // Any other result, undefined included, is a failure, and the page stays as it was drawn.
    if (result !== "true") return alert(ERROR_MESSAGE);
    const fresh = service.getblogsCommentData(JSON.stringify({ nid }));
    // The reply is already posted here, so a failed fetch isn't reported as an error: the user is
    // told of the success, and the old comments are drawn again without the new one.
    if (typeof fresh !== "object") Platform.showMessage(REPLY_POSTED);
    renderBlogsComments(typeof fresh === "object" ? fresh.blogswithcomments : blog);
  });
}

function blogscommentJson(nid: Id, draft: Draft): string {
  // Only the values are escaped: a key k with the value x"y becomes "k" : "x\"y". Keys go in as
  // they are, so they must be plain names.
  const pairs = Object.entries(commentBody(nid, draft)).map(([key, value]) => `"${key}" : ${JSON.stringify(value)}`);
  return `{${pairs.join(",")}}`;
}
