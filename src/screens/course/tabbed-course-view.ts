import "./tabs.css";
import { CONTROLLER } from "../../core/controller";
import { byId, show } from "../../core/dom";
import { whenOnline } from "../../core/online";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { setTabStyles, showTabs, type Tab, whenPanelSwiped } from "../../widgets/tab-strip";
import { onQuizClick } from "./activities";
import { additionalHeaderData, CourseView } from "./course-view";
import { onEbookClick } from "./ebook-tab";
import { drawModuleList } from "./module-list";
import type { SubskillPlace } from "./opening";
import { countLength, type TabName } from "./tabs";
import type { CourseModule } from "./workouts";

/** A sub-skill with a tab for each kind of its content. Its workouts are a list. */
export class TabbedCourseView extends CourseView {
  private opening: TabName = "videos";

  override renderContent(courseid: Id): void {
    this.opening = openingTab();
    state.RENDER_FORUM_HEADERFILE = "false";
    super.renderContent(courseid);
  }

  /** Tabs that stand already stay while the workouts load. */
  protected override clearContent(): void {
    if (!byId("chapter_content_wrapper")) super.clearContent();
  }

  protected override drawModules(modules: CourseModule[], place: SubskillPlace): void {
    const tabs = countLength(place);
    this.bindMenuClick(tabs, place);
    additionalHeaderData(modules.flatMap(({ workout }) => workout).length);
    this.showSelectedItem("videos", place);
    if (tabs[0]?.id === "videos") drawModuleList(modules, place);
    const first = (tabs.find(({ id }) => id === this.opening) ?? tabs[0])?.id;
    if (first && first !== "videos") this.activate(first, place, true);
  }

  private bindMenuClick(tabs: Tab<TabName>[], place: SubskillPlace): void {
    showTabs("#content_wrapper", { name: "Contents", tabs, onTap: (tab) => this.activate(tab, place) }, true);
  }

  /** A tab that refuses leaves the present one as it stands. `isPassing`: the student hasn't tapped it. */
  private activate(tab: TabName, place: SubskillPlace, isPassing = false): void {
    const select = () => this.showSelectedItem(tab, place);
    const actions: Record<TabName, () => void> = {
      videos: () => {
        setTabStyles(tab);
        CONTROLLER.loadView("Course", place.courseid);
      },
      ebooks: () => onEbookClick(place, select, isPassing ? "list" : undefined),
      quiz_tab: () => onQuizClick(place, select),
      test_tab: () => onSupportDocsClick(select),
      task_tab: () => onTaskTabClick(select),
      assignment_tab: () => onAssignmentTabClick(select),
      forum: () => onForumClick(select),
    };
    actions[tab]();
  }

  /** Marks the tab and gives it an empty panel, without what the screen before has bound there. */
  private showSelectedItem(tab: TabName, place: SubskillPlace): void {
    CONTROLLER.setVariable("subskilltab", tab);
    setTabStyles(tab);
    // Some tabs do without it.
    show("#search_wrapper");
    CONTROLLER.activate("Course", this);
    const panel = document.createElement("div");
    byId("chapter_content_wrapper")?.remove();
    panel.id = "chapter_content_wrapper";
    panel.role = "tabpanel";
    panel.setAttribute("aria-labelledby", tab);
    byId("selection_wrapper")?.after(panel);
    if (switches.COURSEVIEW_SWIPE_DISABLE !== "false") return;
    whenPanelSwiped<TabName>(panel, (next) => this.activate(next, place, true));
  }
}

/** What a tab does whose panel is a screen of its own. `select` makes room for it. */
function opener(screen: "SupportDocsList" | "ListTask" | "Assignment" | "ForumTopics", needsNetwork: boolean) {
  return (select: () => void): void => {
    const open = () => {
      select();
      CONTROLLER.loadView(screen);
    };
    (needsNetwork ? whenOnline(open) : open)();
  };
}

const onSupportDocsClick = opener("SupportDocsList", false);
const onTaskTabClick = opener("ListTask", true);
const onAssignmentTabClick = opener("Assignment", true);
const onForumClick = opener("ForumTopics", true);

/** What was opened from a tab leads back to it. Asked while the screen that is being left is still the active one. */
function openingTab(): TabName {
  const isBack = CONTROLLER.activeView?.level === "item" || CONTROLLER.activeViewName === "BookItem";
  return (isBack && CONTROLLER.getVariable("subskilltab")) || "videos";
}
