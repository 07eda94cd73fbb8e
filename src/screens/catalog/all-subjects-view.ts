/*
 * Shows the skills of the current group as tiles and opens the one that is tapped. Drawing starts
 * by settling the group and resetting the variables of deeper screens; a skill asked for
 * beforehand, or a single skill, then takes the place of the grid. With several groups a tab strip
 * stands above the tiles, and a tab redraws only the tiles. The list is sorted and filtered once,
 * and the tiles are tied to their skills by position.
 */
import "./templates/categories.hbs";
import "./catalog.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, hide, show, whenTapped } from "../../core/dom";
import { sortByRank } from "../../core/lists";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { CATEGORY_PAGE_TITLE, USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORIES, OBJECT_CATEGORY, OBJECT_COURSE } from "../../edition/words";
import { showDownloadProgressForCategory } from "../../services/files/counters";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { downloadAllResourcesDialog } from "../../shell/download-dialogs";
import { openHomeOrClose } from "../../shell/plain-view";
import { platformView } from "../../shell/platform-view";
import { checkUserSubscription } from "../../shell/subscriptions";
import { getSyncStatus } from "../../shell/sync";
import { setTabStyles, showGroupTabs } from "../../widgets/tab-strip";
import { hasHomePage, isOnlySkill } from "./header";
import { type SkillTile, settledGroup, skillsToShow } from "./skill-list";

declare module "../../core/blackboard" {
  interface Blackboard {
    /** A skill that the list of skills opens at once. */
    loadcategoryview: string;
  }
}

/** The skills of a group, as tiles. */
export class AllSubjectsView extends platformView {
  override getTitle(): string {
    return CATEGORY_PAGE_TITLE;
  }

  override renderContent(): void {
    const groupid = settledGroup();
    const wanted = CONTROLLER.getVariable("loadcategoryview");
    // The wanted skill is read before this call clears it. Clearing it keeps a later return to the
    // list from opening the same skill again.
    CONTROLLER.setVariables({ previousView: "AllSubjects", loadcategoryview: "", activecatid: "", activecourseid: "" });
    if (wanted) {
      CONTROLLER.loadView("Category", wanted);
      return;
    }
    const { skill, groups = [] } = skillsToShow(groupid);
    state.CATEGORY_COUNT = skill.length;
    if (isOnlySkill()) {
      CONTROLLER.loadView("Category", skill[0].nid);
    } else if (switches.GROUP_SELECTION_TAB === "true" && groups.length > 1) {
      showGroupTabs("#content_wrapper", groups, groupid, onSelectedItemClick);
      // The tiles get a wrapper of their own, so that choosing another group can redraw them and
      // leave the tabs standing.
      byId("content_wrapper")?.insertAdjacentHTML("beforeend", `<div id="categories_content_wrapper"></div>`);
      drawTiles(skill, "#categories_content_wrapper");
    } else {
      drawTiles(skill, "#content_wrapper");
    }
  }

  /** Without a home page this is the app's first screen, but for one edition that leads back all the same. */
  override setCustomStyles(): void {
    const leadsBack = hasHomePage() || edition.PROJECT_TITLE === "Huxom";
    show("#back", leadsBack);
    show("#notifications", !leadsBack);
    show("#right-menu-dashboard", switches.DASHBOARD_ENABLE === "true");
    // This has to follow the show calls above, since it hides the notifications even where they
    // were just shown.
    if (isOnlySkill()) hide("#notifications, #right-menu-icon, #search_wrapper");
    getSyncStatus();
  }

  override onBack(): void {
    openHomeOrClose();
  }
}

function onSelectedItemClick(groupid: string): void {
  // The group is stored as well as drawn, so that coming back from a skill finds the same tab
  // chosen.
  CONTROLLER.setVariable("activegroupid", groupid);
  setTabStyles(`group_${groupid}`);
  drawTiles(skillsToShow(groupid).skill, "#categories_content_wrapper");
}

/** One edition keeps this skill out of sight. */
const HIDDEN_SKILL = "356000";

function drawTiles(skills: SkillTile[], wrapper: string): void {
  // Downloads are on unless the switch is exactly "false", so an unset switch allows them.
  const offersDownloads = showsDownloadStates() && switches.ALLOW_CATEGORY_DOWNLOAD !== "false";
  const category = sortByRank([...skills])
    .filter(({ nid }) => nid !== HIDDEN_SKILL || edition.PROJECT_TITLE !== "Gantrel")
    .map((skill) => ({ ...skill, hasDownload: offersDownloads && skill.courseslength > 0 && !skill.isLocked }));
  // The subscriptions are asked for only when the list is empty and the switch is on. A reply with
  // an entry in it gives the ordinary text for an empty list.
  const isUnsubscribed =
    skills.length === 0 && switches.SUBSCRIBED_COURSE === "true" && ["", "[]", "{}"].includes(checkUserSubscription());
  const emptyText = isUnsubscribed ? USER_SUBSCRIPTION_ERROR : `There are no ${OBJECT_CATEGORIES} here yet.`;
  const isWide = switches.MAINTAIN_CATEGORY_IMG_PRESET === "true" && switches.NEW_ALLSUBJECTS_PAGE === "true";
  renderTemplate("categories", { category, emptyText, isWide }, wrapper, true);
  if (isUnsubscribed) {
    hide("#search_wrapper, #right-menu-icon");
    document.querySelector(".title_text")?.replaceChildren(edition.COURSE_PAGE_TITLE ?? CATEGORY_PAGE_TITLE);
  }

  // The tile at each index belongs to category at that index, not to skills: with the ranks 2 and
  // 1 the first tile is the second skill passed in. The template must therefore draw one tile per
  // entry, in order.
  for (const [index, tile] of all(".skill_tile").entries()) {
    const skill = category[index];
    whenTapped(".category", () => openSkill(skill), tile);
    whenTapped(".dl_category", () => downloadAllResourcesDialog("Choose action", OBJECT_CATEGORY, skill.nid), tile);
  }
  if (offersDownloads) showDownloadProgressForCategory();
}

function openSkill({ nid, courseslength, batchid }: SkillTile): void {
  if (courseslength === 0) {
    alert(`There are no ${OBJECT_COURSE}s under this ${OBJECT_CATEGORY}`);
    return;
  }
  // A skill without a batch leaves the stored batch as it was.
  if (batchid) CONTROLLER.setVariable("activebatchid", batchid);
  CONTROLLER.loadView("Category", nid);
}
