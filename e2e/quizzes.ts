/*
 * Helpers for journeys that take quizzes: find one by its title among the phone's activities, open
 * or download it, and choose answers. The code given to app.run() works inside the page and sees
 * only its arguments, so titles are passed in.
 */
import { expect, type Locator } from "@playwright/test";
import type { App } from "./app";

/** Opens a quiz as a notification does. */
export async function openQuiz(app: App, title: string): Promise<void> {
  await app.run((window, wanted) => {
    const { activity } = JSON.parse(window.Platform.getObjectsOfType("activity"));
    const quiz = activity.find((record: { title: string }) => record.title === wanted);
    const notification = { c_type: "action", action_type: "quiz", action_data: { quiz: quiz.nid } };
    window.handleAndroidNotificationClick(notification);
  }, title);
}

export async function download(app: App, quiz: string): Promise<void> {
  // Polled until the file is there. A download is requested only in the state "Not Available", so
  // one that is under way isn't asked for again.
  const isDownloaded = () =>
    app.run((window, wanted) => {
      const { activity } = JSON.parse(window.Platform.getObjectsOfType("activity"));
      const { nid, changed } = activity.find(({ title }: { title: string }) => title === wanted);
      const { filestatus } = JSON.parse(window.Platform.isContentAvailable(nid, changed, 480, "hybrid", "activity"));
      if (filestatus === "Not Available") {
        const serverurl = `${window.Platform.getPortalDomain()}/api/downloadactivity?quizid=${nid}&auth=true`;
        const localurl = `video/${nid}/${nid}_${changed}.zip`;
        const request = { objectid: nid, objecttype: "resource", type: "content", youtubeid: changed, message: "" };
        window.Platform.downloadFile(JSON.stringify({ ...request, serverurl, localurl }));
      }
      return filestatus === "Available";
    }, quiz);
  await expect.poll(isDownloaded).toBe(true);
}

/**
 * Matches part of the text and ignores case, so a short text may fit more than one choice.
 */
export const choice = (app: App, text: string): Locator => app.find(".choice").filter({ hasText: text });

/** Chooses the right answers to a whole quiz, question by question. */
export async function takeQuiz(app: App, title: string, answers: string[][]): Promise<void> {
  await openQuiz(app, title);
  await app.find("#quiz_instructions .buttons button").click();
  // The number of answer lists must equal the number of questions, as it is compared with the
  // title.
  for (const [place, texts] of answers.entries()) {
    await expect(app.find(".question_title")).toHaveText(`Q ${place + 1}/${answers.length}`);
    for (const text of texts) await choice(app, text).click();
    await app.find("#flipQuestion").click();
  }
  // The \1 repeats the first number: "4 of 4" passes and "3 of 4" doesn't, whatever the total is.
  await expect(app.find("#quiz_wrapper")).toContainText(/You got (\d+) of \1 marks\./);
}
