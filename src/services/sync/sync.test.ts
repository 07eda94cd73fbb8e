/*
 * Runs the sync against a simulated phone and school portal and checks what ends up in the phone's
 * store. Most cases edit the school, let the phone poll and the page apply the resulting events,
 * and then read records, relations, files and polls back through Platform. The strongest check
 * sets the phone up afresh from the same school and expects the same content as after the
 * incremental changes. Time is simulated with fake timers, which are switched to real ones where a
 * test waits for a file to arrive. Other cases send hand-made events to try odd records,
 * interruptions, a change of user and resets.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import type { School } from "../../../portal/school/types";
import { startSignedIn } from "../../../test/app";
import { GROUPS, reloadPage, runUntil, signIn, startFromNetwork, update } from "../../../test/events";
import { answer, phone, restartPhone, schoolPortal } from "../../../test/phone";
import { readRecord, saveRecord } from "../../../test/records";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { downloadAllCategoriesAsync, downloadResourcesForChapterAsync } from "../catalog/fetches";
import { downloadResourceAsync } from "../files/downloads";
import { getAllNotifications, getAllUnreadNotifications } from "./notifications";
import { addManyToOneRelation, addOneToManyRelation, getObjectProperty } from "./relations";
import { downloadChaptersForCourseAsync, downloadSingleResourceMeta, getUserGroups } from "./requests";

// "Build a Bridge" in the skill "Workshop": two modules, books, a supporting document and a collection of tests.
const [WORKSHOP, BRIDGE, GARDEN, PLANNING, BUILDING] = ["180001", "18010", "18040", "180101", "180201"];
const [VIDEO, SHEET, QUIZ] = ["18010101", "18010102", "180101030"];

/**
 * Returns the school's own object, not a copy, so assigning to the result edits the school. A
 * missing id throws here instead of failing later in an unrelated expectation.
 */
function find<T extends { nid: string }>(list: T[], nid: string): T {
  const record = list.find((one) => one.nid === nid);
  if (!record) throw new Error(`no ${nid}`);
  return record;
}

function children(parentType: string, parentId: string, type: string): string[] {
  return JSON.parse(Platform.getRelationsOfType(parentType, parentId, type) || "[]");
}

/**
 * The child types to follow from each type. Captions have no entry of their own, which is where
 * the walk in content ends.
 */
const BELOW: Record<string, string[]> = {
  skill: ["subskill"],
  subskill: ["module", "book", "activity"],
  module: ["workout", "supportdocs"],
  workout: ["clipping_caption"],
};

/** All that Rosa's groups reach: each record (but for its rank), its groups, and its children in order. */
function content(): Record<string, unknown> {
  const found: Record<string, unknown> = {};
  const visit = (type: string, nid: string): void => {
    // The order of the ids is kept in the result, so a comparison also notices children that are
    // right but in the wrong places.
    const lists = (BELOW[type] ?? []).map((below) => [below, children(type, nid, below)] as const);
    const groups = GROUPS.filter((group) => children("group", group, type).includes(nid));
    // The rank is blanked so that it can't make two otherwise equal trees differ. A record reached
    // by two paths is written twice under the same key, with the same values.
    found[`${type} ${nid}`] = { ...readRecord<object>(type, nid), rank: "", groups, lists };
    for (const [below, ids] of lists) for (const id of ids) visit(below, id);
  };
  for (const group of GROUPS) for (const skill of children("group", group, "skill")) visit("skill", skill);
  return found;
}

async function expectAsOnFreshPhone(): Promise<void> {
  // Has to be read before the database is deleted, because the second call of content reads the
  // newly built store.
  const updated = content();
  Platform.deleteDatabase();
  await startFromNetwork();
  expect(updated).toEqual(content());
}

/** Has the phone bring an event of this name and content. */
async function send(name: string, data: unknown): Promise<void> {
  // The answer must be in place before the download is requested, as the request fetches it from
  // this address.
  answer("/event", data);
  Platform.downloadForm(`${Platform.getPortalDomain()}/event`, name);
  await runUntil();
}

function polls(kind: string): { id: string; url: string }[] {
  // Matches a part of the job's id, so the kind is enough and the user's id behind it needn't be
  // known.
  return JSON.parse(Platform.getAllCronJobs()).filter(({ id }: { id: string }) => id.includes(kind));
}

/**
 * Finishes the pending simulated work first, then waits in real time for the file, and leaves fake
 * timers on for the steps that follow.
 */
async function download(nid: string, type: "workout" | "activity" = "workout"): Promise<void> {
  await runUntil();
  vi.useRealTimers();
  downloadResourceAsync(nid, { type });
  await vi.waitUntil(() => isDownloaded(nid));
  vi.useFakeTimers();
}

const isDownloaded = (nid: string): boolean => Platform.isFileAvailableInInternalMemory(nid);

function addWorkout(school: School): void {
  // A copy of the sheet's record under a new id. It goes to index 1 of the module's list, so the
  // test also covers a place in the middle and not just the end.
  school.workouts.push({ ...find(school.workouts, SHEET), nid: "210100", title: "New" });
  find(school.modules, PLANNING).workout.splice(1, 0, "210100");
}

/**
 * Edits the lists of both skills and the sub-skill's group. The sub-skill's own skill field isn't
 * touched here.
 */
function moveBridge(school: School): void {
  const workshop = find(school.skills, WORKSHOP);
  workshop.subskill = workshop.subskill.filter((nid) => nid !== BRIDGE);
  find(school.skills, "72").subskill.splice(1, 0, BRIDGE);
  find(school.subskills, BRIDGE).group = ["12"];
}

describe("on a phone that was set up from the network", () => {
  beforeEach(startFromNetwork);

  test.each<[string, (school: School) => void]>([
    [
      "every module and item is renamed",
      ({ modules, workouts, supportdocs, books, activities }) => {
        // Changes titles alone, so ids, lists and groups have to come out as they were.
        for (const record of [...modules, ...workouts, ...supportdocs, ...books, ...activities]) record.title += "!";
      },
    ],
    [
      "lists are reordered",
      ({ skills, subskills, modules }) => {
        // reverse works in place on the school's own arrays, so nothing needs to be assigned back.
        const { module, book, activity } = find(subskills, BRIDGE);
        for (const list of [find(skills, "72").subskill, module, book, activity]) list.reverse();
        find(modules, PLANNING).workout.reverse();
      },
    ],
    ["a workout is added", addWorkout],
    ["a sub-skill moves to another skill and group", moveBridge],
    [
      "a module moves to another sub-skill, and an activity with it",
      ({ subskills }) => {
        // splice(1) takes all but the first entry out of the bridge. The modules go to the front
        // of the garden's list and the activities to its end, which tests both ends.
        const [bridge, garden] = [find(subskills, BRIDGE), find(subskills, GARDEN)];
        garden.module.unshift(...bridge.module.splice(1));
        garden.activity.push(...bridge.activity.splice(1));
      },
    ],
    [
      "a skill's sub-skills go to another group, one of them out of Rosa's reach",
      ({ subskills }) => {
        find(subskills, BRIDGE).group = ["16"];
        find(subskills, GARDEN).group = ["13"];
      },
    ],
    [
      "a sub-skill, a book and a caption are deleted",
      (school) => {
        // The records are removed, but this edit leaves their ids in the lists of their parents.
        school.subskills = school.subskills.filter(({ nid }) => nid !== GARDEN);
        school.books = school.books.filter(({ nid }) => nid !== "18010161");
        find(school.workouts, VIDEO).captions = [];
      },
    ],
  ])("the content equals a fresh phone's after %s", async (_what, edit) => {
    const before = content();
    await update(edit);
    // Guards the comparison below: an edit that never reached the phone would otherwise not be
    // told apart from one that was applied.
    expect(content()).not.toEqual(before);
    await expectAsOnFreshPhone();
  });

  test("without the page's handlers the phone's own sync leaves the tree alone", async () => {
    const before = content();
    // Takes away the function through which the phone hands its events to the page, so whatever
    // arrives has to wait.
    Reflect.deleteProperty(globalThis, "doSetTimeout");
    schoolPortal().change(addWorkout);
    Platform.updateContent();
    await runUntil();
    Platform.updateContent();
    await runUntil();
    expect(content()).toEqual(before);
    expect(JSON.parse(Platform.getUserLearningPath("9001"))).toHaveLength(2);
    // The event was kept while nobody took it, and the second poll didn't add another one.
    expect(reloadPage().map(({ name }) => name)).toEqual(["objectsmodified-11"]);
  });

  test("downloads survive new titles, and go with a new version or with their item", async () => {
    for (const nid of [VIDEO, SHEET]) await download(nid);
    await download(QUIZ, "activity");
    // Titles of parents change here, which must not cost any of the three files.
    await update(({ modules, subskills }) => {
      find(modules, PLANNING).title = "Plans";
      find(subskills, BRIDGE).title = "Bridges";
    });
    expect(readRecord("subskill", BRIDGE)?.title).toBe("Bridges");
    expect([VIDEO, SHEET, QUIZ].filter(isDownloaded)).toHaveLength(3);

    await update((school) => {
      // Three different reasons to drop a file: another video id, a newer activity, and a workout
      // that no longer exists.
      find(school.workouts, VIDEO).youtube_id = "2";
      find(school.activities, QUIZ).changed = "2";
      school.workouts = school.workouts.filter(({ nid }) => nid !== SHEET);
    });
    expect([VIDEO, SHEET, QUIZ].filter(isDownloaded)).toEqual([]);
  });

  test("records with null and numeric ids keep their files and places when they come again", async () => {
    // The null id is stored by the first event and compared with an equal null in the second. If
    // that counted as a new version, the downloaded file would be lost.
    const odd = { ...readRecord<object>("workout", VIDEO), youtube_id: null };
    await send(`resourcecontent-${VIDEO}`, [odd]);
    await download(VIDEO);
    await send(`resourcecontent-${VIDEO}`, [{ ...odd, title: "Film" }]);
    expect([readRecord("workout", VIDEO)?.title, isDownloaded(VIDEO)]).toEqual(["Film", true]);

    const before = children("group", "11", "skill");
    // The group is the number 11 here, while the relation is read by the string "11". Sending the
    // whole list and then its first skill alone shows that the link isn't dropped and made anew,
    // which would move that skill to the end.
    const skills = before.map((nid) => ({ ...readRecord<object>("skill", nid), group: [11] }));
    for (const list of [skills, skills.slice(0, 1)]) await send("skill", list);
    expect(children("group", "11", "skill")).toEqual(before);
  });

  test("nothing is lost when the network fails and the phone restarts in the middle of a list", async () => {
    schoolPortal().change(moveBridge);
    // Parsed twice, because the call returns JSON whose data is itself JSON text. The entries are
    // read beforehand so that the last one's time is known for the check of the poll.
    const entries = JSON.parse(JSON.parse(Platform.makeHttpGetCall("/api/getobjectsmodified?timestamp=0")).data);
    Platform.updateContent();
    // Stops as soon as the bridge has its new skill, when the rest of the changes is still open.
    await runUntil(() => readRecord<{ skill: string[] }>("subskill", BRIDGE)?.skill[0] === "72");
    restartPhone();
    expect(reloadPage().map(({ name }) => name)).toContain("objectsmodified-11");
    // Lets the restored events run without a network, so that the requests they make have to
    // survive the failure.
    phone.online = false;
    await runUntil();
    phone.online = true;
    await update();

    // The next poll has to start from the last entry's time. An earlier one would repeat changes,
    // and a later one could pass over some.
    const url = `http://school.test/api/getobjectsmodified?timestamp=${entries.at(-1).changed}&uid=9001&version=2`;
    expect(polls("objectsmodified")).toEqual([{ id: "objectsmodified-9001", url }]);
    await expectAsOnFreshPhone();
  });

  test.each([
    ["", () => {}],
    [", also when the page is reloaded", reloadPage],
  ])("an older list of sub-skills doesn't bring back a deleted one%s", async (_also, interrupt) => {
    // The eight copies in front delay the garden's turn: with 1500 ms between sub-skills they
    // account for 12 seconds, which leaves time for the deletion to come in between.
    const older = [...Array(8).fill(readRecord("subskill", BRIDGE)), readRecord("subskill", GARDEN)];
    answer("/older", older);
    Platform.downloadForm(`${Platform.getPortalDomain()}/older`, `subskillorder-${WORKSHOP}`);
    answer("/api/getobjectsmodified", [{ type: "subskill", nid: GARDEN, operation: "delete", changed: "7" }]);
    schoolPortal().change((school) => {
      school.subskills = school.subskills.filter(({ nid }) => nid !== GARDEN);
    });
    Platform.updateContent();
    let seconds = 0;
    // Ends at the sixth check, in the middle of the older list, which is where the second case
    // reloads the page.
    await runUntil(() => ++seconds === 6);
    interrupt();
    await runUntil();
    // The garden must stay deleted, and no event may be left over that could bring it back later.
    expect([readRecord("subskill", GARDEN), reloadPage()]).toEqual([undefined, []]);
  });

  test("after a change of user the poll is the new one's, and the first goes on where she has left", async () => {
    const rename = (nid: string, title: string) => (school: School) => {
      find(school.subskills, nid).title = title;
    };
    // A sub-skill of group 12, used to check that changes reach the second user as well as the
    // first.
    const common = children("group", "12", "subskill")[0];
    await update(rename(common, "First"));
    // Tom has nothing to do with the bridge. Rosa leaves in the middle of its changes, and more follow.
    schoolPortal().change(addWorkout);
    Platform.updateContent();
    let seconds = 0;
    // Stops at the first check, so Rosa's changes are still under way when the user changes.
    await runUntil(() => ++seconds === 1);
    schoolPortal().change(rename(BRIDGE, "Bridges"));

    signIn("second@school.test");
    await runUntil();
    // Rosa's unfinished events must not be handed to the user who has signed in now.
    expect(reloadPage()).toEqual([]);
    await update(rename(common, "Second"));
    expect(readRecord("subskill", common)?.title).toBe("Second");
    // The comparison covers the whole list, so a poll left over from the first user would fail it.
    expect(polls("objectsmodified")).toEqual([
      { id: "objectsmodified-9002", url: expect.stringContaining("uid=9002") },
    ]);
    expect(phone.shown.toasts.at(-1)).toBe("Your content is up to date.");

    signIn();
    reloadPage();
    await runUntil();
    await update();
    // This title was changed just before she left, so it shows that her own position was kept and
    // not replaced by the second user's.
    expect(readRecord("subskill", BRIDGE)?.title).toBe("Bridges");
    await expectAsOnFreshPhone();
  });

  test("lists that are asked for by their parent's id bring what lies below it", async () => {
    schoolPortal().change((school) => {
      find(school.workouts, VIDEO).title = "Film";
      find(school.modules, BUILDING).title = "Making";
    });
    // Asks for the workouts of one module; the new title of the video has to arrive although the
    // video itself wasn't requested.
    downloadResourcesForChapterAsync(PLANNING);
    await runUntil();
    expect(getObjectProperty("workout", VIDEO, "content")).toMatchObject({ title: "Film" });
    downloadChaptersForCourseAsync(BRIDGE);
    await runUntil();
    expect(getObjectProperty("module", BUILDING, "content")).toMatchObject({ title: "Making" });
    // A null id is answered with an empty string instead of an exception.
    expect([getObjectProperty("module", null, "content"), getUserGroups()]).toEqual(["", GROUPS]);
  });

  test("a request stays until it is answered, and one without a name is not made", async () => {
    // A reply that isn't JSON doesn't count as an answer, so the request remains and succeeds once
    // a proper list is available.
    answer("/api/getallskills", "<html>");
    downloadAllCategoriesAsync();
    // "poster" has no entry among the item events, so the request would have no name; the last
    // expectation shows that it never goes out.
    downloadSingleResourceMeta(VIDEO, 1, "poster");
    await runUntil();
    answer("/api/getallskills", [{ nid: "7", group: ["11"] }]);
    await update();
    expect(children("group", "11", "skill")).toContain("7");
    expect(phone.requests.filter(({ address }) => address.includes("getworkoutfromid"))).toEqual([]);
  });

  test("a broken record is skipped, a reply that is no list is dropped, and an unknown kind stays", async () => {
    const stored = readRecord("workout", SHEET);
    // The faulty entries stand between good ones, so a failure that ended the loop would lose
    // record 3. The sheet's group is no list, and its stored record has to stay as it was.
    await send("content-1", [{ nid: "1" }, null, {}, { nid: SHEET, group: 5 }, { nid: "3" }]);
    // The group's title "A-B" contains a hyphen itself, so the name can't be split into a fixed
    // number of parts.
    await send("subskillorder-72-A-B", [{ nid: "4", skill: 5 }, null, { nid: "5", skill: ["72"] }]);
    await send("objectsmodified-9001", [
      null,
      { type: "module", nid: PLANNING, operation: "delete", changed: "7" },
      null,
    ]);
    // Valid JSON but not a list. It is dropped for good, whereas the unknown kind in the next line
    // is still waiting after a reload.
    await send("skill", { error: "busy" });
    await send("weather-1", [{ nid: "6" }]);
    expect(["1", SHEET, "3"].map((nid) => readRecord("workout", nid))).toEqual([{ nid: "1" }, stored, { nid: "3" }]);
    expect(children("skill", "72", "subskill").at(-1)).toBe("5");
    expect(children("subskill", BRIDGE, "module")).toEqual([BUILDING]);
    // The time comes from the one usable entry, so the nulls around it don't keep the poll from
    // moving on.
    expect(polls("objectsmodified")[0].url).toContain("timestamp=7&");
    expect(reloadPage().map(({ name }) => name)).toEqual(["weather-1"]);
  });

  test("an item's address becomes its file's path, without the token, and stays when the portal doesn't tell it", async () => {
    const item = { ...readRecord("workout", SHEET), url: "sites/default/old" };
    await send(`resourcecontent-${SHEET}`, [item]);
    expect(readRecord("workout", SHEET)?.url).toBe("sites/default/files/documents/bridges.pdf");
    // With the portal failing, the address that was sent is stored, even though the store held a
    // resolved path before.
    answer("/api/downloadworkout", [], 500);
    await send(`resourcecontent-${SHEET}`, [item]);
    expect(readRecord("workout", SHEET)?.url).toBe("sites/default/old");
    // A numeric url is kept as a number and isn't replaced by a path.
    await send(`resourcecontent-${SHEET}`, [{ ...item, title: "A quiz", url: 180101030 }]);
    expect(readRecord("workout", SHEET)).toMatchObject({ title: "A quiz", url: 180101030 });
  });

  test("an edition may have new workouts downloaded, and the sections of videos fetched", async () => {
    // Object.assign can't remove a key, so the copy carries an explicit undefined that overwrites
    // "true" when the switches are put back.
    const shipped = { ...switches, VIDEO_INDEX_ENABLED: undefined };
    onTestFinished(() => void Object.assign(switches, shipped));
    Object.assign(switches, { DOWNLOAD_CONTENT_THROUGH_SYNC: "true", VIDEO_INDEX_ENABLED: "true" });
    await update(({ workouts }) => {
      find(workouts, VIDEO).index = [{ title: "Start", start_duration: "0" }];
    });
    expect(children("workout", VIDEO, "videoindex")).toHaveLength(1);
    // The file arrives in real time, so fake timers would hold up the wait below.
    vi.useRealTimers();
    await vi.waitUntil(() => isDownloaded(VIDEO));
  });

  test("FAQ entries, folders and the user's products follow the portal; a folder's path leads nowhere else", async () => {
    const file = "video/1/a.quiz";
    const follow = (path: string) => update(({ folders }) => Object.assign(folders[0], { path }));
    Platform.saveDataToFileSystem(file, "text");
    // Resolves to the same file, video/1/a.quiz, but by way of "..", and must therefore leave it
    // alone. The plain path in the next update does remove it.
    await follow("video/2/../1/a.quiz");
    expect(Platform.isFilePresentInDocRoot(file)).toBe(true);
    await follow(file);
    expect([readRecord("folder", "210004")?.path, Platform.isFilePresentInDocRoot(file)]).toEqual([file, false]);

    await update(({ faq }) => Object.assign(faq[0], { answer: "Ask." }));
    expect(readRecord("faq", "210001")?.answer).toBe("Ask.");
    await update((school) => Object.assign(school, { faq: [], folders: [] }));
    expect([readRecord("faq", "210001"), readRecord("folder", "210004")]).toEqual([undefined, undefined]);

    answer("/api/getuserproducts", [{ nid: "1" }]);
    // Product 9202 isn't among the user's, so the stored list stays. The same message for 9201,
    // which is, has the list fetched again.
    await send("objectsmodified", [{ type: "product", nid: "9202", operation: "modified" }]);
    expect(readRecord("userproducts", "9001")).toMatchObject([{ nid: "9201" }]);
    await send("objectsmodified", [{ type: "product", nid: "9201", operation: "modified" }]);
    expect(readRecord("userproducts", "9001")).toEqual([{ nid: "1" }]);
  });

  test("a reset at the portal clears a sub-skill's progress for good, also what the phone had not yet reported", async () => {
    // Counts the first user's views in the bridge and in sub-skill 22, which serves as the control
    // that a reset must not touch.
    const seen = () => [BRIDGE, "22"].map((nid) => Platform.getVideoViewHistoryCount("9001", "", nid, "course"));
    const see = (resourceid: string, uid = "9001") =>
      Platform.addOrUpdateVideoViewHistory(JSON.stringify({ uid, resourceid, courseid: BRIDGE, starttime: 1 }));
    see(VIDEO);
    saveRecord("test_collection", "180303", '"180303"');
    saveRecord("quiz_result", "temp_1", { result_id: "temp_1", nid: "180301", uid: "9001", is_evaluated: 1 });
    // Links the bridge to a collection and the collection to a result, so the reset has to follow
    // two relations to find what it must clear.
    Platform.addRelation("subskill", BRIDGE, "test_collection", "180303");
    Platform.addRelation("test_collection", "180303", "quiz_result", "temp_1");
    await update();
    see(SHEET);
    see(VIDEO, "9002");
    // The count of 2 is the video and the sheet. The second user's view of the same video isn't
    // included.
    const [here, elsewhere] = seen();
    expect([here, elsewhere > 0]).toEqual([2, true]);

    schoolPortal().resetSubskill("9001", BRIDGE);
    await update();
    // A second round makes sure that the cleared progress isn't brought back by a later poll.
    await update();
    expect(seen()).toEqual([0, elsewhere]);
    // The reset is for one user, so the other one's single view in the same sub-skill remains.
    expect(Platform.getVideoViewHistoryCount("9002", "", BRIDGE, "course")).toBe(1);
    expect(Platform.getQuizResultsByUid("", "9001")).not.toContain('"180301"');
    expect(readRecord("test_collection", "180303")).toBeUndefined();
  });

  test("notifications are stored once under both types, with their pictures, and the poll moves on", async () => {
    edition.NOTIF_COUNT_DISPLAY_ELEMENT = "#unread";
    onTestFinished(() => void Reflect.deleteProperty(edition, "NOTIF_COUNT_DISPLAY_ELEMENT"));
    // The element that the selector above points to; the unread count has to show up as its text.
    const count = document.body.appendChild(Object.assign(document.createElement("p"), { id: "unread" }));
    expect(getAllNotifications()).toBe("");
    await update();
    // The repeated update would reveal notifications stored twice: the lists must still hold three
    // and the count must read 3.
    await update();
    const three = ["9301", "9302", "9303"].map((nid) => ({ nid }));
    expect(getAllNotifications()).toMatchObject({ notifications: three });
    expect(getAllUnreadNotifications()).toMatchObject({ unreadnotifications: three });
    expect(count.textContent).toBe("3");
    // The poll continues from the creation time of 9303, so these notifications aren't asked for
    // again.
    expect(polls("notifications")[0].url).toContain(`timestamp=${readRecord("notifications", "9303")?.created}&`);
    vi.useRealTimers();
    await vi.waitUntil(() => Platform.isFilePresentInDocRoot("/sites/default/files/pictures/badge-streak.svg"));
  });

  test.each([
    ["a reset and an ordinary sign-in", () => Platform.deleteDatabase()],
    ["a set-up that was finished by an ordinary sign-in", () => Platform.setBootstrapStatus("failed")],
  ])("after %s the phone keeps the tree itself, and hands over no event", async (_case, prepare) => {
    // Runs before startSignedIn, because the state of the database and of the set-up has to be in
    // place when the app starts.
    prepare();
    startSignedIn();
    const events = reloadPage();
    downloadAllCategoriesAsync();
    await update(addWorkout);
    // The new workout is in its place at index 1 although no event was waiting for the page.
    expect(children("module", PLANNING, "workout")[1]).toBe("210100");
    expect(events).toEqual([]);
  });
});

test("what is no id is not linked, and keeps its place in the count", () => {
  // The spy records the calls and still lets them through to the platform.
  const added = vi.spyOn(Platform, "addRelation");
  addManyToOneRelation("group", [5, "", "null", null, 7], "skill", "1");
  addManyToOneRelation("group", [5], "skill", "null");
  // Positions count from 1 and include the skipped entry: "a" gets 1, the empty one uses up 2, and
  // "b" gets 3.
  addOneToManyRelation("subskill", "1", "module", ["a", "", "b"], true);
  // join writes a missing position as nothing, which is why the first two lines end in a comma.
  expect(added.mock.calls.map((call) => call.join())).toEqual([
    "group,5,skill,1,",
    "group,7,skill,1,",
    "subskill,1,module,a,1",
    "subskill,1,module,b,3",
  ]);
});
