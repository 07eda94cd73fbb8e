/*
 * Runs the index page against a simulated phone and checks which screen comes first, when the
 * sign-in is renewed and what is stored; the last test calls `noteUpdateOffer` alone. Importing
 * the page starts it, so records, preferences and the network have to be set before `start`.
 * Modules are reset before each test, and again within a test that starts the page twice.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { UserRecord } from "../src/core/records";
import { phone } from "../test/phone";
import { readRecord, saveRecord } from "../test/records";
import { noteUpdateOffer } from "./update-offer";

const GROUPS = ["11", "12", "13", "14", "15", "140001"];
const USER = { uid: "9001", username: "student@school.test", email: "student@school.test", groups: GROUPS };

beforeEach(() => void vi.resetModules());

/** Opens the page with this query and gives the first screen. */
async function start(query = ""): Promise<string> {
  window.history.replaceState(null, "", `/pages/index.html${query}`);
  await import("./index");
  const { CONTROLLER } = await import("../src/core/controller");
  // The import can end before a view is active, because the page chooses its first screen
  // asynchronously.
  await vi.waitUntil(() => CONTROLLER.activeViewName);
  return CONTROLLER.activeViewName;
}

/**
 * Gives the portal a session for the user. The test of returns from the sign-in page shows the
 * difference: the same address ends in "SamlError" before this call and is accepted after it.
 */
function signInAtPortal(): void {
  const body = encodeURIComponent(JSON.stringify({ email: USER.email, password: "learn2026" }));
  Platform.makeHttpPostCall(`${Platform.getPortalDomain()}/api/login/user`, body);
}

// A stored user is not enough to get in: content that has "failed" or a session marked as ended
// leads to the same screen as having no user.
test.each([
  ["nobody is stored", undefined, "completed", "Signin"],
  ["a stored user with his content", USER, "completed", "HomePage"],
  ["a stored user whose content is missing", USER, "failed", "Signin"],
  ["a session that the portal has ended", { ...USER, loginRequiredOnline: true }, "completed", "Signin"],
])("%s", async (_case, user, content, screen) => {
  signInAtPortal();
  if (user) saveRecord("currentuser", 1, user);
  Platform.setBootstrapStatus(content);
  expect(await start()).toBe(screen);
});

// `signInAtPortal` is left out here, so the portal has no session to renew and refuses.
test("whoever was at work when the portal refused to renew his session signs in at the next start", async () => {
  saveRecord("currentuser", 1, USER);
  saveRecord("user", USER.uid, USER);
  Platform.setBootstrapStatus("completed");
  Platform.setPreference("pendingNotification", "{}");
  expect(await start()).toBe("Notifications");
  // The refusal comes after the first screen is up. The next start reads this stored mark, so the
  // test has to wait for it.
  await vi.waitUntil(() => readRecord<UserRecord>("user", USER.uid)?.loginRequiredOnline);
  vi.resetModules();
  // Without a network no new refusal can come, so "Signin" must follow from the stored mark.
  phone.online = false;
  expect(await start()).toBe("Signin");
});

// The page renews only with a network and without `ftl` in the address. The last row is online,
// yet `?ftl=true` keeps it from renewing.
test.each([
  ["with a network", "", true, true],
  ["without one", "", false, false],
  ["just after the content has arrived", "?ftl=true", true, false],
])("a start %s renews the sign-in: %s", async (_case, query, online, isRenewed) => {
  saveRecord("currentuser", 1, USER);
  Platform.setBootstrapStatus("completed");
  phone.online = online;
  await start(query);
  expect(phone.requests.some(({ address }) => address.startsWith("/api/login/redirect"))).toBe(isRenewed);
});

test("a student whom the school has moved to other groups finds their programmes on the home page", async () => {
  signInAtPortal();
  // The stored groups differ from the portal's on purpose: "16" is not among those that the portal
  // gives.
  saveRecord("currentuser", 1, { ...USER, groups: ["12", "16"] });
  Platform.setBootstrapStatus("completed");
  await start();
  await vi.waitUntil(() => document.querySelectorAll(".program_thumbnails").length === 2);
  // `arrayContaining` accepts any order and further entries, so this only proves that the portal's
  // groups have all arrived.
  expect(readRecord("currentuser", 1)).toMatchObject({ groups: expect.arrayContaining(GROUPS) });
});

test("whoever a notification leads past home has his programme all the same", async () => {
  saveRecord("currentuser", 1, USER);
  Platform.setBootstrapStatus("completed");
  Platform.setPreference("pendingNotification", "{}");
  Platform.getUserLearningPath = () => JSON.stringify([{ lp_id: "1", program: "Science Explorers" }]);
  expect(await start()).toBe("Notifications");
  const { CONTROLLER } = await import("../src/core/controller");
  // The home page was never shown, so the programme must have been settled before the notification
  // opened its screen.
  expect(CONTROLLER.getVariable("activeLearningPath")?.program).toBe("Science Explorers");
});

test("a return from the portal's sign-in page counts only for this device and for the portal's session", async () => {
  const sent = "1700000000000";
  Platform.setPreference("senttimestamp", sent);
  const returned = `?email=student%40school.test&timestamp=`;
  // The timestamp "5" is not the one that this phone has stored, so the return is refused whatever
  // the session.
  expect(await start(`${returned}5`)).toBe("SamlError");
  vi.resetModules();
  // Now the timestamp fits, but the portal has no session for the user yet.
  expect(await start(returned + sent)).toBe("SamlError");
  expect(Platform.getPreference("samlLogin")).toBe("");

  signInAtPortal();
  vi.resetModules();
  // `doMock` isn't hoisted, so only the modules imported after it get the mock; the two starts
  // above ran with the real `openPage`.
  vi.doMock("../src/core/pages");
  expect(await start(returned + sent)).toBe("Signin");
  expect(Platform.getPreference("samlLogin")).toBe("true");
});

// Each row gives the preferences before and after. Without a count the reminder hasn't been shown,
// so the count becomes "0"; after the reminder "4" becomes "5"; a forced offer leaves "4" alone.
// The text "3 starts" is stored as "3".
test.each([
  ["the first optional offer", "false", {}, { session_count: "0", update_dialog: "false", message_cycle: "3" }],
  ["a start after the reminder", "false", { session_count: "4", update_dialog: "true" }, { session_count: "5" }],
  ["a forced offer", "true", { session_count: "4" }, { session_count: "4", force_update_app: "true" }],
  ["no offer", "", { session_count: "4", dailog_title: "Old" }, { session_count: "", dailog_title: "" }],
])("%s is noted for the reminder", (_case, force, before, after) => {
  const offer = { force, title: "New", description: "Faster", message_cycle: "3 starts" };
  // An empty `force` makes the whole answer empty, which stands for no offer.
  Platform.isUpdateAvailable = () => force && JSON.stringify(offer);
  for (const [key, value] of Object.entries<string>(before)) Platform.setPreference(key, value);
  noteUpdateOffer();
  expect(Object.keys(after).map((key) => Platform.getPreference(key))).toEqual(Object.values(after));
});
