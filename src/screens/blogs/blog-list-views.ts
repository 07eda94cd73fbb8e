import "./templates/blog_list.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { drawPageBar, PAGE_SIZE } from "../../widgets/page-bar";
import { bindPostLinks } from "../../widgets/posts/post-markup";
import { showTabs } from "../../widgets/tab-strip";
import { BlogsView, withDateAndCount } from "./blogs-view";

export type BlogList = "myblogs" | "allblogs";

/** The user's own blogs. Both lists take the page to show, counted from 0. */
export class MyBlogsView extends BlogsView<number | undefined> {
  override renderContent(page = 0): void {
    whenOnline(() => openList("myblogs", page))();
  }
}

/** What everybody has published. */
export class AllBlogsView extends BlogsView<number | undefined> {
  override renderContent(page = 0): void {
    whenOnline(() => openList("allblogs", page))();
  }
}

function openList(type: BlogList, page: number): void {
  const tabs = [
    { id: "my_blogs", label: "My Blogs" },
    { id: "all_blogs", label: "All Blogs" },
  ];
  const chosen = type === "myblogs" ? "my_blogs" : "all_blogs";
  const onTap = (id: string): void => CONTROLLER.loadView(id === "my_blogs" ? "MyBlogs" : "AllBlogs");
  showTabs("#content_wrapper", { name: "Blogs", tabs, chosen, onTap: (id) => whenOnline(() => onTap(id))() }, true);
  byId("content_wrapper")?.insertAdjacentHTML("beforeend", `<div id="blogs_listwrapper"></div>`);
  loadPage(type, page);
}

function loadPage(type: BlogList, page: number): void {
  withProgress("Loading...", () => {
    const result = CONTROLLER.getService("Blogs").getAllBlogs(listQuery(type), page);
    if (result === 403) return void CONTROLLER.getService("User").loginOnline();
    if (typeof result === "string") return alert(result);
    const blogs = result?.blogs || [];
    renderTemplate("blog_list", { blogs: blogs.map(withDateAndCount) }, "#blogs_listwrapper", true);
    byId("content_wrapper")?.scrollTo?.(0, 0);
    const cards = all(".blog");
    whenTapped(".blog", (card) => {
      const blogswithcomments = { ...blogs[cards.indexOf(card)], page, type };
      whenOnline(() => CONTROLLER.loadView("BlogComments", { blogswithcomments }))();
    });
    bindPostLinks(".blog");
    drawPageBar("#blogselector", Number(blogs[0]?.total_items) || 0, page, (next) => loadPage(type, next));
  });
}

function listQuery(type: BlogList): string {
  return JSON.stringify({
    uid: state.OBJECT_USER_ID,
    status: type === "allblogs" ? "1" : undefined,
    limits: String(PAGE_SIZE),
    group: switches.MULTIPLE_GROUP_SUPPORT === "true" ? getUserActiveGroups().join(",") : undefined,
    all: String(type === "allblogs"),
  });
}

/** Ids of the user's active groups; in an edition with main groups, of those in the active group's programme. */
function getUserActiveGroups(): string[] {
  const activeTitle = storedRecord("group", CONTROLLER.getVariable("activegroupid") ?? "")?.title ?? "";
  const programme = switches.MAIN_GROUPS && edition.PROGRAMME_WORDS?.find((word) => activeTitle.includes(word));
  return state.OBJECT_USER_GROUPS.filter((id) => {
    const group = storedRecord("group", id);
    return group && Number(group.status) === 1 && group.title.includes(programme ?? "");
  });
}
