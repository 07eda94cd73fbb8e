import { expect, test } from "vitest";
import { saveTree } from "../test/records";

interface View {
  resourceid: string;
  starttime: number;
  duration: number;
  endtime?: number | string;
  totalduration?: number;
  status?: string;
  type?: string;
}

function view(record: View): void {
  const { starttime } = record;
  const common = { uid: 5, courseid: "2", chapterid: "3", totalduration: 60, endtime: "0", session: `5-${starttime}` };
  Platform.addOrUpdateVideoViewHistory(JSON.stringify({ ...common, ...record }));
}

function seen(level: string, node: string, type?: string): string[] {
  const { videoviewed } = JSON.parse(Platform.getVideoViewHistoryByType("5", "", node, level, type));
  return videoviewed.map((item: { resourceid: string; status: string }) => `${item.resourceid} ${item.status}`);
}

test("an item goes on where it was last left, however often it is opened", () => {
  const position = (): unknown =>
    JSON.parse(Platform.getVideoViewHistory(JSON.stringify({ uid: "5", resourceid: "10", groupid: "" }))).endtime;
  expect(position()).toBeUndefined();
  view({ resourceid: "10", starttime: 100, duration: 0 });
  view({ resourceid: "10", starttime: 100, duration: 25.5, endtime: 126 });
  view({ resourceid: "10", starttime: 200, duration: 0 });
  expect(position()).toBe(25.5);
});

test("once completed, an item stays so; a player may stop just before the end, a quiz is not done when it starts", () => {
  saveTree({ skill: "1", subskill: "2", module: "3", workout: ["10", "11", "12"], supportdocs: "13" });
  view({ resourceid: "10", starttime: 100, duration: 59.3, endtime: 160 });
  view({ resourceid: "10", starttime: 400, duration: 5, endtime: 405 });
  view({ resourceid: "11", starttime: 300, duration: 1, totalduration: 2 });
  view({ resourceid: "13", starttime: 200, duration: 1, totalduration: 1 });
  // Packages tell their status themselves, and begin with "viewed" each time.
  view({ resourceid: "12", starttime: 20, duration: 1, endtime: 30, type: "scorm", status: "completed" });
  view({ resourceid: "12", starttime: 40, duration: 1, type: "scorm", status: "viewed" });

  expect(seen("chapter", "3")).toEqual(["12 completed", "13 completed", "11 viewed", "10 completed"]);
  expect(seen("course", "2", "workout")).toEqual(["12 completed", "11 viewed", "10 completed"]);
  const last = () => Platform.getLastViewedByType?.("5", "", "1", "subject", "workout");
  expect(last()).toContain('"resourceid":"10"');
  expect(Platform.getVideoViewHistoryCompletedCountByType("5", "", '"1"', "subject")).toBe(2);
  expect(JSON.parse(Platform.getContentStatusCount("5", "", "2,9", "module,workout", "supportdocs", "toc"))).toEqual({
    2: { resourcecount: 3, resourcecompletedcount: 2 },
    9: { resourcecount: 0, resourcecompletedcount: 0 },
  });

  Platform.deleteVideoViewHistoryByType("3", "chapter");
  expect(seen("subject", "1")).toEqual([]);
  expect(last()).toBe("");
});
