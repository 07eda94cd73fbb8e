import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { CONTROLLER } from "../../core/controller";

const PATH = "/api/getall/batchschedules";

beforeEach(() => {
  startSignedIn();
  const path = { lp_id: "1", lp_title: "", title: "", uid: "9001", chapter_nid: [] };
  CONTROLLER.setVariable("activeLearningPath", { ...path, program: "Maths & More" });
});

test("the schedule keeps the portal's order and shows the names that students know", async () => {
  answer(PATH, [{ subskill: "Post-Assessment 2" }, {}, { subskill: "<Angles>" }]);
  await open("ProgramSchedule");
  await vi.waitFor(() => expect(text("#schedule_list li")).toBe("Integration Test 2; ; <Angles>"));
  expect(phone.requests.at(-1)?.address).toContain("program=Maths%20%26%20More");
});

test.each([404, 500, 0])("without a schedule (%s) it says so, and no indicator stays", async (status) => {
  answer(PATH, [], status);
  phone.online = status !== 0;
  await open("ProgramSchedule");
  await vi.waitFor(() =>
    expect([text(".notice"), phone.shown.progress]).toEqual(["Program Schedule not available.", undefined]),
  );
});
