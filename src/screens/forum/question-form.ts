/*
 * Draws the form for a new question, keeps the choices of skill and sub-skill in step, and checks
 * everything before `post` gets it. The choices live in one `topic` object, which `bindTopic`
 * updates and the form reads. On Done the checks run in order and the first that fails is told;
 * after them the attachment supplies the picture's address, with which the question goes out.
 */
import "./templates/post_question.hbs";
import "./templates/select_chapter.hbs";
import "./templates/select_subject.hbs";
import { alert } from "../../core/dialogs";
import { byId, show, whenChosen, whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import type { SkillRecord, SubskillRecord } from "../../core/records";
import { renderTemplate } from "../../core/templates";
import {
  ENTER_OTHER_STANDARD_BOOKS_ERROR,
  INTERNET_ERROR,
  SELECT_CATEGORY_MESSAGE,
  SELECT_SOURCE_ERROR_MESSAGE,
} from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY_TITLE, OBJECT_COURSE_TITLE } from "../../edition/words";
import { Attachment } from "../../widgets/posts/attachment";
import { ATTACH_SHEET, activeSubskill, drawContent } from "./askan-expert-view";
import { type Question, removeSpace } from "./posting";

interface Topics {
  skills: SkillRecord[];
  /** The one that is chosen from the start. */
  chosen?: SkillRecord;
  subskillsOf(skill: SkillRecord): SubskillRecord[];
}

interface QuestionForm extends Topics {
  /** The form asks where the question comes from. */
  hasSource?: boolean;
  post(question: Question): void;
}

const WORDS = { OBJECT_CATEGORY_TITLE, OBJECT_COURSE_TITLE };

/**
 * Draws the form for a new question, and hands on what passes its checks. Gives what offers other topics without losing
 * what has been written.
 */
export function drawQuestionForm(form: QuestionForm): ((topics: Topics) => void) | undefined {
  drawContent("post_question", { ...form, ...WORDS });
  const page = byId("post_question_main_wrapper");
  const text = byId("question_text");
  const skillChoice = byId<HTMLSelectElement>("select_subject");
  const subskillChoice = byId<HTMLSelectElement>("select_chapter");
  if (!page || !text || !skillChoice || !subskillChoice) return;
  const { topic, offer } = bindTopic(skillChoice, subskillChoice);
  offer(form);
  const attachment = new Attachment(page, ATTACH_SHEET);
  takePlainText(text);
  bindSource();

  // Without an attachment, a field that holds only "<div><br></div>" becomes "", which the check
  // for an empty text catches. With one, the markup goes as it stands.
  const typed = (): string => (attachment.isEmpty ? removeSpace(text.innerHTML) : text.innerHTML);
  const asksSource = form.hasSource && switches.SHOW_SELECT_SOURCE_POPUP === "true";
  // Spreading `false` or `undefined` adds nothing, so a form that doesn't ask for the source posts
  // no `source` field.
  const postAttachedFile = (filepath: string): void =>
    form.post({ ...topic, ...(asksSource && chosenSource()), markup: typed(), filepath });
  const onDoneButtonClick = (): void => {
    // Undefined when the form doesn't ask, which passes both checks of the source; "" means that
    // it asks and nothing is chosen.
    const source = asksSource ? chosenSource() : undefined;
    if (!topic.catid) alert(SELECT_CATEGORY_MESSAGE);
    else if (!topic.cid) alert(`Please select any ${OBJECT_COURSE_TITLE}`);
    else if (attachment.isEmpty && !typed()) alert("Please type your query.");
    else if (source?.source === "") alert(SELECT_SOURCE_ERROR_MESSAGE);
    else if (source?.source === "other_books" && !source.other_source.trim()) alert(ENTER_OTHER_STANDARD_BOOKS_ERROR);
    else attachment.checkImagePath(postAttachedFile);
  };
  whenTapped(".done_img", whenOnline(onDoneButtonClick));
  return offer;
}

/** The skill and sub-skill that are chosen, in an object that follows the choices, and what offers others. */
function bindTopic(skillChoice: HTMLSelectElement, subskillChoice: HTMLSelectElement) {
  // Changed in place and never replaced, because the form holds this very object and reads it when
  // Done is tapped.
  const topic: Pick<Question, "catid" | "cid"> = { catid: "", cid: "" };
  // Set by `offer`, which must therefore run before a choice is handled.
  let topics: Topics;
  const renderCourses = (skill: SkillRecord | undefined, wanted = ""): void => {
    const chapter = skill ? topics.subskillsOf(skill) : [];
    const cid = chapter.find(({ nid }) => nid === wanted)?.nid ?? "";
    // The select works with a skill's `nid`, while the question carries its `tid`. A wanted
    // sub-skill that the skill doesn't have leaves `cid` at "".
    Object.assign(topic, { catid: skill?.tid ?? "", cid });
    renderTemplate("select_chapter", { chapter, ...WORDS }, "#select_chapter", true);
    skillChoice.value = skill?.nid ?? "";
    subskillChoice.value = cid;
    subskillChoice.disabled = !skill;
  };
  const offer = (offered: Topics): void => {
    topics = offered;
    renderTemplate("select_subject", { ...offered, ...WORDS }, "#select_subject", true);
    // New topics drop the earlier choice. The active sub-skill is filled in only together with a
    // `chosen` skill.
    renderCourses(offered.chosen, offered.chosen && activeSubskill());
  };
  const find = (catid: string) => topics.skills.find(({ nid }) => nid === catid);
  // Without the network a choice is taken back: the skill falls to none, and its sub-skills with
  // it, while a sub-skill returns to the one kept in `topic`.
  whenChosen(skillChoice, (catid) => renderCourses(isOnline() ? find(catid) : undefined));
  whenChosen(subskillChoice, (cid) => {
    if (isOnline()) topic.cid = cid;
    else subskillChoice.value = topic.cid;
  });
  return { topic, offer };
}

function bindSource(): void {
  whenChosen(byId<HTMLSelectElement>("select_qun_src"), (source) => {
    // Emptied at each change, so that a title typed for other books can't go along with another
    // source.
    const comment = byId<HTMLInputElement>("stnd_books");
    if (comment) comment.value = "";
    show("#other_source", source === "other_books");
    // Called for its message alone; the chosen source stays.
    isOnline();
  });
}

function chosenSource(): { source: string; other_source: string } {
  return {
    source: byId<HTMLSelectElement>("select_qun_src")?.value ?? "",
    other_source: byId<HTMLInputElement>("stnd_books")?.value ?? "",
  };
}

/** Tells the user when he isn't. */
function isOnline(): boolean {
  const online = Platform.getNetworkState();
  if (!online) alert(INTERNET_ERROR);
  return online;
}

/** What is pasted or dropped into the field would bring another page's markup with it. */
function takePlainText(field: HTMLElement): void {
  field.addEventListener("paste", (event) => {
    event.preventDefault();
    document.execCommand("insertText", false, event.clipboardData?.getData("text/plain"));
  });
  // A drop isn't turned into plain text as a paste is, but refused.
  field.addEventListener("drop", (event) => event.preventDefault());
}
