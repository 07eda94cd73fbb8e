/*
 * Adds workouts to a module on the portal and checks when a phone that fetched its content over
 * the network gets them. The first one is added while a handler of the page is missing, so it
 * arrives only after a reload; the second arrives without one. The order of the two shows in the
 * week's list at the end.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("a phone that was set up from the network gets new workouts through the app's handlers", async ({ page, app }) => {
  test.slow();
  const workouts = async (): Promise<string[]> =>
    JSON.parse(await app.run(({ Platform }) => Platform.getRelationsOfType("module", "221", "workout")));
  const addAndUpdate = async (nid: string): Promise<void> => {
    const kind = { type: "html", filetype: "html", source: "Upload", url: "", thumbnail_filename: "pictures/web.svg" };
    const data = {
      workouts: [{ ...kind, nid, title: "Angles at home", description: "Look around." }],
      modules: [{ nid: "221", workout: (await workouts()).toSpliced(1, 0, nid) }],
    };
    await expect(await page.request.post("/school", { data })).toBeOK();
    await app.find("#hamburger_menu_icon").click();
    await app.find('.homemenu_li:has-text("Update Content")').click();
    await expect(page.getByText("Your content is up to date.")).toBeVisible();
  };
  await page.goto("/?start=networkbootstrap");
  await app.signIn("student@school.test");
  await app.find("#new_header").waitFor();

  // The phone alone brings nothing, and keeps the event for the next page.
  await app.run((window) => Reflect.deleteProperty(window, "doSetTimeout"));
  await addAndUpdate("210100");
  // Checked at once and not polled, since the update has already been reported as done.
  expect(await workouts()).not.toContain("210100");
  await page.reload();
  await app.find("#new_header").waitFor();
  await expect.poll(workouts, { timeout: 60_000 }).toContain("210100");

  await addAndUpdate("210101");
  await expect.poll(workouts, { timeout: 60_000 }).toContain("210101");
  await page.keyboard.press("Escape");
  await app.find("#resume_icon").click();
  await app.find('.week:has-text("Angles and Turns")').click();
  // Both went in at the second place, the later one pushing the earlier one back: [a, 210100]
  // became [a, 210101, 210100]. So 210101 is W2 and 210100 is W3.
  await expect(app.find("#chapter_item_wrapper_210101 .W2")).toBeVisible();
  await expect(app.find("#chapter_item_wrapper_210100 .W3")).toBeVisible();
});
