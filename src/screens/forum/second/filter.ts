/*
 * Holds the choice of group, skill and sub-skills for a topic list, and draws the popup in which
 * it changes. The choice starts from a filter that is handed back, or else from the first group
 * and its first skill. A change in the popup alters these fields and redraws the lists from them,
 * but the topic list hears of it only through Apply or Clear.
 */
import "./templates/filter_question_onsubject.hbs";
import "./templates/filter_subjectinfo.hbs";
import "./templates/filter_chapterinfo.hbs";
import { CONTROLLER } from "../../../core/controller";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { all, byId, whenTapped } from "../../../core/dom";
import { readJson } from "../../../core/json";
import { withoutRepeats } from "../../../core/lists";
import { guarded } from "../../../core/log";
import { ifOnline } from "../../../core/online";
import type { GroupRecord, SkillRecord, SubskillRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { renderMarkup, renderTemplate } from "../../../core/templates";
import { switches } from "../../../edition/switches";
import { OBJECT_CATEGORY, OBJECT_COURSE } from "../../../edition/words";
import { getSubscribedGroupsWithCategories } from "../../../shell/subscriptions";
import { askPortal } from "../askan-expert-view";
import type { Subjects } from "../records";
import { getUserProductCategories, removeCategory, subskillsOf } from "../skills";
import { scrollPastBanner } from "./banner";
import type { TopicList } from "./topic-list";

/** Narrows the list to one group, one of its skills and any of that skill's sub-skills. It keeps what was chosen. */
export class TopicFilter {
  private group: string;
  private skill: string | undefined;
  /**
   * The nids of the ticked sub-skills. They belong to the current group and skill, so another
   * radio choice empties them.
   */
  private checked: string[];

  /** `handedBack` is the filter with which the list has come back from a question. */
  constructor(
    private readonly list: TopicList,
    private readonly groups: GroupRecord[],
    handedBack: Subjects,
  ) {
    // Without a filter handed back, the empty arrays leave group and tid undefined, and the
    // fallbacks below take over.
    const [[tid], [group], checked] = handedBack || [[], [], []];
    this.group = group ?? groups[0]?.nid ?? "";
    this.checked = checked;
    const bySubscription = switches.SHOW_USERGROUP_CATEGORIES === "true" && !handedBack;
    const skills = bySubscription ? removeCategory(getSubscribedGroupsWithCategories(this.group).skill) : this.skills();
    // The list's filter names a skill by tid while the popup works with nid, so a tid that is
    // handed back is looked up here. One that isn't among the skills leaves none chosen.
    this.skill = (handedBack ? skills.find((skill) => skill.tid === tid) : skills[0])?.nid;
  }

  /** Opens the popup. */
  filterQuestionsOnSubjects(): void {
    const groups = this.groups.map(({ nid, title }) => ({
      nid,
      class_name: title.split(" ")[1] ?? title,
      isChosen: nid === this.group,
    }));
    const content = renderMarkup("filter_question_onsubject", { groups });
    const dialog = openDialog({ id: "filter_content_wrapper", className: "full", content, closable: true });
    this.renderFilterData();
    dialog.addEventListener("change", ({ target }) => {
      if (target instanceof HTMLInputElement) this.onChoice(target);
    });
    this.bindSearch();
    const apply = (chapters: string[]): void => {
      scrollPastBanner();
      // The popup closes inside the callback, so it stays open with its choices when ifOnline
      // doesn't run it.
      ifOnline(() => {
        this.filterApplyClick(chapters);
        removeDialog(dialog);
      });
    };
    whenTapped("#filter_cancel", () => removeDialog(dialog));
    whenTapped("#fltr_aply", () => apply(checkedChapters()));
    whenTapped("#clear_btn_id", () => apply([]));
  }

  /** Enter searches, and an emptied box brings all sub-skills back. Both put the keyboard away. */
  private bindSearch(): void {
    const box = byId<HTMLInputElement>("flt_search_text");
    if (!box) return;
    const search = (): void => {
      box.blur();
      this.drawChapters(box.value.trim());
    };
    // Typing alone starts no search: the right side runs only when the box has become empty.
    box.addEventListener("input", () => box.value || search());
    box.addEventListener("keyup", ({ key }) => key === "Enter" && search());
  }

  private skills(): SkillRecord[] {
    return removeCategory(getUserProductCategories(this.group));
  }

  private onChoice({ type, name, value, id }: HTMLInputElement): void {
    if (type === "checkbox") this.checked = checkedChapters();
    if (type !== "radio") return;
    // The skill stays chosen in another group, if it was one that could be seen.
    this.skill = name === "name_subflt" ? value : this.chosenSkill()?.nid;
    // Comes after chosenSkill(), which has to look through the skills of the group that was chosen
    // until now.
    if (name === "name_clsflt") this.group = value;
    this.checked = [];
    this.renderFilterData();
    // The redraw replaces the skill's radio buttons, so the focus is put back on the one with the
    // same id.
    byId(id)?.focus();
  }

  private chosenSkill(): SkillRecord | undefined {
    return this.skills().find(({ nid }) => nid === this.skill);
  }

  private renderFilterData(): void {
    const subject = this.skills().map((skill) => ({ ...skill, isChosen: skill.nid === this.skill }));
    renderTemplate("filter_subjectinfo", { subject }, "#sub_infolist_wrapper", true);
    this.drawChapters();
  }

  private drawChapters(searchtext = ""): void {
    // With no skill chosen, the sub-skills of the group's first skill are listed, though its
    // button isn't marked.
    const skill = this.skill ?? this.skills()[0]?.nid ?? "";
    const found = searchtext ? searchChapters(searchtext, this.group, skill) : subskillsOf(skill, this.group);
    const chapter = withoutRepeats(found).map((one) => ({ ...one, isChosen: this.checked.includes(one.nid) }));
    renderTemplate("filter_chapterinfo", { chapter }, "#chapter_infolist_wrp", true);
  }

  private filterApplyClick(chapters: string[]): void {
    const skill = this.chosenSkill();
    this.checked = chapters;
    CONTROLLER.setVariable("filterchapters", chapters);
    // The skill goes back to its tid here. Skill "71" with tid "171", group "11" and sub-skill
    // "23" give [["171"], ["11"], ["23"]]; a skill that the group doesn't have gives an empty
    // first array.
    askPortal(() => this.list.renderFilteronSubjects([skill ? [skill.tid] : [], [this.group], chapters]));
  }
}

function checkedChapters(): string[] {
  return all<HTMLInputElement>("#chapter_infolist_wrp :checked").map(({ value }) => value);
}

function searchChapters(text: string, group: string, skill: string): SubskillRecord[] {
  const path = JSON.stringify([{ object_type: OBJECT_COURSE }]);
  const uid = state.OBJECT_USER_ID;
  const reply = Platform.searchObject(text, OBJECT_COURSE, "100", "0", uid, group, OBJECT_CATEGORY, skill, path, "");
  // A reply that can't be read, or one without "search", counts as nothing found.
  return guarded("searchChapters", () => readJson<{ search: SubskillRecord[] }>(reply).search) ?? [];
}
