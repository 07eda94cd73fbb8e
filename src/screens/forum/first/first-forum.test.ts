/*
 * Drives the forum's screens by taps and typed text, and checks the page, the toasts and the
 * requests to the portal. Every test begins with a new sign-in; `follow` opens a question by its
 * link, and `write` posts through a comment box. Expectations about the page come after `settled`.
 */
import { beforeEach, expect, test } from "vitest";
import { open, startSignedIn } from "../../../../test/app";
import { message, tap, text } from "../../../../test/page";
import { phone } from "../../../../test/phone";
import { enter, HOSTILE, harm, settled } from "../../../../test/posts";
import { handleBackClick } from "../../../core/back";
import { CONTROLLER } from "../../../core/controller";
import { all } from "../../../core/dom";
import { LIMIT_OF_QUESTIONS, QUESTION_POSTED } from "../../../edition/messages";
import { switches } from "../../../edition/switches";
import { callForum } from "../../../shell/openers";

beforeEach(() => startSignedIn());

const count = () => all(".question_detail_wrapper").length;

async function follow(ftid: string): Promise<void> {
  // Kept to tell when the link has taken effect, for which the poll waits up to ten seconds.
  const before = CONTROLLER.activeView;
  callForum(`https://school.test/forum?ftid=${ftid}`);
  await expect.poll(() => CONTROLLER.activeView, { timeout: 10_000 }).not.toBe(before);
  await settled("Comments");
}

async function write(opener: string, comment: string): Promise<void> {
  tap(opener);
  enter(".comment_box:not([hidden]) textarea", comment);
  tap(".comment_box:not([hidden]) .button");
  await settled();
}

test("the list pages and filters, and comes back from a question as it stood", async () => {
  await open("ForumTopics");
  await settled();
  tap("[data-page='1']");
  await settled();
  tap(".question_detail_wrapper");
  await settled("Comments");
  handleBackClick();
  await settled("ForumTopics");
  // Pages count from 0, so the button with `data-page` 1 is the one that reads "2".
  expect([count(), text("[aria-current=page]")]).toEqual([6, "2"]);
  enter("#forum_skill", "172");
  await settled();
  // The seven questions of this skill fit on one page, so the bar is empty. The filter was set on
  // the second page, yet the request below asks for page 0.
  expect([count(), text(".page_bar")]).toEqual([7, ""]);
  expect(phone.requests.at(-1)?.address).toBe("/api/getforumtopics?page=0&auth=true");
});

test("a question over the day's limit is refused, and its text stays", async () => {
  // The view on which each post should end: two go through to the list, the third stays on the
  // form.
  for (const view of ["ForumTopics", "ForumTopics", "PostQuestion"] as const) {
    await open("PostQuestion");
    enter("#select_subject", "72");
    enter("#select_chapter", "51");
    enter("#question_text", "Why is snow white?");
    tap(".done_img");
    await settled(view);
  }
  expect(phone.shown.toasts).toEqual([QUESTION_POSTED, QUESTION_POSTED]);
  expect([message(), text("#question_text")]).toEqual([LIMIT_OF_QUESTIONS, "Why is snow white?"]);
});

test("a second student sees a comment and its reply in their places, and may answer only where the edition lets him", async () => {
  await follow("200206");
  await write(".floating", "Through <pipes>");
  await write(".comment [data-opens]", "Very thin ones");
  CONTROLLER.getService("AskanExpert").addComment(JSON.stringify({ op: "add", nid: "200206", comment: HOSTILE }));

  startSignedIn("second@school.test");
  // The switch is read while the thread is drawn. It is set back before the expectations, so one
  // that fails can't leave it changed.
  switches.REPLY_ENABLE_TO_ALL = "false";
  await follow("200206");
  switches.REPLY_ENABLE_TO_ALL = "true";
  expect([text(".card > .entry > .comment .post_text"), text(".replies .post_text")]).toEqual([
    "Through <pipes>; harmless",
    "Very thin ones",
  ]);
  // Both comments and the reply are other users' or not open to an answer here, so the one opener
  // left is that for the question itself.
  expect([harm(), text("[data-opens]")]).toEqual([[], "Comment"]);
});
