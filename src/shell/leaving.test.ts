import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../test/app";
import { message, press, tap } from "../../test/page";
import { phone } from "../../test/phone";
import { settled } from "../../test/posts";
import { choose, quizCalled, shown } from "../../test/quiz";
import { saveTree } from "../../test/records";
import { handleBackClick } from "../core/back";
import { CONTROLLER } from "../core/controller";
import { all } from "../core/dom";
import { popImg } from "../core/image";
import { onAccessDenied } from "../core/session";
import { state } from "../core/state";
import { handleAndroidNotificationClick } from "./openers";

/** The workout "Halves and quarters" holds a practice quiz; its first question is on screen, with a picture enlarged. */
beforeEach(async () => {
  chooseGeneric();
  startSignedIn();
  await open("Weeks", undefined);
  CONTROLLER.setVariables({ activecatid: "140002", activecourseid: "1402" });
  CONTROLLER.loadView("Resource", { resourceid: "1402102", courseid: "1402" });
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Practicequiz" && all("#quiz_instructions").length > 0);
  press("Continue");
  await vi.waitUntil(() => all(".question_title").length > 0);
  const picture = new Image();
  popImg([picture]);
  picture.dispatchEvent(new Event("dblclick"));
  expect(state.QUIZ_RESOURCE_PARAMS).toMatchObject({ resourceid: "1402102" });
  expect(all("[data-id=b_layer]")).toHaveLength(1);
});

const notify = (action_type: string, action_data: object) => () =>
  handleAndroidNotificationClick(JSON.stringify({ c_type: "action", action_type, action_data }));

test.each([
  ["Back", handleBackClick, "Course"],
  ["a tab", () => CONTROLLER.loadView("HomePage"), "HomePage"],
  ["the viewer's arrow", () => tap(".res-prev-icon"), "Resource"],
  ["a notification of a sub-skill", notify("course", { courseid: "22", cat_id: "71" }), "Course"],
  ["the news", () => handleAndroidNotificationClick("{}"), "Notifications"],
  ["the end of the session", () => onAccessDenied(), "Signin"],
])("nothing of a quiz that a workout holds outlives %s", async (_way, leave, next) => {
  const quiz = CONTROLLER.activeView;
  const left = vi.spyOn(quiz as object as { leave(): void }, "leave");
  leave();
  await vi.waitUntil(() => CONTROLLER.activeViewName === next && !phone.shown.progress);
  expect(left).toHaveBeenCalledOnce();
  expect(state).toMatchObject({ QUIZ_RESOURCE_PARAMS: "", QUIZ_TIMER: null });
  expect(all("[data-id=b_layer]")).toHaveLength(0);
});

test("a notification's screen has nothing of the viewer around it", async () => {
  saveTree({ module: "14021", workout: { nid: "9", title: "A page", type: "html", description: "Read me" } });
  await open("Resource", { resourceid: "9", courseid: "1402" });
  notify("course", { courseid: "22", cat_id: "71" })();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
  expect(all(".title-overlay-wrapper")).toHaveLength(0);
});

test("a workout is completed with its quiz's last answer, and its report is no way back from the next item", async () => {
  choose("12");
  press("Next");
  await shown("2/2");
  choose("True");
  press("Next");
  const query = { uid: state.OBJECT_USER_ID, resourceid: "1402102", groupid: "" };
  expect(JSON.parse(Platform.getVideoViewHistory(JSON.stringify(query)))).toMatchObject({ status: "completed" });

  const numbers = await vi.waitUntil(() => all("button").find((button) => button.textContent?.includes("in numbers")));
  numbers?.click();
  tap(".res-prev-icon");
  await settled("Resource");
  handleBackClick();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
});

test.each([
  { previousView: "Championship" },
  { previousView: "TestSeries" },
  { previousView: "Vizi", viziThing: "true" },
  { listallquizzes: "true" },
] as const)(
  "a test that a notification has opened is left with a question, and ends with a report, in spite of %j",
  async (way) => {
    const quiz = quizCalled("Name the fraction", { type: "certificate" });
    CONTROLLER.setVariables(way);
    notify("quiz", { quiz: quiz.nid })();
    await vi.waitUntil(() => all("#quiz_instructions").length > 0);
    press("Continue");
    await shown("1/3");
    handleBackClick();
    await vi.waitUntil(() => message());
    expect(message()).toBe("Do you want to submit the activity ?");
    press("OK");
    await vi.waitUntil(() => all("#quiz_wrapper .quiz_back_button").length > 0);
  },
);
