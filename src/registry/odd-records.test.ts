import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, startSignedIn } from "../../test/app";
import { message } from "../../test/page";
import { answerWith, phone, schoolPortal } from "../../test/phone";
import { CONTROLLER } from "../core/controller";
import { closeDialog } from "../core/dialogs";
import { rebuildPage } from "../core/dom";
import { isStarting } from "../core/progress";
import type { Destination } from "../core/screens";
import { isVideoViewable, workoutsOf } from "../shell/sequence";

// Not every portal's records are as whole as the sample school's.

type Fields = Record<string, unknown>;
/** `place` tells a record from its neighbours. */
type Change = (record: Fields, place: number) => void;

const PLACE = { activecatid: "71", activecourseid: "22", activegroupid: "11" };
const WORKOUT = { catid: "71", groupid: "11", courseid: "22", chapterid: "221", resourceid: "22101" };

const SHIPPED: Destination[] = [
  { view: "HomePage" },
  { view: "Weeks" },
  { view: "DashboardWeeks" },
  { view: "SubSkillStatus" },
  { view: "AllSubjects" },
  { view: "Category", params: "71" },
  { view: "Course", params: "22" },
  { view: "Course", params: "18010" },
  { view: "Resource", params: WORKOUT },
  { view: "Search", params: "triangle" },
  { view: "Dashboard" },
  { view: "DashBoardChapter", params: "71" },
  { view: "DashBoardQuiz", params: "12010" },
  { view: "NotesList" },
  { view: "Notifications" },
  { view: "Championship" },
  { view: "Vizi" },
  { view: "InfoList" },
  { view: "ForumTopics" },
  { view: "PostQuestion" },
  { view: "ChallengeTab" },
  { view: "TemplateList" },
  { view: "Webinar" },
  { view: "RightMenu" },
];
const GENERIC: Destination[] = [
  ...SHIPPED,
  { view: "SubscribedCategories" },
  { view: "MyActivities" },
  { view: "ListAllQuizzes" },
  { view: "TestCollection" },
  { view: "ListTask" },
  { view: "AllBlogs" },
  { view: "VurnPractice" },
];

/** From now on the portal changes each record that it sends, and the student signs in anew. */
function sendChanged(change: Change): void {
  let place = 0;
  const visit = (value: unknown, isRecord: boolean): void => {
    if (typeof value !== "object" || value === null) return;
    const own = place++;
    for (const part of Object.values(value)) visit(part, isRecord || Array.isArray(value));
    if (isRecord && !Array.isArray(value)) change(value as Fields, own);
  };
  answerWith("*", (request) => {
    const reply = schoolPortal()(request);
    if (typeof reply.data !== "string" || !/^[[{]/.test(reply.data)) return reply;
    const data = JSON.parse(reply.data);
    // What the phone asks for itself has a form of its own around the records.
    if (!request.address.startsWith("/api/phone/")) visit(data, false);
    visit([data.learningPaths, ...(data.records ?? []).map(({ content }: { content: unknown }) => content)], true);
    return { ...reply, data: JSON.stringify(data) };
  });
  startSignedIn();
}

/** Opens the screens one after the other. Gives what each shows. */
async function tour(screens: Destination[]): Promise<string[]> {
  const pages: string[] = [];
  for (const screen of screens) {
    CONTROLLER.leave();
    closeDialog(true);
    rebuildPage();
    CONTROLLER.setVariables(PLACE);
    CONTROLLER.goTo(screen);
    await vi.waitUntil(() => CONTROLLER.activeViewName === screen.view || message());
    await vi.waitUntil(() => !isStarting() && !phone.shown.progress);
    pages.push(`${screen.view}: ${document.body.textContent?.replace(/\s+/g, " ")}`);
  }
  return pages;
}

/** The workouts whose turn has come, when all levels ask for the order. */
function openWorkouts(): string[] {
  const opened = ["221", "231", "241"].flatMap((chapterid) =>
    workoutsOf(chapterid).filter(({ nid }) =>
      isVideoViewable({ catid: "71", courseid: chapterid.slice(0, 2), chapterid, resourceid: nid }),
    ),
  );
  closeDialog(true);
  return opened.map(({ nid }) => nid);
}

const EDITIONS: [name: string, screens: Destination[], choose: () => void][] = [
  ["shipped", SHIPPED, () => {}],
  ["generic", GENERIC, chooseGeneric],
];

// Some screens tell how far away a day is.
beforeEach(() => void vi.setSystemTime(new Date(2026, 2, 6, 12)));
afterEach(() => void vi.useRealTimers());

test.each(EDITIONS)(
  "the %s edition shows the same where ids are numbers",
  async (_edition, screens, choose) => {
    choose();
    startSignedIn();
    const pages = await tour(screens);
    const toNumber = (value: unknown) =>
      typeof value === "string" && /^[1-9]\d*$/.test(value) ? Number(value) : value;
    sendChanged((record) => {
      for (const [key, value] of Object.entries(record)) {
        if (Array.isArray(value)) record[key] = value.map(toNumber);
        else if (/id$|^(groups|parent|quiz_always)$/.test(key)) record[key] = toNumber(value);
      }
    });
    expect(await tour(screens)).toEqual(pages);
  },
  180_000,
);

/** In each round every record lacks every eighth of its fields, or has null there. */
const ROUNDS = 8;
const KEPT = /(?<!chapter_n)id$|^(\d+|type|learning_flow)$/;

test.each(EDITIONS)(
  "no screen of the %s edition fails for a missing field, and none opens what was closed",
  async (_edition, screens, choose) => {
    choose();
    schoolPortal().change(({ skills, subskills, modules }) => {
      for (const level of [...skills, ...subskills, ...modules]) level.learning_flow = "1";
    });
    startSignedIn();
    const open = openWorkouts();
    const failures: string[] = [];
    const log = vi.spyOn(console, "log").mockImplementation((line) => failures.push(String(line)));
    for (let round = 0; round < ROUNDS; round++) {
      sendChanged((record, place) => {
        for (const [at, key] of Object.keys(record).entries()) {
          // A record has its ids and its type in any case, and null for the order has a test of its own.
          if ((at + place) % ROUNDS !== round || KEPT.test(key)) continue;
          if (place % 2 || key === "title") record[key] = null;
          else delete record[key];
        }
      });
      const odd = openWorkouts().filter((nid) => !open.includes(nid));
      if (odd.length) failures.push(`open: ${odd}`);
      for (const page of await tour(screens)) {
        const junk = /.{0,30}(Something went wrong|NaN|undefined|null|Invalid Date).{0,30}/.exec(page);
        if (junk) failures.push(`${round} ${page.slice(0, 20)} … ${junk[0]}`);
      }
    }
    log.mockRestore();
    expect(failures).toEqual([]);
  },
  180_000,
);
