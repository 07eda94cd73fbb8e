import { expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { tap, text } from "../../../test/page";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";

async function startWithNews(email?: string): Promise<void> {
  startSignedIn(email);
  Platform.startBackGroundJOB(true);
  await vi.waitUntil(() => Platform.getNotificationUnReadCount(state.OBJECT_USER_ID));
}

test("the newest stands first, and afterwards all are read", async () => {
  await startWithNews();
  await open("RightMenu");
  await open("Notifications", "announcements");
  expect(text(".notification strong")).toBe(
    "Well done, Rosa!; The Spring Olympiad is open; Welcome to Tarrow Advantage",
  );
  expect([all("button.notification"), Platform.getNotificationUnReadCount("9001")]).toEqual([[], 0]);
  CONTROLLER.onBack();
  await vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe("RightMenu"));
});

test("one that leads to a workout opens it, and is no announcement", async () => {
  await startWithNews("second@school.test");
  await open("Notifications", "announcements");
  expect([text(".title_text"), all(".notification")]).toEqual(["Announcements", []]);
  await open("Notifications");
  const opened = vi.spyOn(CONTROLLER, "goTo").mockImplementation(() => {});
  tap("button.notification");
  await vi.waitFor(() =>
    expect(opened.mock.lastCall?.[0]).toMatchObject({ view: "Resource", params: { resourceid: "51101" } }),
  );
  opened.mockRestore();
});
