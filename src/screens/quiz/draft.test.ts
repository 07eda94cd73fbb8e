import { beforeEach, expect, test, vi } from "vitest";
import { open, reopenApp, startSignedIn } from "../../../test/app";
import { found, message, press, tap } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { begin, openQuiz, quizCalled, shown } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { begunAttempts, saveAttempt, storedAttempts } from "../../services/quiz/attempt-calls";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariable("previousView", undefined);
  const essay = { type: "long_answer", language: [], max_score: 1 };
  answer(
    "/api/getquestionsforactivity",
    ["91", "92", "93"].map((nid) => ({ ...essay, nid })),
  );
});

const STORY = "Once upon a time";
const box = () => found(document.querySelector("textarea"), "a field for a long answer");
const hidePage = () => document.dispatchEvent(new Event("visibilitychange"));

function write(text: string): void {
  box().value = text;
  box().dispatchEvent(new Event("input", { bubbles: true }));
}

async function leaveOffline(): Promise<void> {
  phone.online = false;
  CONTROLLER.onBack();
  await vi.waitFor(() => press("OK"));
  await vi.waitUntil(() => message().includes("was not submitted"));
  press("OK");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  phone.online = true;
}

test.each<[string, string, (nid: string) => unknown, "TestSeries"?]>([
  ["a pause", "Name the fraction", (nid) => vi.waitUntil(() => begunAttempts(nid).length > 0)],
  ["the page being hidden", "Triangles test", hidePage],
  ["leaving", "Triangles test", () => open("HomePage")],
  ["leaving a series, whose tests the portal knows", "Triangles test", () => open("HomePage"), "TestSeries"],
  ["leaving a series as the network has gone", "Triangles test", leaveOffline, "TestSeries"],
])(
  "what is written is there again after %s, and counts for nothing yet: %s",
  async (_end, title, end, previousView) => {
    CONTROLLER.setVariable("previousView", previousView);
    const quiz = quizCalled(title);
    const attempts = storedAttempts(quiz.nid);
    await begin(quiz);
    await shown("1/3");
    write(STORY);
    await end(quiz.nid);
    expect([storedAttempts(quiz.nid), Platform.uploadQuiz()]).toEqual([attempts, false]);
    expect(JSON.stringify(phone.requests)).not.toContain(STORY);

    await reopenApp();
    CONTROLLER.setVariable("previousView", previousView);
    await openQuiz(quiz);
    await shown("1/3");
    expect(box().value).toBe(STORY);
    press("Next");
    await shown("2/3");
    expect(storedAttempts(quiz.nid).at(-1)?.[0]?.question_result).toMatchObject({ user_answer: STORY, is_skipped: 0 });
  },
);

test("a later answer, which another phone may have sent, isn't replaced by an older draft", async () => {
  const quiz = quizCalled("Name the fraction");
  await begin(quiz);
  await shown("1/3");
  write(STORY);
  hidePage();
  const [attempt] = begunAttempts(quiz.nid);
  const draft = found(attempt.draft, "a draft");
  const later = { ...draft, user_answer: "The end", answer_timestamp: draft.answer_timestamp + 1 };
  saveAttempt({ ...attempt, 0: { question_result: later } });
  await reopenApp();
  await openQuiz(quiz);
  await shown("2/3");
});

test("a draft goes with its answer, or when it is deleted", async () => {
  const quiz = quizCalled("Name the fraction");
  await begin(quiz);
  await shown("1/3");
  write(STORY);
  hidePage();
  write("");
  hidePage();
  expect(begunAttempts(quiz.nid)).toEqual([]);
  write(STORY);
  hidePage();
  tap(".flipQuestion_clearresponse");
  await vi.waitUntil(() => begunAttempts(quiz.nid).length === 0);

  write(STORY);
  hidePage();
  press("Next");
  // Whoever writes on before the next question stands has handed in this one.
  write("Too late");
  hidePage();
  await shown("2/3");
  // The phone's clock was an hour ahead.
  const attempt = begunAttempts(quiz.nid)[0];
  const taken = found(attempt[0]?.question_result, "an answer");
  saveAttempt({ ...attempt, 0: { question_result: { ...taken, answer_timestamp: Date.now() + 3_600_000 } } });
  await reopenApp();
  await openQuiz(quiz);
  await shown("2/3");
  expect(box().value).toBe("");
  press("Previous");
  await shown("1/3");
  write(`${STORY}, and so on`);
  hidePage();
  await reopenApp();
  await openQuiz(quiz);
  await shown("1/3");
  expect(box().value).toBe(`${STORY}, and so on`);
});
