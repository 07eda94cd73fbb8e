/*
 * Lists, shows and takes in students' questions, which live in one array that the portal keeps for
 * the forum. Both reading routes go through `visible` first, so a question outside the user's view
 * answers 404 like one that doesn't exist. What they return passes through `withAuthors`. New
 * questions and comments run inside `once` and work on the same kept array.
 */
import type { PortalReply } from "../../src/host/exchange";
import { once } from "../once";
import { addComment, isAmong, isAtDaysLimit, newPost, POSTS_A_DAY, pageOf, visible, withAuthors } from "../posts";
import { isTeachersId } from "../reviews";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import type { ForumQuestion } from "../school/posts";

/** Students' questions and what was answered. */
export const forumRoutes: Routes = {
  "/api/getforumtopics": listQuestions,
  "/api/getforumtopicfromid": (call) => {
    const question = visible(questions(call.portal), call).find(({ nid }) => nid === call.query("nid"));
    return question ? json(withAuthors(call.portal, question)) : status(404);
  },
  "/api/get/userforum/config": () => json({ allowed_questions: POSTS_A_DAY }),
  "/api/update/forumtopic": once(ask),
  "/api/update/forumcomment": once((call) => addComment(questions(call.portal), call)),
};

/**
 * `ask` pushes into the array returned here, so it must be the kept one: a copy would lose new
 * questions.
 */
function questions(portal: Portal): ForumQuestion[] {
  return portal.kept("forum", () => portal.school.forum);
}

type Order = (a: ForumQuestion, b: ForumQuestion) => number;

const newest: Order = (a, b) => b.created_date - a.created_date || Number(b.nid) - Number(a.nid);
/**
 * Questions with equally many comments fall back to `newest`, which settles equal times by the
 * higher `nid`.
 */
const popular: Order = (a, b) => b.comments.length - a.comments.length || newest(a, b);
const oldest: Order = (a, b) => newest(b, a);

/**
 * The list is filtered, then sorted, then cut to a page, so pages hold matching questions only.
 * Sort "1" is popular, "3" is oldest, and any other or missing value gives newest.
 */
function listQuestions(call: SignedInCall): PortalReply {
  const { portal, account, body } = call;
  const found = visible(questions(portal), call)
    .filter(({ subject, course }) => isAmong(subject, body.category) && isAmong(course, body.courseid))
    .filter(({ uid }) => body.filter !== "user" || uid === account.uid)
    .filter(({ comments }) => body.expert !== "true" || comments.some(({ uid }) => isTeachersId(portal, uid)))
    .sort(body.sort === "1" ? popular : body.sort === "3" ? oldest : newest);
  return json(pageOf(found, call, body.limit, (question) => withAuthors(portal, question)));
}

/** A question belongs to a group that reaches its sub-skill, and to that sub-skill's skill. */
function ask(call: SignedInCall): PortalReply {
  const { portal, body } = call;
  // Tested before the sub-skill is looked up: at the limit even a question with an unknown `cid`
  // gets 205.
  if (isAtDaysLimit(questions(portal), call)) return status(205);
  const subskill = portal.catalog.record("subskill", String(body.cid));
  if (!subskill) return status(400);
  const named = subskill.group.filter((group) => isAmong(group, body.group));
  // The groups that the body names come first, then all of the sub-skill's, so a name that doesn't
  // fit still leaves candidates.
  const post = newPost(call, [...named, ...subskill.group], body.forumtopic);
  if (!post) return status(400);
  const skill = portal.catalog.skillsOf(post.group).find((nid) => subskill.skill?.includes(nid));
  // The question stores the skill's `tid`, not its `nid`, or an empty string where no skill fits.
  const subject = portal.school.skills.find(({ nid }) => nid === skill)?.tid ?? "";
  const source = body.source ? { source: String(body.source), other_source: String(body.other_source ?? "") } : {};
  questions(portal).push({ ...post, subject, course: subskill.nid, ...source });
  return json([{ nid: post.nid }]);
}
