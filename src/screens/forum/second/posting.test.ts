/*
 * Fills in the question and reply forms as a user would, then checks the messages, the requests
 * that reach the sample portal and the screen that follows. A common setup signs in and resets the
 * shared variables; a test then changes switches, edition values or variables before it opens the
 * form, because the form reads them while it is drawn. Portal answers are replaced where a failure
 * is wanted. Some tests call the service or the skill lookup directly, without a form.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../../test/app";
import { message, press, tap, text } from "../../../../test/page";
import { answer, answerWith, phone, schoolPortal } from "../../../../test/phone";
import { attach, enter, sent, settled } from "../../../../test/posts";
import { handleBackClick } from "../../../core/back";
import { CONTROLLER } from "../../../core/controller";
import { all, byId } from "../../../core/dom";
import type { ProductRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { saveRecord } from "../../../core/store";
import { edition } from "../../../edition/edition";
import * as messages from "../../../edition/messages";
import { switches } from "../../../edition/switches";
import { getUserProductCategories } from "../skills";
import { AskanExpertService } from "./askan-expert-service";
import { showConfirmation } from "./popups";

const ASK = "/api/update/forumtopic";
const REPLY = "/api/update/forumcomment";

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  // Empty strings count as unset in the form's checks. The batch "14" isn't empty, so the form
  // doesn't replace it with the first active batch.
  CONTROLLER.setVariables({ activecourseid: "", activecatid: "", globalforum: "", activebatchid: "14" });
});

async function fillForm(): Promise<void> {
  await open("PostQuestion");
  await settled();
  // The subject comes before the chapter, because the sub-skills on offer depend on the chosen
  // skill.
  enter("#select_subject", "71");
  enter("#select_chapter", "23");
  enter("#select_qun_src", "NCERT");
  // Markup, a backslash and quotes are in the text so that each post also tries out the escaping.
  enter("#question_text", 'Is <b>a\\b</b> "right"?');
}

/**
 * An option with an empty value turns into an empty array and drops out, which leaves real
 * sub-skills only.
 */
const offeredSubskills = () => all<HTMLOptionElement>("#select_chapter option").flatMap(({ value }) => value || []);

async function post(button = ".done_img"): Promise<void> {
  tap(button);
  await settled();
}

test("the form asks for what is missing, first things first, and then posts", async () => {
  await open("PostQuestion");
  await settled();
  // Each row holds the message expected from the next attempt and the entry that cures it. The
  // text "&nbsp;<div><br></div>" looks filled but holds nothing to read, so the same message is
  // expected twice.
  const steps = [
    ["Please select any Skill", "#select_subject", "71"],
    ["Please select any Subskill", "#select_chapter", "23"],
    ["Please type your query.", "#question_text", "&nbsp;<div><br></div>"],
    ["Please type your query.", "#question_text", ' Is <b>a\\b</b> "right"? '],
    [messages.SELECT_SOURCE_ERROR_MESSAGE, "#select_qun_src", "other_books"],
    [messages.ENTER_OTHER_STANDARD_BOOKS_ERROR, "#stnd_books", "Atlas"],
  ];
  for (const [said, field, value] of steps) {
    await post();
    expect(message()).toBe(said);
    press("OK");
    enter(field, value);
  }
  await post();
  // Comparing entries rather than objects also checks the order of the fields, which toEqual
  // ignores in an object. The skill chosen as "71" is sent as "171", the text is trimmed, and its
  // quotes are sent as "&quot" without a semicolon.
  expect(sent(ASK).map(Object.entries)).toEqual([
    Object.entries({
      uid: "9001",
      op: "add",
      group: "11",
      catid: "171",
      cid: "23",
      source: "other_books",
      other_source: "Atlas",
      forumtopic: "Is <b>a\\b</b> &quotright&quot?",
    }),
  ]);
  expect(message()).toContain("CONGRATULATIONS!");
  // Back has to work on the confirmation just as "OK" does, and lead to the list.
  handleBackClick();
  await settled("ForumTopics");
  // In the list the tags are gone and the quotes are readable again.
  expect(text(".question_title_text")).toMatch(/^Is a\\b "right"\?;/);
});

// The rows follow the branches of groupOfQuestion. The first names the batch "14" in place of a
// group, the second joins the active groups, and the last two drop the skill, with the group kept
// only when active groups are asked for.
test.each([
  [{ TAKE_USER_GROUPS: "true", SHOW_ONLY_CONTENT_GROUPS: "false" }, "14", "171"],
  [{ UNIQUE_GROUPS: "true" }, "all", "171"],
  [{ USE_ONLY_COURSES: "true" }, "", ""],
  [{ USE_ONLY_COURSES: "true", GET_ACTIVE_GROUPS_OF_GROUP: "true" }, "11", ""],
])("with %j a question names the group '%s' and the skill '%s'", async (values, group, catid) => {
  Object.assign(switches, values, { SHOW_SELECT_SOURCE_POPUP: undefined });
  await fillForm();
  await post();
  const [body] = sent(ASK);
  // Sorted on both sides, since the order of the joined ids doesn't matter.
  expect(body.group.split(",").sort()).toEqual(group === "all" ? state.OBJECT_USER_GROUPS.toSorted() : [group]);
  expect([body.catid, body.source]).toEqual([catid, undefined]);
});

test("a lost network and the day's limit keep text and picture; a cancelled camera changes nothing", async () => {
  await fillForm();
  await attach(".forum_form", "#attach_image_wrapper");
  // A camera that does nothing when called stands for one that the user has cancelled: no picture
  // comes back.
  vi.spyOn(Platform, "takePhoto").mockImplementation(() => {});
  tap(".attach_picture");
  tap("#take_picture_wrapper");
  phone.online = false;
  await post();
  expect(message()).toBe(messages.INTERNET_ERROR);
  phone.online = true;
  // Two questions sent straight through the service use up the day's limit, so the form's own
  // question is refused.
  for (const forumtopic of ["one", "two"])
    new AskanExpertService().postQuestion(JSON.stringify({ cid: "23", forumtopic }));
  tap(".done_img");
  await vi.waitFor(() => expect(message()).toBe(messages.POST_QUESTION_OR_COMMENT_ERROR_MESSAGE));
  // Index 2 is the form's question after "one" and "two"; the attempt without a network sent
  // nothing. The \1 in the pattern demands that the picture has the same address in src and href.
  expect(sent(ASK)[2].forumtopic).toMatch(/\?<div><\/div><img src="(http:.+)" id="questiontext_image" href="\1">$/);
  // The refused question leaves its text and its one picture in the form.
  expect([text("#question_text"), all(".attachment img").length]).toEqual(['Is a\\b "right"?', 1]);
});

/**
 * Goes through the list and the thread, because the reply form takes its comment id and its way
 * back from what the thread has left in openQuestion.
 */
async function openReplyTo(selector: string): Promise<void> {
  await open("ForumTopics");
  await settled();
  tap("[id='200101']");
  await settled("Comments");
  tap(selector);
  await settled("PostReply");
}

test("a reply that is tried again is posted once, under its comment and with its picture", async () => {
  await openReplyTo("#comments_outer_wrapper_2001014 .comment_reply_text");
  await post(".reply_submit");
  expect(message()).toBe("Please type your reply.");
  enter("#reply_text", '1 < 2 & "a\\b";\nok');
  await attach(".forum_form", "#take_picture_wrapper");
  // The first attempt fails with 400 and the form stays open; the sample portal then takes over
  // again for the second.
  answer(REPLY, [], 400);
  tap(".reply_submit");
  await vi.waitFor(() => expect(message()).toBe(messages.POST_QUESTION_OR_COMMENT_ERROR_MESSAGE));
  answerWith(REPLY, schoolPortal());
  tap(".reply_submit");
  await settled("Comments");
  const reply = byId("reply_outer_wrapper_2001014")?.querySelector(".post_text");
  // Typed characters such as < and & must show as text, a line break becomes <br>, and the picture
  // follows the paragraph.
  expect(reply?.innerHTML).toMatch(/^<p>1 &lt; 2 &amp; "a\\b";<br>ok<\/p>.*<img /);
  expect(text("#count_comt")).toBe("5");
  // Two attempts, but a single upload: the retry uses the picture that was already sent.
  expect(phone.requests.filter(({ address }) => address.includes("forumupload"))).toHaveLength(1);
});

test("a post after the session's end leads to the sign-in", async () => {
  await openReplyTo("#comments_img_wrapper");
  enter("#comment_text", "Hello");
  answer(REPLY, [], 403);
  tap(".comment_submit");
  await settled("Signin");
  // There is no cid, as this comment answers the question itself and not another comment.
  expect(sent(REPLY)).toEqual([{ uid: "9001", op: "add", nid: "200101", comment: "<p>Hello</p>" }]);
});

// With samlLogin on, the 403 first leads to a redirect and one repeat of the request. The repeat
// fails as well, and only then does the sign-in follow.
test.each([
  ["", ["config"]],
  ["true", ["config", "redirect", "config"]],
])("with samlLogin '%s' a 403 is met by %j before the sign-in", async (samlLogin, paths) => {
  Platform.setPreference("samlLogin", samlLogin);
  answer("/api/get/userforum/config", [], 403);
  // Forgets the requests made while starting up, so that the list below holds just those of this
  // call.
  phone.requests.length = 0;
  new AskanExpertService().getUserForumConfig();
  // Takes the last word of the path before the question mark, such as "config".
  expect(phone.requests.map(({ address }) => /(\w+)\?/.exec(address)?.[1])).toEqual(paths);
  await settled("Signin");
});

// The skills are looked up for group "12" in each row. A product for "12" opens "72" there, one
// for "11" opens nothing, and the free trial opens "72" although it names "11". Skill "71" is in
// the product too, but doesn't appear under "12".
test.each<[string, string[], string[]]>([
  ["Gold", ["12"], ["72"]],
  ["Gold", ["11"], []],
  ["Free Trial", ["11"], ["72"]],
])("the product %s for the groups %j opens the skills %j of another", (title, groups, skills) => {
  const product: ProductRecord = { nid: "1", title, type: "", model: "", groups, skill: ["71", "72"] };
  saveRecord("userproducts", "9001", [product]);
  expect(getUserProductCategories("12").map(({ nid }) => nid)).toEqual(skills);
});

test("the demo product leaves mathematics out of its third main group", () => {
  const title = "Trevane Pimbrel Demo Product";
  saveRecord("userproducts", "9001", [{ nid: "1", title, type: "", model: "", groups: ["11"], skill: ["71"] }]);
  const [maths] = getUserProductCategories("11");
  // Saves the same record with a new title, so the title is the only thing about the skill that
  // changes.
  saveRecord("skill", "71", { ...maths, title: "Mathematics" });
  expect(getUserProductCategories("11")).toHaveLength(1);
  // Puts "11" in the third place, which is what makes the skill drop out; before this it was still
  // offered.
  edition.MAIN_PREMIUM_GROUPS = ["1", "2", "11", "4"];
  expect(getUserProductCategories("11")).toEqual([]);
});

test.each([
  [{}, {}, "Skill; Maths; Workshop", 4],
  [{ HIDE_GROUPS_ASK_CREATE: true }, { LEARN_MORE_CATID: "180001" }, "Skill; Maths", 0],
  [{ SHOW_UNSUBSCRIBED_CATEGORIES: "true" }, {}, "Skill; Maths; Workshop", 4],
  // The sample's batches have no skills of their own.
  [{ SHOW_USERGROUP_CATEGORIES: "true" }, {}, "Skill", 4],
])("with %j and %j the form offers '%s' under %i tabs", async (values, constants, skills, tabs) => {
  Object.assign(switches, values);
  Object.assign(edition, constants);
  CONTROLLER.setVariable("activegroupid", "11");
  await open("PostQuestion");
  await settled();
  // The option "Skill" is the prompt that heads the list, so a row that expects "Skill" alone
  // expects no skills.
  expect([text("#select_subject option"), all("#askanexpert_groups [id^=group_]").length]).toEqual([skills, tabs]);
});

// Of these sub-skills the first two are of the chosen skill, and the student has no subscription to "25".
test.each([
  [{}, "", ["21", "25"]],
  [{ SUBSCRIBED_COURSE: "true" }, "", ["21"]],
  [{}, "true", ["21", "25", "51"]],
  [{ SUBSCRIBED_COURSE: "true" }, "true", ["21", "51"]],
  [{ MAIN_GROUPS: ["11", "99"] }, "true", ["21", "25", "51"]],
  [{ MAIN_GROUPS: ["11", "12"] }, "true", ["21", "25"]],
] as const)("with %j and globalforum '%s' the form offers %j, and no batch", async (values, globalforum, offered) => {
  Object.assign(switches, values);
  // With globalforum on, sub-skills are offered whatever their skill, so "51" appears under "71".
  // When "11" and "12" are both main groups, the form returns to the chosen skill's own and "51"
  // is gone; "11" with "99" doesn't have that effect.
  CONTROLLER.setVariables({ activegroupid: "11", globalforum });
  await open("PostQuestion");
  await settled();
  enter("#select_subject", "71");
  // Looks for these three only, so other sub-skills on offer don't disturb the comparison.
  expect(["21", "25", "51"].filter((nid) => offeredSubskills().includes(nid))).toEqual(offered);
  expect(text("#askanexpert_groups [id^=group_]")).toBe("Maths; Science; Common Tests; Freemium");
});

test.each([
  ["false", 0],
  ["true", 4],
])("a sub-skill is chosen from the start in its own screen, where tabs '%s' are %i", async (enabled, tabs) => {
  Object.assign(switches, { ASKAN_EXPERT_TAB_ENABLE: enabled, SHOW_SELECT_SOURCE_POPUP: undefined });
  // The active skill and sub-skill fill both lists at opening, so the test enters nothing but the
  // text before it posts.
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "71", activecourseid: "23" });
  await open("PostQuestion");
  await settled();
  expect(all("#askanexpert_groups [id^=group_]")).toHaveLength(tabs);
  enter("#question_text", "Why?");
  await post();
  expect(sent(ASK)).toMatchObject([{ catid: "171", cid: "23" }]);
});

test("a group that is chosen in a sub-skill's form counts for the question, not for the sub-skill", async () => {
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "71", activecourseid: "23" });
  await open("PostQuestion");
  await settled();
  tap("#group_12");
  // Checked before Back, to show that the tab really changed the group which leaving then
  // restores.
  expect(CONTROLLER.getVariable("activegroupid")).toBe("12");
  handleBackClick();
  await settled("ForumTopics");
  expect(CONTROLLER.getVariable("activegroupid")).toBe("11");
});

test("another group's tab brings its skills, the only one chosen without the old sub-skill, and leaves the text", async () => {
  // In a sub-skill's screen the tabs appear only with this switch on.
  switches.ASKAN_EXPERT_TAB_ENABLE = "true";
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "71", activecourseid: "23" });
  await fillForm();
  tap("#group_12");
  // Science is the group's single skill and is chosen at once, so its sub-skills are listed
  // without a choice of skill.
  expect([text("#select_subject option"), offeredSubskills()]).toEqual(["Skill; Science", ["51", "52", "53"]]);
  await post();
  // The old sub-skill "23" isn't carried over to the new group, so the form asks for one again.
  expect(message()).toBe("Please select any Subskill");
  press("OK");
  enter("#select_chapter", "51");
  await post();
  // One request in all, as the attempt without a sub-skill was stopped in the form. The source and
  // the text from before the tab are still there.
  expect(sent(ASK)).toMatchObject([
    { catid: "172", cid: "51", source: "NCERT", forumtopic: expect.stringMatching(/^Is/) },
  ]);
});

test("the open forum's confirmation leads to the list too", async () => {
  // Called directly, since the question form itself shows the other template.
  showConfirmation("openforum_confirm");
  expect(message()).toContain("HAPPY LEARNING!");
  press("OK");
  await settled("ForumTopics");
});
