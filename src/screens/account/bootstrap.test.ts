/*
 * Runs the Bootstrap screen against a simulated portal and checks two things: which page it asks
 * for at the end, and which bootstrap status and records it leaves behind. Before each test a
 * student is signed in and stored as the current user, so the run finds groups to fetch. Tests
 * then spoil a reply, a stored record or the network, call `run`, and often repair the damage and
 * call it again. The records of the first run stay in place for the second, which is how resuming
 * is checked.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, startPage } from "../../../test/app";
import { answer, answerWith, phone, schoolPortal } from "../../../test/phone";
import { saveRecord } from "../../../test/records";
import { openPage } from "../../core/pages";
import { state } from "../../core/state";
import { relatedRecords } from "../../core/store";
import { loginUser } from "../../services/user/session";

// With the module mocked, `openPage` opens nothing and just records its arguments, so its last
// call tells where the run ended.
vi.mock("../../core/pages");

beforeEach(() => {
  vi.mocked(openPage).mockClear();
  state.OBJECT_USER_PASSWORD = "learn2026";
  loginUser(JSON.stringify({ email: "student@school.test", password: "learn2026" }));
  saveRecord("currentuser", 1, state.OBJECT_USER_DATA);
  startPage();
});

/**
 * Resolves with the arguments of the last `openPage` call, for example ["index"]. The mock is
 * cleared first, since otherwise the wait would be satisfied at once by the call of an earlier run
 * in the same test.
 */
async function run(): Promise<unknown[] | undefined> {
  vi.mocked(openPage).mockClear();
  await open("Bootstrap");
  await vi.waitUntil(() => vi.mocked(openPage).mock.calls.length);
  return vi.mocked(openPage).mock.lastCall;
}

test("missing content is never called complete, and the next run fetches it", async () => {
  vi.spyOn(console, "log").mockReturnValue();
  let isBroken = true;
  // The flag is read at each request, so setting it to false further down repairs the portal
  // without a new answer being registered.
  answerWith("/api/getbooksofsubskill", (request) => (isBroken ? { status: 500 } : schoolPortal()(request)));
  const [page, query] = (await run()) ?? [];
  expect(page).toBe("bootstrapfailed");
  expect(query).toHaveProperty("classname");
  expect(Platform.getBootstrapStatus()).toBe("failed");

  isBroken = false;
  expect(await run()).toEqual(["index"]);
  expect(Platform.getBootstrapStatus()).toBe("completed");

  const skill = state.OBJECT_USER_GROUPS.flatMap((group) => relatedRecords("group", group, "skill").skill)[0];
  // Pairs the module ids stored for a sub-skill with the sub-skill's own list; `toEqual` on arrays
  // also compares the order.
  const modules = relatedRecords("skill", skill.nid, "subskill").subskill.map(
    ({ nid, module }) =>
      [relatedRecords("subskill", nid, "module").module.map((record) => record.nid), module] as const,
  );
  // Without this check the loop below would pass on an empty list.
  expect(modules.length).toBeGreaterThan(0);
  for (const [stored, inOrder] of modules) expect(stored).toEqual(inOrder);
});

test("a download that was broken off is begun again; one that is complete is left alone", async () => {
  await run();
  const [first, ...others] = state.OBJECT_USER_GROUPS;
  // A second group is needed to show that completed ones are left alone.
  expect(others).not.toHaveLength(0);
  // Puts one group back to "started", so exactly one request for skills is expected from the
  // second run.
  saveRecord("group_bootstrap", first, { nid: first, bootstrapStatus: "started" });
  phone.requests.length = 0;
  expect(await run()).toEqual(["index"]);
  const asked = phone.requests.filter(({ address }) => address.startsWith("/api/getallskills"));
  expect(asked).toHaveLength(1);
});

test("a group that the portal doesn't list is passed over, unless no other is left or the list has failed", async () => {
  vi.spyOn(console, "log").mockReturnValue();
  const user = state.OBJECT_USER_DATA;
  // Unlisted groups stand at both ends, so passing over is tried before and after the listed ones.
  saveRecord("currentuser", 1, { ...user, groups: ["gone", ...state.OBJECT_USER_GROUPS, "gone too"] });
  answer("/api/getallgroups", "", 500);
  expect((await run())?.[0]).toBe("bootstrapfailed");
  answerWith("/api/getallgroups", (request) => schoolPortal()(request));
  expect(await run()).toEqual(["index"]);
  expect(Platform.getBootstrapStatus()).toBe("completed");

  saveRecord("currentuser", 1, { ...user, groups: ["gone"] });
  expect((await run())?.[0]).toBe("bootstrapfailed");
});

test("what has no id isn't stored", async () => {
  for (const path of ["/api/getallgroups", "/api/getallskills", "/api/getallactivity"]) {
    answerWith(path, (request) => {
      // Puts an entry without an id and a null in front of the real list, which must still be
      // stored for the run to complete.
      const list = JSON.parse(String(schoolPortal()(request).data));
      return { data: JSON.stringify([{ title: "Nameless" }, null, ...list]) };
    });
  }
  expect(await run()).toEqual(["index"]);
  for (const type of ["group", "skill", "activity"]) expect(Platform.getObjectsOfType(type)).not.toContain("Nameless");
});

test("without a network the run ends where it can be tried again", async () => {
  phone.online = false;
  expect((await run())?.[0]).toBe("bootstrapfailed");
});
