/*
 * Draws the two tabs of blogs, the user's own and everybody's, with one page of the chosen list
 * below them. Opening a tab loads its view, which draws the tabs and an empty wrapper and then has
 * loadPage fill that wrapper. Turning a page skips the first part and replaces only the list. A
 * tapped blog is handed on together with its page and list, so that the comments view can lead
 * back to the same place.
 */
import "./templates/blog_list.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId, scrollToTop, whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { activeGroup } from "../../services/catalog/groups";
import { initPagination, PAGE_SIZE } from "../../widgets/page-bar";
import { bindPostLinks } from "../../widgets/posts/post-markup";
import { showTabs } from "../../widgets/tab-strip";
import type { BlogRecord } from "./blog-service";
import { BlogsView, getBlogsCreatedDate } from "./blogs-view";

export type BlogList = "myblogs" | "allblogs";

/** The user's own blogs. Both lists take the page to show, counted from 0. */
export class MyBlogsView extends BlogsView<number | undefined> {
  override renderContent(page = 0): void {
    ifOnline(() => {
      // Has to come first, because it creates the wrapper that the list is drawn into.
      showSelectedItem("my_blogs");
      renderMyBlogs(page);
    });
  }
}

/** What everybody has published. */
export class AllBlogsView extends BlogsView<number | undefined> {
  override renderContent(page = 0): void {
    ifOnline(() => {
      showSelectedItem("all_blogs");
      renderAllBlogs(page);
    });
  }
}

const TABS = [
  { id: "my_blogs", label: "My Blogs" },
  { id: "all_blogs", label: "All Blogs" },
];

/** Draws the tabs, with the mark on this one, over an empty place for its list. */
function showSelectedItem(chosen: string): void {
  // No page is passed, so a tapped tab starts at page 0.
  const open = (id: string): void => CONTROLLER.loadView(id === "my_blogs" ? "MyBlogs" : "AllBlogs");
  const onTap = (id: string): void => ifOnline(() => open(id));
  showTabs("#content_wrapper", { name: "Blogs", tabs: TABS, chosen, onTap }, true);
  // Added after the tabs are drawn, since drawing them fills the same parent.
  byId("content_wrapper")?.insertAdjacentHTML("beforeend", `<div id="blogs_listwrapper"></div>`);
}

function renderMyBlogs(page: number): void {
  loadPage("myblogs", listQuery({ all: "false" }), page);
}

function renderAllBlogs(page: number): void {
  loadPage("allblogs", listQuery({ status: "1", all: "true" }), page);
}

function onPageClick(page: number): void {
  // The page bar reports just a number, so the active view tells which list it belongs to.
  if (CONTROLLER.activeViewName === "MyBlogs") renderMyBlogs(page);
  else renderAllBlogs(page);
}

function loadPage(type: BlogList, query: string, page: number): void {
  withProgress("Loading...", () => {
    const result = CONTROLLER.getService("Blogs").getAllBlogs(query, page);
    // A string is the text of a failure. An undefined result and the "" that stands for no blogs
    // both become an empty list.
    if (typeof result === "string") alert(result);
    else drawList(result?.blogs || [], page, type);
  });
}

function drawList(blogs: BlogRecord[], page: number, type: BlogList): void {
  renderTemplate("blog_list", { blogs: blogs.map(getBlogsCreatedDate) }, "#blogs_listwrapper", true);
  scrollToTop("#content_wrapper");
  // The taps, links and page bar are bound on each drawing, as the rows are new each time.
  whenTapped(".blog", ({ dataset }) => getCommentsofblog(blogs, dataset.nid, page, type));
  bindPostLinks(".blog");
  // The total is carried by the first blog of the page; an empty page therefore counts as 0.
  initPagination("#blogselector", Number(blogs[0]?.total_items) || 0, page, onPageClick);
}

/** Opens one of the listed blogs. Back from it leads to this page of this list. */
function getCommentsofblog(blogs: BlogRecord[], nid: string | undefined, page: number, type: BlogList): void {
  // Should an id occur twice, the last one wins. Without a match the view is still loaded, but
  // with no blog, and then draws nothing. The copy keeps page and type out of the listed record.
  const blog = blogs.findLast((listed) => listed.nid === nid);
  ifOnline(() => CONTROLLER.loadView("BlogComments", { blogswithcomments: blog && { ...blog, page, type } }));
}

/** The status "1" leaves drafts out. */
function listQuery({ status, all }: { status?: "1"; all: "true" | "false" }): string {
  const group = switches.MULTIPLE_GROUP_SUPPORT === "true" ? getUserActiveGroups().join(",") : undefined;
  // JSON.stringify leaves out undefined fields, so the user's own blogs are asked for without a
  // status, and the group is missing when several groups aren't supported.
  return JSON.stringify({ uid: state.OBJECT_USER_ID, status, limits: String(PAGE_SIZE), group, all });
}

/** Ids of the user's active groups; in an edition with main groups, of those in the active group's programme. */
function getUserActiveGroups(): string[] {
  const activeTitle = storedRecord("group", activeGroup())?.title ?? "";
  // The first programme word found in the active group's title decides. With the words "Alpha" and
  // "Beta" and the title "Beta 2", only groups with "Beta" in their title stay.
  const programme = switches.MAIN_GROUPS && edition.PROGRAMME_WORDS?.find((word) => activeTitle.includes(word));
  return state.OBJECT_USER_GROUPS.filter((id) => {
    const group = storedRecord("group", id);
    // A group that isn't stored is left out. Without a programme the test is for "", which every
    // title includes, so all groups with status 1 stay.
    return group && Number(group.status) === 1 && group.title.includes(programme ?? "");
  });
}
