/*
 * Walks through the generic edition's catalog of skills, a course's books and notes, and the
 * progress dashboard. A sign-in before each journey leads to the screen from which the helpers
 * start, and openBridge goes on from where openWorkshop ends. Two journeys also check what lasts:
 * a downloaded book without a network, and changed notes after a reload.
 */
import { expect } from "@playwright/test";
import { type App, test } from "./app";

/**
 * Needs the screen with the All Skills button, which shows after the sign-in and again after a
 * reload.
 */
async function openWorkshop(app: App): Promise<void> {
  await app.find('button:has-text("All Skills")').click();
  await app.find("#group_11").click();
  await app.find("#category_180001").click();
}

/**
 * The course opens only after its dialog has been answered with Ok.
 */
async function openBridge(app: App): Promise<void> {
  await openWorkshop(app);
  await app.find("#course_18010").click();
  await app.find('dialog button:text("Ok")').click();
}

// The arrow function returns the promise of start, so a journey doesn't begin before the sign-in
// is done.
test.beforeEach(({ app }) => app.start("student@school.test", "generic"));

test("a student reads what a skill is about, swipes to its books and reads one without a network", async ({ app }) => {
  // A frame locator is resolved at each use, so it can be made before the reader exists and serves
  // both openings.
  const reader = app.find("#ebookview-frame").contentFrame();
  await openWorkshop(app);
  await app.find("#course_info").click();
  await expect(reader.locator("canvas")).toBeVisible();
  await expect(app.find("#ebookview-frame")).toHaveJSProperty("offsetHeight", 844);
  await reader.locator("#close").click();
  await app.find("#course_18010").click();
  await app.find('dialog button:text("Ok")').click();
  await expect(app.find(".title_text")).toContainText("1. Build a Bridge");

  await app.drag(app.find("#video_image_wrapper"), -120, 0);
  const download = app.find(".ebook_detail_wrapper .download_button").first();
  await download.click();
  // The button turns into a delete button once the book is on the phone. Going offline sooner
  // would cut the download off.
  await expect(download).toHaveClass(/delete/, { timeout: 30_000 });
  await app.goOffline();
  await app.find(".ebook-title-wrapper").first().click();
  await expect(reader.locator("#place")).toHaveText("1 / 4");
  await reader.locator("#close").click();
  await expect(download).toBeVisible();

  await app.find("#quiz_tab").click();
  await expect(app.find(".quiz_list_atag")).toHaveCount(2);
  // Each Back climbs one level, from the course to the list of courses and from there to the
  // categories.
  for (const place of ["#course_18040", "#category_71"]) {
    await app.find("#back").click();
    await expect(app.find(place)).toBeVisible();
  }
});

test("a changed and a deleted note stay so after a sync and a reload; a note opens its video", async ({
  app,
  page,
}) => {
  const openNotes = async () => {
    await openBridge(app);
    // The course has to stand before its menu is opened.
    await app.find("#topic_contentpanel").waitFor();
    await app.find("#right-menu-icon").click();
    await app.find("#right-menu-notes").click();
  };
  await openNotes();
  await app.find(".notes_edit_wrapper").last().click();
  await app.find("#note_delete").click();
  await app.find('dialog button:text("Delete")').click();
  // Without first() or last() the locator must match a single note, so this click waits until the
  // other one is gone.
  await app.find(".notes_edit_wrapper").click();
  await app.find("#note_text").fill("Start at <zero>");
  await app.find("#note_done").click();

  // Set up before the sync starts, or a quick reply could be missed. The word from the new note
  // picks out the right request; requests without a body give null and count as no match.
  const synced = page.waitForResponse((reply) => reply.request().postData()?.includes("zero") ?? false);
  await app.run(({ Platform }) => Platform.startBackGroundJOB(true));
  await synced;
  await page.reload();
  await openNotes();
  // The list form asks for exactly one note, so a deleted note that came back would fail here, as
  // would angle brackets lost on the way.
  await expect(app.find(".notes_text_wrapper")).toHaveText(["00:12m Start at <zero>"]);
  await app.find(".notes_text_wrapper").click();
  const video = app.find("video");
  await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.played.length)).toBeGreaterThan(0);
  // The note stands at 00:12, so the last stretch played must end after second 11. A video that
  // began at its start would be far below that.
  expect(await video.evaluate(({ played }: HTMLVideoElement) => played.end(played.length - 1))).toBeGreaterThan(11);
});

test("the dashboard leads down to a sub-skill's activities and up again", async ({ app }) => {
  await app.find("#my_progress").click();
  await app.find('.progress_rings:has-text("Maths")').click();
  await app.find('.progress_rings:has-text("Angles and Turns")').click();
  await expect(app.find(".quiz_summary").first()).toBeVisible();
  // From the sub-skill, the first Back leads to Maths and the second to the whole progress.
  for (const title of ["Maths", "My Progress"]) {
    await app.find("#back").click();
    await expect(app.find(".title_text")).toHaveText(title);
  }
});
