/*
 * Drives the forum through whole portal calls as one signed-in student, and checks what becomes of
 * other groups' posts and of false claims in the body. The calls build on one another: the comment
 * is read back after it is added, and the daily limit depends on the questions asked just before.
 * The clock is a variable, so the test can move a day on without waiting.
 */
import { expect, test } from "vitest";
import { createPortal } from "../answer";
import { school } from "../school/school";

test("the portal believes the session, not the body, and shows a student only his own groups' posts", () => {
  let now = Date.now();
  const portal = createPortal({ school: school(now / 1000), password: "secret", now: () => now });
  let session = "";
  const post = (address: string, body: object = {}) =>
    portal({
      method: "POST",
      address,
      body: encodeURIComponent(JSON.stringify(body)),
      session,
      origin: "http://school.test",
    });
  session = post("/api/login/user", { username: "second@school.test", password: "secret" }).session ?? "";
  const read = (address: string, body?: object) => JSON.parse(String(post(address, body).data));
  const ask = (cid: string) =>
    post("/api/update/forumtopic", { uid: "9002", group: "11", cid, forumtopic: "Why?" }).status;

  expect(read("/api/getforumtopics", { group: "11" })).toEqual([]);
  expect(post("/api/getforumtopicfromid?nid=200101").status).toBe(404);
  expect(post("/api/update/forumcomment", { op: "add", nid: "200101", comment: "Hi" }).status).toBe(404);
  expect(post("/api/update/webinarstatus?nid=200502", { status: "started" }).status).toBe(401);

  const comment = { op: "add", nid: "200206", comment: "Hi", answeredbyexpert: "true" };
  expect(post("/api/update/forumcomment", { ...comment, uid: "9003" }).status).toBe(403);
  post("/api/update/forumcomment", comment);
  const [added] = read("/api/getforumtopicfromid?nid=200206").comments;
  expect([added.username, added.answeredbyexpert]).toEqual(["Tom Adeyemi", undefined]);

  // Sub-skill 22 is refused with 400 and uses up nothing of the day's limit; two questions on 51
  // pass, and the third gets 205.
  expect(["22", "51", "51", "51"].map(ask)).toEqual([400, 200, 200, 205]);
  now += 86_400_000;
  expect(ask("51")).toBe(200);
  expect(read("/api/getforumtopics")[0]).toMatchObject({ uid: "9002", groups: "12", subject: "172" });
});
