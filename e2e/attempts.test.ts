/*
 * Takes a quiz offline in one tab while its storage refuses to commit, then closes that tab and
 * lets a second one take over. The portal's count of results, read before and after, shows whether
 * the attempt arrived and whether a later update sent it twice.
 */
import { expect } from "@playwright/test";
import { App, test } from "./app";
import { download, takeQuiz } from "./quizzes";

const QUIZ = "Which triangle is it?";
const ANSWERS = [["Isosceles"], ["Right", "Isosceles"], ["True"]];

/** Nothing while the portal can't be reached. */
function countAtPortal(app: App): Promise<number | undefined> {
  // The function goes into the page as text, so it can't use variables of this file. The reply is
  // JSON whose `data` is JSON again, hence two parses.
  return app.run(({ Platform }) => {
    const reply = Platform.makeHttpGetCall(`${Platform.getPortalDomain()}/api/phone/content`);
    return reply ? JSON.parse(JSON.parse(reply).data).quizResults.length : undefined;
  });
}

test("an attempt outlives full storage, a second tab and a restart of the portal, and is there once", async ({
  app,
  page,
  context,
  portal,
}) => {
  test.slow();
  app.expectedError = /net::ERR/;
  await app.start();
  const before = Number(await countAtPortal(app));
  await download(app, QUIZ);
  const second = new App(await context.newPage());
  await second.page.goto("/");
  await expect(second.page.locator("#elsewhere")).toBeVisible();

  await page.bringToFront();
  await app.goOffline();
  // The browser doesn't weigh small writes against a quota that has just changed, so they are refused by hand.
  await page.evaluate("IDBTransaction.prototype.commit = IDBTransaction.prototype.abort");
  await takeQuiz(app, QUIZ, ANSWERS);
  await expect(page.locator("#toast")).toContainText("storage is full");
  await page.close();

  // The second tab shows the app only now that the first is gone.
  await expect(second.find("#new_header")).toBeVisible();
  await context.setOffline(false);
  // Polled, because the count is undefined until the portal is reached and the attempt may arrive
  // later.
  await expect.poll(() => countAtPortal(second)).toBe(before + 1);
  await portal.restart();
  await second.page.reload();
  await second.find("#new_header").waitFor();
  await second.run(({ Platform }) => Platform.updateContent());
  await expect(second.page.locator("#toast")).toContainText("up to date");
  // An attempt sent again and stored twice would make this `before + 2`.
  expect(await countAtPortal(second)).toBe(before + 1);
});
