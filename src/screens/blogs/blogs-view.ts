import "./blogs.css";
import { CONTROLLER } from "../../core/controller";
import { switches } from "../../edition/switches";
import { PlainView } from "../../shell/plain-view";
import type { BlogRecord } from "./blog-service";

/** The base of the blog screens. */
export class BlogsView<P> extends PlainView<P> {
  override getTitle(): string {
    return "Blogs";
  }

  override onBack(): void {
    CONTROLLER.loadView(switches.HOME_PAGE_ENABLED === "true" ? "HomePage" : "AllSubjects");
  }
}

const DAY = new Intl.DateTimeFormat("en-US", { dateStyle: "long" });

/** The blog with its day, such as "March 5, 2019", and the number of comments on it; replies don't count. */
export function getBlogsCreatedDate(blog: BlogRecord): BlogRecord & { blogcreated: string; commentscount: number } {
  const seconds = Number.parseFloat(String(blog.created_date));
  return {
    ...blog,
    blogcreated: Number.isFinite(seconds) ? DAY.format(seconds * 1000) : "",
    commentscount: blog.comments?.filter(({ pid = "0" }) => pid === "0").length ?? 0,
  };
}
