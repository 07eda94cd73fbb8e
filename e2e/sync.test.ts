import { spawn } from "node:child_process";
import { expect } from "@playwright/test";
import { test as base } from "./app";

/** The school changes here, so the journey has a portal of its own. */
const test = base.extend({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads a fixture's needs from this pattern
  async baseURL({}, use) {
    const server = spawn(process.execPath, ["dist/server.js"], { env: { PORT: "0", PORTAL_FAULTS: "1" } });
    await use(
      await new Promise<string>((listening, failed) => {
        server.on("exit", failed).stdout.once("data", (text) => listening(/http:\S+/.exec(text)?.[0] ?? ""));
      }),
    );
    server.kill();
  },
});

test("a phone that was set up from the network fetches a new workout, also across a reload", async ({ page, app }) => {
  test.slow();
  await page.goto("/?start=networkbootstrap");
  await app.signIn("student@school.test");
  await app.find("#new_header").waitFor();

  const stored = await app.run(({ Platform }) => Platform.getObjectProperty("module", "221", "content"));
  const [first, ...others] = JSON.parse(stored).workout;
  const workout = { nid: "210100", title: "Angles at home", type: "html", filetype: "html", source: "Upload", url: "" };
  const data = {
    workouts: [{ ...workout, description: "Look around.", thumbnail_filename: "pictures/reading.svg" }],
    modules: [{ nid: "221", workout: [first, workout.nid, ...others] }],
  };
  expect((await page.request.post("/school", { data })).ok()).toBe(true);

  await app.find("#hamburger_menu_icon").click();
  await app.find('.homemenu_li:has-text("Update Content")').click();
  await expect(page.getByText("Your content is up to date.")).toBeVisible();
  await page.reload();
  await app.find("#resume_icon").waitFor();
  const ids = () => app.run(({ Platform }) => Platform.getRelationsOfType("module", "221", "workout"));
  await expect.poll(ids, { timeout: 60_000 }).toBe(JSON.stringify(data.modules[0].workout));

  await app.find("#resume_icon").click();
  await app.find('.week:has-text("Angles and Turns")').click();
  await expect(app.find("#chapter_item_wrapper_210100 .W2")).toBeVisible();
});
