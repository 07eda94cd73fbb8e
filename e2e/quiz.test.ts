/*
 * Takes quizzes the way a student does, with taps on choices and the button to the next question,
 * and compares the marks in the final report. Around that it disturbs the quiz by reloads, a lost
 * network and the Back button, and checks that place and answers survive. Each journey begins with
 * a started app. Those without a network have to download their quiz first.
 */
import { expect } from "@playwright/test";
import { test } from "./app";
import { choice, download, openQuiz } from "./quizzes";

test.beforeEach(async ({ app }) => {
  await app.start();
});

test("a practice quiz goes on after a restart and ends in its report", async ({ page, app }) => {
  await openQuiz(app, "Rain, clouds and rivers");
  await app.find("#quiz_instructions .buttons button").click();
  await choice(app, "Tiny drops of water").click();
  // Impatient taps lead one question further, not two.
  await app.find("#flipQuestion").dblclick();
  await expect(app.find(".question_title")).toHaveText("Q 2/3");

  await page.reload();
  // openQuiz() calls a function of the app's window, so the app has to be up again after the
  // reload.
  await expect(app.find("#new_header")).toBeVisible();
  await openQuiz(app, "Rain, clouds and rivers");
  // No start button is pressed this time: the quiz must open at the question where it was left.
  await expect(app.find(".question_title")).toHaveText("Q 2/3");
  // This question has several right answers, and each is chosen before moving on.
  for (const text of ["Rain", "Snow", "Hail"]) await choice(app, text).click();
  await app.find("#flipQuestion").click();
  await choice(app, "False").click();
  await app.find("#flipQuestion").click();
  await expect(app.find("#quiz_wrapper")).toContainText("You got 4 of 5 marks.");
  await app.find("#back").click();
  await expect(app.find("#new_header")).toBeVisible();
});

test("a downloaded quiz is taken without a network and reaches the portal afterwards", async ({ app }) => {
  // Returns once the quiz is on the phone. Going offline any earlier would cut the download short.
  await download(app, "Name the fraction");
  await app.goOffline();
  await openQuiz(app, "Name the fraction");
  await app.find("#quiz_instructions .buttons button").click();
  const picture = app.find(".question_body img");
  // A picture that failed to load has a natural width of 0, so this shows that the image came
  // along with the download.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await choice(app, "3/4").click();
  await app.find("#flipQuestion").click();
  for (const text of ["2/8", "1/4"]) await choice(app, text).click();
  await app.find("#flipQuestion").click();
  await choice(app, "True").click();
  await app.find("#flipQuestion").click();
  await expect(app.find("#quiz_wrapper")).toContainText("You got 4 of 4 marks.");

  // Asks the phone for the results of the current user and takes the id of the last one. The
  // answers of the platform are JSON text, hence the parsing inside the page.
  const latest = () =>
    app.run((window) => {
      const { uid } = JSON.parse(window.Platform.getObjectProperty("currentuser", 1, "content"));
      return JSON.parse(window.Platform.getQuizResultsByUid("", uid)).quiz_result.at(-1).result_id;
    });
  // Without a network the result carries a temporary id. It must be seen before going online,
  // where a purely numeric one takes its place.
  expect(await latest()).toContain("temp_quiz_");
  await app.goOnline();
  await expect.poll(latest).toMatch(/^\d+$/);
});

test("a wrong answer brings a hint and a video that explains it, above the quiz", async ({ app }) => {
  // The void drops whatever the handler returns, so nothing has to be carried out of the page.
  const back = () => app.run((window) => void window.handleBackClick());
  await openQuiz(app, "Which triangle is it?");
  await expect(app.find("#quiz_instructions")).toBeVisible();
  // Back on the instructions leaves the quiz before it has begun, so it is opened a second time
  // below.
  await back();
  await expect(app.find("#new_header")).toBeVisible();

  await openQuiz(app, "Which triangle is it?");
  await app.find("#quiz_instructions .buttons button").click();
  await choice(app, "Isosceles").click();
  await app.find("#flipQuestion").click();
  await choice(app, "Obtuse").click();
  await app.find("#flipQuestion").click();
  await expect(app.find(".slide_show")).toContainText("Equal angles mean equal sides.");
  await app.find(".flipQuestion_showanswer").click();
  const video = app.find("#solution_embed_wrapper video");
  await expect.poll(() => video.evaluate((player: HTMLVideoElement) => player.currentTime)).toBeGreaterThan(14);
  // With the video open, Back must close only that. The quiz beneath stays at the second question,
  // with the wrong choice still marked.
  await back();
  await expect(video).toHaveCount(0);
  await expect(app.find(".question_title")).toHaveText("Q 2/3");
  await expect(choice(app, "Obtuse")).toHaveClass(/wrongAnswer/);
});

test("a downloaded quiz of every kind is answered by finger on a small phone, without a network", async ({
  page,
  app,
}) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await download(app, "Match, sort and write");
  await app.goOffline();
  await openQuiz(app, "Match, sort and write");
  await app.find("#selectedQuizLang").selectOption("English");
  await app.find("#quiz_instructions .buttons button").click();
  // Looked up anew at each use, so the same name stands for the text field or the list of
  // whichever question is shown.
  const field = app.find("#edit-tries");
  // Boxes are counted from 0 across the whole question and tapped one after the other.
  const tick = async (...boxes: number[]) => {
    for (const box of boxes) await app.find(".question label:has(input)").nth(box).tap();
  };
  // One entry for each question, in the quiz's order: the place in this list decides which
  // question an answer is given to.
  const answers = [
    async () => {
      // Each row opens its own list of sizes, so the size is looked for in the visible one only.
      for (const [row, size] of ["90°", "180°", "360°"].entries()) {
        await app.find(".user_option").nth(row).tap();
        await app.find(".match_options:visible").getByText(size).tap();
      }
    },
    async () => {
      // A sideways swipe that starts on the question's content. It must not turn to another
      // question, which the loop checks after each answer.
      await app.drag(app.find(".slide").first(), -150, 0);
      await app.putInOrder(["One eighth", "One quarter", "One half", "Three quarters"]);
    },
    () => tick(0, 2, 3, 7),
    async () => {
      // The table is swiped after ticking, so the ticks also have to outlast the movement.
      await tick(0, 1, 3, 5, 7, 8);
      await app.drag(app.find(".matrix_table"), -150, 0);
    },
    async () => {
      await field.fill("IX");
      await app.drag(field, -150, 0);
    },
    () => field.fill("Hexagon"),
    () => field.selectOption("07"),
    () => field.selectOption("Triangle"),
    () => tick(4, 17),
    async () => {
      const key = (label: string) => app.find(".keypad").getByText(label, { exact: true });
      // Quick fingers, beside the middle.
      await key("5").tap({ position: { x: 40, y: 8 } });
      await key("8").tap({ position: { x: 40, y: 36 } });
      await expect(field).toHaveValue("58");
      // The spread splits the text into single keys: Clear wipes the 58, then "-", "5", "." and
      // "5" are tapped in turn.
      for (const label of ["Clear", ..."-5.5"]) await key(label).tap();
    },
    () => field.fill("A door"),
    async () => {
      await field.fill("Nothing would be left for the third angle.");
      // Reloading without a network makes some requests fail, and the browser logs them with this
      // text.
      app.expectedError = /net::ERR/;
      await page.reload();
      await app.find("#new_header").waitFor();
      // The quiz must come back at this last question with the typed sentence in place, although
      // it was not yet sent on.
      await openQuiz(app, "Match, sort and write");
      await expect(field).toHaveValue("Nothing would be left for the third angle.");
    },
  ];
  // Place 0 belongs to "Q 1/12". The title is checked before and after the answer, so only the
  // button may lead on.
  for (const [place, answer] of answers.entries()) {
    await expect(app.find(".question_title")).toHaveText(`Q ${place + 1}/12`);
    await answer();
    await expect(app.find(".question_title")).toHaveText(`Q ${place + 1}/12`);
    await app.find("#flipQuestion").click();
  }
  await expect(app.find("#quiz_wrapper")).toContainText("You got 19 of 22 marks.");
});
