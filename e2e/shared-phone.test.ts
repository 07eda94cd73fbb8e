/*
 * Lets several students use one phone in turn, online and offline, and checks that each keeps what
 * is theirs. The helpers walk through the app's screens as a student would, while attemptsOf asks
 * the portal directly, so a count doesn't depend on what the phone shows. The order of the
 * sign-ins matters: whoever is to get in offline has signed in online earlier in the same journey.
 * Each journey signs one student out before the next one signs in.
 */
import { type APIRequestContext, expect } from "@playwright/test";
import { type App, test } from "./app";
import { download, takeQuiz } from "./quizzes";

const ROSA = "student@school.test";
const TOM = "second@school.test";
const SAM = "sam@quorvel.test";
const QUIZ = "Rain, clouds and rivers";
const ANSWERS = [["Tiny drops"], ["Rain", "Snow", "Hail"], ["True"]];

const openMore = (app: App) => app.find("#hamburger_menu_icon").click();
const home = (app: App) => app.find("#new_header, #home_header");

/** Only the portal tells the profile. */
async function openProfile(app: App): Promise<void> {
  await openMore(app);
  await app.find(".open_profile").first().click();
}

async function logOut(app: App): Promise<void> {
  await openMore(app);
  await app.find("#Logout").click();
  await app.find("#signin_submit").waitFor();
}

/**
 * Waits for either edition's home header, so it suits only a sign-in that is expected to succeed.
 */
async function signIn(app: App, email: string): Promise<void> {
  await app.signIn(email);
  await home(app).waitFor();
}

async function takeQuizAndLeave(app: App): Promise<void> {
  await takeQuiz(app, QUIZ, ANSWERS);
  await app.find("button[aria-label=Back]").click();
}

/** How many attempts the portal holds of a student, as any phone of his would get them. */
async function attemptsOf(request: APIRequestContext, email: string): Promise<number> {
  // Both requests carry this header. The content then comes as JSON text inside the reply's data
  // field, which is why it is parsed a second time below.
  const headers = { "portal-envelope": "1" };
  const data = { email, password: "learn2026" };
  const { session } = await (await request.post("/api/login/user", { headers, data })).json();
  const authorization = `Bearer ${session}`;
  const reply = await request.get("/api/phone/content", { headers: { ...headers, authorization } });
  return JSON.parse((await reply.json()).data).quizResults.length;
}

test("two students share a phone, online and offline, and each account ends with its own", async ({ app, request }) => {
  const attempts = () => Promise.all([attemptsOf(request, ROSA), attemptsOf(request, TOM)]);
  // The counts from before the journey. The later checks compare against these, so attempts that
  // the portal already holds do no harm.
  const [rosas, toms] = await attempts();
  await app.start(ROSA);
  await logOut(app);
  await signIn(app, TOM);
  await download(app, QUIZ);

  await app.goOffline();
  await takeQuizAndLeave(app);
  // As a package does.
  const hidden = app.page.frameLocator("#hatch.ready").locator("html");
  // Written while Tom is signed in. Once Rosa has signed in, the frame's storage must be empty.
  await hidden.evaluate(() => localStorage.setItem("name", "Tom"));
  await logOut(app);
  await signIn(app, ROSA);
  expect(await hidden.evaluate(() => localStorage.length)).toBe(0);
  await takeQuizAndLeave(app);
  await app.goOnline();
  await openProfile(app);
  await expect(app.find("#users_firstname")).toHaveValue("Rosa");
  // Both took the quiz offline, but only Rosa is signed in when the network returns. Her count
  // rises by one, and Tom's stays as it was until he signs in again.
  await expect.poll(attempts).toEqual([rosas + 1, toms]);
  await app.find("button[aria-label=Back]").click();
  await logOut(app);
  await signIn(app, TOM);
  await expect.poll(attempts).toEqual([rosas + 1, toms + 1]);
  await openProfile(app);
  await expect(app.find("#users_firstname")).toHaveValue("Tom");
});

for (const edition of ["shipped", "generic"] as const) {
  test(`the end of one student's session keeps no other out, ${edition} edition`, async ({ app, page }) => {
    await app.start(ROSA, edition);
    await logOut(app);
    await signIn(app, SAM);
    // Goes out with every later request of the page, until the empty set of headers below replaces
    // it.
    await page.setExtraHTTPHeaders({ "portal-fault": "session" });
    await openProfile(app);
    await expect(app.find("#signin_email")).toHaveValue(SAM);
    await page.setExtraHTTPHeaders({});
    // With visible set to false this expects the opposite, so in the shipped edition the register
    // button must not show.
    await expect(app.find("#register")).toBeVisible({ visible: edition === "generic" });

    await app.goOffline();
    // The app's own signIn, as the helper above would wait for a home screen that Sam must not
    // reach here.
    await app.signIn(SAM);
    await expect(app.find("#error-div")).toHaveText("Internet is required.");
    await signIn(app, ROSA);
    await app.goOnline();
    await openProfile(app);
    await expect(app.find("#header_wrapper")).toContainText("My Profile");
    await app.find("button[aria-label=Back]").click();
    await logOut(app);
    await signIn(app, SAM);
  });
}
