/*
 * Checks that hasty input does no harm. The first test touches twice in places where the first
 * touch changes what lies under the finger. The second uses slowDown to stretch the calls to the
 * portal, so that a key can be pressed while an answer is still on its way. slowDown returns its
 * list at once and goes on filling it, which is why the list is read at the very end.
 */
import { expect } from "@playwright/test";
import { type App, pause, test } from "./app";

/** From now on the portal takes its time. Gives the addresses to which something is sent. */
async function slowDown(app: App): Promise<string[]> {
  const sent: string[] = [];
  await app.page.context().route("**/api/**", async (route) => {
    if (route.request().method() === "POST") sent.push(new URL(route.request().url()).pathname);
    await pause(600);
    await route.continue();
  });
  return sent;
}

test("a second touch hits nothing that the first has drawn, but counts where it is meant", async ({ page, app }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await app.start();
  await app.find(".titlelogo_points").click();
  // The second touch falls on the dialog that the first has opened. It must neither confirm nor
  // close it.
  await app.touchTwice(app.find(".redeem_goodie:enabled").first());
  await expect(app.find("dialog")).toContainText("Redeem 150 points");
  await app.find("dialog").getByText("No", { exact: true }).click();

  await app.find("#back").click();
  await app.find("#resume_icon").click();
  const next = app.find("#weeklycourse_selection2_number");
  await expect(next).toHaveText("2");
  // Two quick touches move the number by one step, from 2 to 1 here and back to 2 below.
  await app.touchTwice(app.find("#right_arrow"));
  await expect(next).toHaveText("1");
  await app.touchTwice(app.find("#left_arrow"));
  await expect(next).toHaveText("2");

  await app.find('.week:has-text("Triangles")').click();
  await app.find("#resource_23108").click();
  await app.find("#quiz_instructions .buttons button").click();
  for (const number of [1, 2, 3]) {
    await expect(app.find(".question_title")).toHaveText(`Q ${number}/4`);
    await app.find("#flipQuestion").click();
  }
  await expect(app.find(".question_title")).toHaveText("Q 4/4");
  // Submit lies where Next was.
  await app.touchTwice(app.find("#flipQuestion"));
  // The summary must still stand. A second touch that counted would have handed in the quiz.
  await expect(app.find(".summary_choice")).toHaveCount(4);
});

test("on a slow line a second Enter sends nothing, and an early Back leaves no indicator", async ({ page, app }) => {
  await app.start("student@school.test", "generic");
  await app.find("#forum").click();
  await app.find(".question_detail_wrapper").first().click();
  await app.find("#comments_img_wrapper").click();
  await app.find("#comment_text").fill("Once!");
  await app.find(".comment_submit").focus();
  const sent = await slowDown(app);
  // Not awaited, so that the second Enter can follow after 200 ms, well within the 600 ms for
  // which the first comment is held up.
  const first = page.keyboard.press("Enter");
  await pause(200);
  await Promise.all([first, page.keyboard.press("Enter")]);
  await expect(app.find(".comment").filter({ hasText: "Once!" })).toHaveCount(1);

  await page.keyboard.press("Escape");
  await expect(app.find("#forum_banner")).toBeAttached();
  await page.keyboard.press("Escape");
  await app.find(".home_tile").filter({ hasText: "My Challenges" }).click();
  await expect(app.find("#header_wrapper")).toContainText("My Challenges");
  // Proves that the list is still loading when Escape is pressed. Without it the test could pass
  // with nothing under way.
  await expect(page.locator("#progress")).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(app.find("#home_header")).toBeVisible();
  await expect(page.locator("#progress")).toBeHidden();
  // Other posts may go out meanwhile, so just the comments are counted.
  expect(sent.filter((path) => path.endsWith("forumcomment"))).toHaveLength(1);
});
