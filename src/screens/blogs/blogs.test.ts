/*
 * Drives the blog screens by taps and typed text, with the portal's replies set through answer,
 * then checks what was sent, what is shown and on which view it ends. A reply must be set before
 * the step that asks for it. Each test starts from the generic edition with a user signed in; the
 * last one calls the blog service directly, without a screen.
 */
import { beforeEach, expect, test } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { enter, HOSTILE, harm, sent, settled } from "../../../test/posts";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE, LIMIT_OF_QUESTIONS } from "../../edition/messages";
import { switches } from "../../edition/switches";

const LIST = "/api/getallblog";
const COMMENT = "/api/update/blogcomment";

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
});

async function openFirstBlog(): Promise<void> {
  await open("MyBlogs");
  await settled();
  tap(".blog");
  await settled("BlogComments");
}

/**
 * The box is named without "#", because the same name is looked up in data-opens and as an id.
 */
async function submit(box: string, typed: string): Promise<void> {
  tap(`[data-opens=${box}]`);
  enter(`#${box} textarea`, typed);
  tap(`#${box} .button`);
  await settled();
}

test("each tab asks for its list; an empty one says so", async () => {
  await open("MyBlogs");
  await settled();
  // Set only after the first list has come, so that the single space answers the second tab alone.
  answer(LIST, " ");
  tap("#all_blogs");
  await settled("AllBlogs");
  const group = state.OBJECT_USER_GROUPS.join(",");
  expect(sent(LIST)).toEqual([
    { uid: "9001", limits: "10", group, all: "false" },
    { uid: "9001", status: "1", limits: "10", group, all: "true" },
  ]);
  expect(text("#blogs_listwrapper")).toBe("No Blogs");
});

test("an edition with main groups asks for the blogs of the active group's programme", async () => {
  switches.MAIN_GROUPS = ["11", "12"];
  edition.PROGRAMME_WORDS = ["Maths", "Science"];
  CONTROLLER.setVariable("activegroupid", "12");
  await open("MyBlogs");
  await settled();
  expect(sent(LIST)[0].group).toBe("12,15");
});

test.each([
  [403, "Signin", ""],
  [500, "MyBlogs", ERROR_MESSAGE],
] as const)("a list that is answered %i ends on %s", async (status, view, said) => {
  answer(LIST, [], status);
  await open("MyBlogs");
  await settled(view);
  expect(message()).toBe(said);
});

test("a blog shows three levels with their counts and dates, and nothing in it does harm", async () => {
  // Local time, because the expected texts show the machine's own zone; created_date counts
  // seconds, hence the division.
  const date = new Date(2017, 2, 5, 9, 7).getTime() / 1000;
  // Pairs of cid and pid, with a reply listed before its parent: 2 and 3 answer 1, 4 answers 2,
  // and 5 answers 4 on a fourth level.
  const comments = [
    [2, 1],
    [1, 0],
    [3, 1],
    [4, 2],
    [5, 4],
  ].map(([cid, pid]) => ({ cid, pid, username: "kim", date, body: HOSTILE }));
  const body = `<a href="kim.test">site</a>${HOSTILE}`;
  answer(LIST, [{ nid: 7, title: "Rain", username: "kim", created_date: date, body, comments }]);
  await open("MyBlogs");
  await settled();
  tap(".blog a");
  expect([phone.shown.opened, harm()]).toEqual([["http://kim.test"], []]);
  tap(".blog");
  await settled("BlogComments");
  expect(text(".post > small, #commentscount")).toBe("Posted by kim on March 5, 2017; 1");
  // Each comment is followed by its own replies, so 4 stands between 2 and 3; 5 lies too deep and
  // is missing.
  expect(all(".comment").map((entry) => entry.dataset.cid)).toEqual(["1", "2", "4", "3"]);
  expect(text(".comment [data-opens]")).toBe("2 Reply; 1 Reply; 0 Reply");
  expect([all(".byline")[0].textContent, harm()]).toEqual(["by kim on 5/3/2017  9:7", []]);
});

test("a reply comes back as it was typed", async () => {
  await openFirstBlog();
  await submit("comment_box", "");
  expect(message()).toBe("Please type your comment.");
  await submit("blogs_reply_comment_div_2003014", 'a\\b "c" <d>\ne');
  // One more request follows the reply, hence the last but one. The raw text is compared because
  // the escapes count: the backslash is doubled, and a quote becomes &quot without a semicolon,
  // which HTML text still reads as a quote.
  expect(decodeURIComponent(phone.requests.at(-2)?.body ?? "")).toBe(
    '{"uid" : "9001","op" : "reply","nid" : "200301","cid" : "2003014","comment" : "<p>a\\\\b &quotc&quot &lt;d&gt;<br />e</p>"}',
  );
  expect(all("[data-cid='2003014'] ~ .replies .post_text")[0].innerHTML).toBe('<p>a\\b "c" &lt;d&gt;<br>e</p>');
});

test("a refused comment keeps its text, also when a tap beside closes its box; a 403 leads to the sign-in", async () => {
  await openFirstBlog();
  answer(COMMENT, [], 205);
  await submit("comment_box", "Nice");
  tap(".comment");
  // The tap on the comment only closes the box; the replies below stay folded.
  expect([message(), byId("comment_box")?.hidden, all(".replies")[0].hidden]).toEqual([ERROR_MESSAGE, true, true]);
  answer(COMMENT, [], 403);
  tap(".floating");
  tap("#comment_box .button");
  await settled("Signin");
  // Nothing was typed before the second sending, so this is the text that the closed box had kept.
  expect(sent(COMMENT)[1].comment).toBe("<p>Nice</p>");
});

test("a draft is only its author's, and the day has its limit", () => {
  const blogs = CONTROLLER.getService("Blogs");
  const create = (title: string, status: string) =>
    blogs.createBlog(JSON.stringify({ title, body: "…", status, group: "12" }));
  // Drafts count towards the limit: after one open blog and one draft the third is refused.
  expect([create("Open", "1"), create("Draft", "0"), create("More", "1")]).toEqual([
    "true",
    "true",
    LIMIT_OF_QUESTIONS,
  ]);
  startSignedIn("second@school.test");
  const seen = JSON.stringify(blogs.getAllBlogs('{"all":"true"}', 0));
  expect([seen.includes('"Open"'), seen.includes('"Draft"')]).toEqual([true, false]);
});
