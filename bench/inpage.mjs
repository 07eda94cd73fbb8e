// Functions that the bench runs inside the page. Each stands alone: the browser gets its text.

/** Notes on the phone's page when the app's first screen was painted, in milliseconds after the reload. */
export function noteFirstScreen() {
  if (window === window.top) return;
  const look = () => {
    if (!document.querySelector("#content_wrapper")?.childElementCount) requestAnimationFrame(look);
    else
      requestAnimationFrame(() =>
        setTimeout(() => {
          window.top.firstScreen = Date.now() - window.top.performance.timeOrigin;
        }),
      );
  };
  requestAnimationFrame(look);
}

/** Adds 100 sub-skills with 10,000 workouts to the student's first skill, and 20,000 views of them. Gives its id. */
export function fillPhone() {
  const { Platform } = window;
  const all = (type) => JSON.parse(Platform.getObjectsOfType(type))[type];
  const children = (type, id, child) => JSON.parse(Platform.getRelatedObjects(type, id, child))[child];
  const { uid } = JSON.parse(Platform.getObjectProperty("currentuser", 1, "content"));
  const group = all("group").find(({ nid }) => children("group", nid, "skill").length > 0);
  const [skill] = children("group", group.nid, "skill");
  const samples = { subskill: all("subskill")[0], module: all("module")[0], workout: all("workout")[0] };
  let lastId = 1_000_000;

  const add = (type, parentType, parentId, title) => {
    const nid = String(++lastId);
    Platform.saveObject(type, nid, "content", JSON.stringify({ ...samples[type], nid, title, tags: null }));
    Platform.addRelation(parentType, parentId, type, nid);
    Platform.addRelation("group", group.nid, type, nid);
    return nid;
  };
  for (let s = 0; s < 100; s++) {
    const courseid = add("subskill", "skill", skill.nid, `Large topic ${s}`);
    for (let m = 0; m < 5; m++) {
      const chapterid = add("module", "subskill", courseid, `Module ${m}`);
      for (let w = 0; w < 20; w++) {
        const resourceid = add("workout", "module", chapterid, `Workout ${w}`);
        for (let view = 0; view < 2; view++) {
          const time = {
            starttime: 1_700_000_000 + lastId,
            endtime: 1_700_000_060 + lastId,
            session: `${lastId}-${view}`,
          };
          const place = { uid, resourceid, chapterid, courseid, categoryid: skill.nid, groupid: group.nid };
          const record = { ...place, ...time, totalduration: 60, duration: 60, type: "workout" };
          Platform.addOrUpdateVideoViewHistory(JSON.stringify(record));
        }
      }
    }
  }
  return skill.nid;
}

/** Gives the student a programme of the 100 sub-skills. The phone has no call for it: the portal makes them. */
export function learnLargePath() {
  const { Platform } = window;
  const titles = JSON.parse(Platform.getObjectsOfType("subskill")).subskill;
  const chapter_nid = titles.filter(({ title }) => title.startsWith("Large topic")).map(({ nid }) => nid);
  if (chapter_nid.length !== 100) throw new Error("The phone has lost sub-skills.");
  Platform.getUserLearningPath = () => JSON.stringify([{ lp_id: "1", program: "Science Explorers", chapter_nid }]);
}

/** Milliseconds from a tap until the screen that it opens stands. */
export async function openScreen({ tap, screen }) {
  const start = performance.now();
  document.querySelector(tap).click();
  while (!document.querySelector(screen)) await new Promise((resolve) => setTimeout(resolve));
  return performance.now() - start;
}

/** Opens a sub-skill of 100 workouts, as a notification does. */
export async function openSubskill() {
  const { subskill } = JSON.parse(Platform.getObjectsOfType("subskill"));
  const { nid: courseid, skill } = subskill.find(({ title }) => title.startsWith("Large topic"));
  const action_data = { courseid, cat_id: skill[0] };
  window.handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data });
  while (!document.querySelector(".W100")) await new Promise((resolve) => setTimeout(resolve));
}

/** Searches for a word that every twentieth workout has. */
export async function searchWorkouts() {
  document.querySelector("#search_icon").click();
  const box = document.querySelector("#search_text");
  box.value = "Workout 7";
  box.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter" }));
  while (!document.querySelector(".search_wrapper")) await new Promise((resolve) => setTimeout(resolve, 20));
}

/** Records read in a second. */
export function readStore() {
  const ids = JSON.parse(Platform.getObjectsOfType("workout")).workout.map(({ nid }) => nid);
  if (ids.length < 10_000) throw new Error("The phone has lost records.");
  let length = 0;
  const start = performance.now();
  for (let round = 0; round < 100; round++)
    for (const id of ids) length += Platform.getObjectProperty("workout", id, "content").length;
  const seconds = (performance.now() - start) / 1000;
  if (length < 100 * ids.length) throw new Error("The phone has lost the records' texts.");
  return (100 * ids.length) / seconds;
}

/** Milliseconds for what the path of a sub-skill reads: its modules, their 100 workouts and what was seen of them. */
export function readPaths() {
  const children = (type, id, child) => JSON.parse(Platform.getRelatedObjects(type, id, child))[child];
  const { uid } = JSON.parse(Platform.getObjectProperty("currentuser", 1, "content"));
  const subskills = JSON.parse(Platform.getObjectsOfType("subskill")).subskill;
  return subskills
    .filter(({ title }) => title.startsWith("Large topic"))
    .map(({ nid }) => {
      const start = performance.now();
      const seen = children("subskill", nid, "module").map((module) => [
        children("module", module.nid, "workout"),
        JSON.parse(Platform.getVideoViewHistoryByType(uid, "", module.nid, "chapter", "workout")).videoviewed,
      ]);
      const time = performance.now() - start;
      if (seen.flat(2).length !== 200) throw new Error("The phone has lost workouts.");
      return time;
    });
}

/** Records written in a second, with what hands them to the browser's storage. */
export async function writeStore() {
  const workouts = JSON.parse(Platform.getObjectsOfType("workout")).workout;
  const start = performance.now();
  for (const workout of workouts) Platform.saveObject("workout", workout.nid, "content", JSON.stringify(workout));
  await new Promise((resolve) => setTimeout(resolve));
  const seconds = (performance.now() - start) / 1000;
  return workouts.length / seconds;
}
