/*
 * Drives the forum's question list, its threads and the experts' answers through taps, scrolls and
 * Back, against a simulated phone that records requests and can go offline. A test opens the list,
 * waits with settled() until the page rests, and then reads the cards, the message or the latest
 * query. Replies prepared with answer() must be in place before the screen opens, because the list
 * asks for its first page on opening. The controller is shared by the tests, so its variables are
 * set again before each one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../../test/app";
import { message, tap, text } from "../../../../test/page";
import { answer, phone } from "../../../../test/phone";
import { enter, HOSTILE, harm, sent, settled } from "../../../../test/posts";
import { handleBackClick } from "../../../core/back";
import { CONTROLLER } from "../../../core/controller";
import { all, byId } from "../../../core/dom";
import { state } from "../../../core/state";
import { saveRecord } from "../../../core/store";
import { edition } from "../../../edition/edition";
import { ERROR_MESSAGE, INTERNET_ERROR, POST_ACCESS_ERROR } from "../../../edition/messages";
import { switches } from "../../../edition/switches";
import type { ForumQuestionRecord } from "../records";
import type { ForumTopicsView } from "./forum-topics-view";

const TOPICS = "/api/getforumtopics";
const cards = () => all(".question_detail_wrapper").map(({ id }) => id);
/**
 * The latest query only, so the page must have settled first, or this still gives the one before.
 */
const asked = () => sent(TOPICS).at(-1);

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  // leaveForum goes to the previous view when neither a class nor a sub-skill is active, so a test
  // whose list fails ends on HomePage.
  CONTROLLER.setVariables({ activecourseid: "", chosenClass: "", notificationType: "", previousView: "HomePage" });
});

async function openList(): Promise<void> {
  await open("ForumTopics");
  await settled();
}

async function choose(...selectors: string[]): Promise<void> {
  // The taps follow each other without a wait, so each control must be there as soon as the tap
  // before it returns.
  for (const selector of selectors) tap(selector);
  await settled();
}

function scrollToBottom(): void {
  const area = byId("content_wrapper");
  // The height is read live, 100 for each card, so it grows when a page is added.
  Object.defineProperty(area, "scrollHeight", { configurable: true, get: () => 100 * cards().length });
  // The positions are worked out before the loop starts: with 10 cards they are 1, 1000 and 1000.
  // The first leaves the bottom, so that the list takes the next arrival as a new one. The second
  // loads a page. The third repeats the position and must not load another.
  for (const scrollTop of [1, 100 * cards().length, 100 * cards().length]) {
    Object.assign(area ?? {}, { scrollTop });
    area?.dispatchEvent(new Event("scroll"));
  }
}

test("scrolling adds each page once, and no card twice when somebody has asked meanwhile", async () => {
  await openList();
  const forum = CONTROLLER.getService("AskanExpert");
  // Posting through the service leaves the drawn list as it is, while the portal's order moves on
  // by one. Page 1 then repeats a card of page 0, which the list has to skip.
  forum.postQuestion(JSON.stringify({ cid: "51", forumtopic: "New" }));
  scrollToBottom();
  expect(new Set(cards()).size).toBe(16);
  expect(cards()).toHaveLength(16);
  scrollToBottom();
  // Requests to other addresses give an empty array, which flatMap drops, so only the page numbers
  // of the list remain, in the order asked.
  const pages = phone.requests.flatMap(
    ({ address }) => /topics\?page=(\d)&auth=true&uid=9001$/.exec(address)?.[1] ?? [],
  );
  expect(pages).toEqual(["0", "1", "2"]);
  phone.online = false;
  scrollToBottom();
  expect(message()).toBe(INTERNET_ERROR);
});

test("tabs, orders and the filter each ask for their list", async () => {
  await openList();
  const group = state.OBJECT_USER_GROUPS.join(",");
  await choose("#sort_img", "#old_to_new");
  expect(cards()[0]).toBe("200109");
  await choose("#select-expertansquestions");
  await choose("#filter_image", "#cls_12", "#sub_72", "#ind_coll_51", "#ind_coll_53", "#fltr_aply");
  // Comparing the text also fixes the order of the keys. The skill goes out as its term id 172,
  // and the sub-skills come from the controller's filterchapters, not from the list.
  expect(JSON.stringify(asked())).toBe(
    '{"uid":"9001","group":"12","courseid":"51,53","filter":"all","expert":"true","category":"172","sort":"3","limit":"10"}',
  );
  expect(cards()).toEqual(["200207", "200202", "200201"]);
  // A tab drops the filter's group and skill, and keeps its sub-skills.
  await choose("#select-myquestions");
  // The groups are the user's own again and the category is gone, since the tab resets the
  // subjects. The order 3 stays, because the list object is still the same.
  expect(asked()).toEqual({ uid: "9001", group, courseid: "51,53", filter: "user", sort: "3", limit: "10" });
  expect(text("#no-qusresults-text")).toBe("No Questions.");
  await choose("#filter_image", "#clear_btn_id");
  // Clearing drops the sub-skills but still names a group and a skill, so the query is narrower
  // than a plain tab's.
  expect(asked()).toEqual({ uid: "9001", group: "12", filter: "user", category: "172", sort: "3", limit: "10" });
  (CONTROLLER.activeView as ForumTopicsView).onPageClick(3);
  await settled();
  // Page links count from 1 and the portal from 0, so a click on 3 asks for page 2.
  expect(phone.requests.at(-1)?.address).toContain("page=2");
});

test.each([
  [{ HIDE_FILTER: true }, { chosenClass: "12,13" }, { group: "12,13" }],
  [{ ACTIVE_USER_GROUP_INFO: "true" }, { activecourseid: "23", activebatchid: "14" }, { group: "14", courseid: "23" }],
])("with %j and %j the list asks for %j, and has no filter", async (values, variables, query) => {
  Object.assign(switches, values);
  CONTROLLER.setVariables(variables);
  await openList();
  expect(asked()).toMatchObject(query);
  // Hidden controls don't match, so the result shows both that sorting remains and that the filter
  // is gone.
  expect(all("#sort_img:not(.hidden), #filter_image:not(.hidden)").map(({ id }) => id)).toEqual(["sort_img"]);
});

test("the filter searches its skill's sub-skills; Back closes it, and then leaves", async () => {
  await openList();
  tap("#filter_image");
  // The blanks and the small letters check that the search trims its word and ignores case.
  enter("#flt_search_text", " symm ");
  byId("flt_search_text")?.dispatchEvent(new KeyboardEvent("keyup", { key: "Enter" }));
  expect(text("#chapter_infolist_wrp label")).toBe("Symmetry");
  enter("#flt_search_text", "");
  byId("flt_search_text")?.dispatchEvent(new Event("input"));
  expect(all("#chapter_infolist_wrp label")).toHaveLength(14);
  // The first Back only takes the dialog away, and the view's name stays. It takes a second one to
  // leave the forum.
  handleBackClick();
  expect([message(), CONTROLLER.activeViewName]).toEqual(["", "ForumTopics"]);
  handleBackClick();
  await settled("HomePage");
});

test("Back from a thread shows the same tab and filter, in the portal's order", async () => {
  await openList();
  await choose("#select-myquestions");
  await choose("#sort_img", "#popularity");
  // Only a sub-skill is tapped. Class 11 and skill 71 are the dialog's own preselection, and they
  // show up in the query as group 11 and category 171.
  await choose("#filter_image", "#ind_coll_32", "#fltr_aply");
  tap(".question_detail_wrapper");
  await settled("Comments");
  handleBackClick();
  await settled("ForumTopics");
  // Tab, group and skill travel with the thread's parameters and come back with them. The order
  // lives in the list object, which is made anew, so the query has no sort.
  expect(asked()).toEqual({ uid: "9001", group: "11", courseid: "32", filter: "user", category: "171", limit: "10" });
  expect([cards(), text(".selection_items_active")]).toEqual([["200107"], "MY QUESTIONS"]);
  tap("#filter_image");
  expect(all("dialog :checked").map(({ id }) => id)).toEqual(["cls_11", "sub_71", "ind_coll_32"]);
});

/**
 * A pid of 0 marks a comment on the question itself; any other names the comment that it replies
 * to. The uid is 9000 plus cid, so comment 1 belongs to the signed-in user 9001.
 */
const comment = (cid: number, pid: number, body: string, answeredbyexpert?: string) => ({
  cid: String(cid),
  pid: String(pid),
  uid: String(9000 + cid),
  username: "kim",
  date: 1488704820,
  body,
  answeredbyexpert,
});

async function openQuestion(question: Partial<ForumQuestionRecord>): Promise<void> {
  // The given fields come last and replace the defaults.
  answer(TOPICS, [{ nid: 7, uid: 9001, created_date: 0, subject: "172", course: "51", body: "Why?", ...question }]);
  await openList();
}

test("a card shows words for pictures and links, under the question's own skill", async () => {
  // Skill 71 is active while the question carries subject 172, so the card must take its heading
  // from the question.
  CONTROLLER.setVariable("activecatid", "71");
  await openQuestion({ body: '<img src="/a.png" id="x">' });
  expect(text(".question_context, .question_title_text, .forum_avatar")).toBe("→ SCIENCE → THE WATER CYCLE; /a.png; Y");
  edition.APP_USER_GROUPS = [{ nid: "12", title: "Class 6 Science" }];
  await openQuestion({ body: 'See "<a href="x">this</a>"', groups: "12" });
  expect(text(".question_context, .question_title_text")).toBe("Class 6 → SCIENCE → THE WATER CYCLE; See 'this'");
});

test("a thread shows two levels and counts all; only an expert's link leads out", async () => {
  // Reply 3 stands before its parent 1, so the thread can't rely on the order of the list. Comment
  // 5 answers a reply: it counts towards the 5 in all, but is neither drawn nor among the 2
  // replies of comment 1.
  const comments = [
    comment(3, 1, "reply", "true"),
    comment(1, 0, "see http://kim.test/a", "false"),
    comment(2, 0, '<a href="www.book.test">page 4</a>', "true"),
    comment(4, 1, "second reply"),
    comment(5, 3, "third level"),
  ];
  await openQuestion({ comments });
  tap(".question_detail_wrapper");
  await settled("Comments");
  const thread = () => text("#count_comt, .replies_count, .expert_label, .comment .post_text");
  const first = thread();
  expect(first).toBe(
    "5; see http://kim.test/a; (Faculty); 2 Replies; reply; By expert,; second reply; Click here to view answer; (Faculty); 0 Replies",
  );
  // A link in an ordinary comment opens nothing outside; the tap unfolds the replies instead.
  tap("#comments_detail_outer_wrapper_1 a");
  expect([byId("reply_outer_wrapper_1")?.hidden, phone.shown.opened]).toEqual([false, []]);
  tap(".expert_comment_link");
  expect(phone.shown.opened).toEqual(["http://www.book.test"]);

  tap(".expert_answered_div");
  await settled("ExpertAnswer");
  expect(text(".post_text")).toBe("Click here to view answer");
  handleBackClick();
  await settled("Comments");
  expect(thread()).toBe(first);
  handleBackClick();
  await settled("ForumTopics");
  // From the card the view gets all the question's comments, so the expert's reply is listed too,
  // which the way through the thread left out.
  tap(".answered_main_div");
  await settled("ExpertAnswer");
  expect(text(".post_text")).toBe("reply; Click here to view answer");
});

test.each([
  [undefined, true],
  ["false", false],
])("an expert's mark %s on the third level leaves the way to the answers hidden: %s", async (mark, isHidden) => {
  // Comment 3 answers 2, which answers 1, so the mark sits on a level that the thread doesn't
  // draw.
  await openQuestion({ comments: [comment(1, 0, "one"), comment(2, 1, "two"), comment(3, 2, "three", mark)] });
  tap(".question_detail_wrapper");
  await settled("Comments");
  expect(byId("expert_answered_div_7")?.classList.contains("hidden")).toBe(isHidden);
});

test("nothing that was posted runs, restyles the page or calls another server", async () => {
  await openQuestion({
    body: HOSTILE.split("<a")[0],
    comments: [comment(1, 0, HOSTILE, "true"), comment(2, 1, HOSTILE)],
  });
  expect(harm()).toEqual([]);
  tap(".question_detail_wrapper");
  await settled("Comments");
  expect(harm()).toEqual([]);
  tap(".expert_answered_div");
  await settled("ExpertAnswer");
  expect(harm()).toEqual([]);
});

test("a link opens its question, from where Back leads home, without a network too", async () => {
  await open("ForumTopics", "200203");
  await settled("Comments");
  expect(text(".comment_question_title")).toBe("Is fog a cloud?");
  tap("#comments_img_wrapper");
  await settled("PostReply");
  // The network goes before the first Back, so both steps have to manage without it.
  phone.online = false;
  handleBackClick();
  await settled("Comments");
  handleBackClick();
  await settled("HomePage");
});

test.each([
  [404, "ForumTopics", ERROR_MESSAGE],
  [403, "Signin", ""],
] as const)("a link whose question is answered %i ends on %s", async (status, view, said) => {
  // Only the request for the linked question fails; the list below it is still answered.
  answer("/api/getforumtopicfromid", [], status);
  await open("ForumTopics", "200203");
  await settled(view);
  expect(message()).toBe(said);
});

test.each([
  ["a question", [".question_detail_wrapper"], "ForumTopics"],
  ["a new question", [".askquestion_img_wrapper"], "ForumTopics"],
  ["the experts' answers", [".answered_main_div"], "ForumTopics"],
  ["a reply", [".question_detail_wrapper", "#comments_img_wrapper"], "Comments"],
] as const)("Back leads on from %s without a network, and after a sub-skill's notification", async (_, taps, view) => {
  CONTROLLER.setVariable("notificationType", "action");
  await openList();
  for (const selector of taps) {
    // The name is read before the tap, and the wait for a change keeps settled() from accepting
    // the old screen as the new one.
    const { activeViewName } = CONTROLLER;
    tap(selector);
    await vi.waitUntil(() => CONTROLLER.activeViewName !== activeViewName);
    await settled();
  }
  phone.online = false;
  handleBackClick();
  await settled(view);
});

test("a list that can't be read leaves nothing of home under the forum's header", async () => {
  // Home is drawn first, so that there is something that could be left behind.
  await open("HomePage");
  answer(TOPICS, "<html>");
  await openList();
  expect([message(), text("#content_wrapper")]).toEqual([ERROR_MESSAGE, ""]);
});

test.each([
  [403, "Signin", ""],
  [500, "HomePage", ERROR_MESSAGE],
] as const)("a list that is answered %i leads to %s", async (status, view, said) => {
  answer(TOPICS, [], status);
  await open("ForumTopics");
  await settled(view);
  expect(message()).toBe(said);
});

test("Ask is refused by the product, or by the portal in its own words", async () => {
  await openList();
  answer("/api/isfunctionalityexist", { status: "false", message: "Closed for the holidays" });
  await choose(".askquestion_img_wrapper");
  expect(message()).toBe("Closed for the holidays");
  // With no questions allowed, onAskClick refuses before it asks the portal. The portal's refusal
  // is still prepared, so the other message proves which check came first.
  saveRecord("userproducts", "9001", [
    { nid: "1", title: "", type: "", model: "", groups: [], allowed_no_of_questions: 0 },
  ]);
  tap(".askquestion_img_wrapper");
  await vi.waitFor(() => expect(message()).toBe(POST_ACCESS_ERROR));
});
