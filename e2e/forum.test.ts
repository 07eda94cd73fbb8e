/*
 * Covers the forum, the blogs and the webinars, where one person's step has to reach another.
 * Several journeys therefore use two phones, app and other, signed in as different people, and go
 * back and forth between them. The helpers take the phone as an argument. Pictures go through
 * attach, which uploads one large photo and checks that the app has made it small.
 */
import { randomBytes } from "node:crypto";
import { expect } from "@playwright/test";
import { type App, test } from "./app";

/** A camera's photo: 9 MB, which the portal wouldn't take. Noise stays large in every form. */
const PHOTO = Buffer.concat([Buffer.alloc(54), randomBytes(2000 * 1500 * 3)]);
// The first 54 bytes are the header of a BMP file, and the noise after them is its pixels. Without
// a valid header the browser couldn't decode the picture.
PHOTO.write("BM");
// Offset and value of each header field: the file's size, where the pixels begin, the length of
// the second header, width and height. The last entry fills two 16-bit fields at once, 1 plane and
// 24 bits per pixel. A row takes 2000 × 3 = 6000 bytes, a multiple of 4, so it needs no padding.
// Fields left at zero mean, among other things, no compression.
for (const [at, value] of [
  [2, PHOTO.length],
  [10, 54],
  [14, 40],
  [18, 2000],
  [22, 1500],
  [26, 1 + (24 << 16)],
])
  PHOTO.writeUInt32LE(value, at);

/**
 * Expects a visible attach button; choice is the selector of the source to pick, as the screens
 * name theirs differently.
 */
async function attach(app: App, choice: string): Promise<void> {
  // The phone shows a picture only once it serves its files.
  await app.page.waitForFunction(() => navigator.serviceWorker.controller);
  await app.find(".attach_picture:visible").click();
  // Not awaited yet: the chooser opens only with the click below, and waiting here would block it.
  const chooser = app.page.waitForEvent("filechooser");
  await app.find(choice).click();
  await (await chooser).setFiles({ name: "photo.bmp", mimeType: "image/bmp", buffer: PHOTO });
  const bytes = await app.find(".attachment img").evaluate(async (photo: HTMLImageElement) => {
    // Rejects if the picture can't be shown, so a small but broken file doesn't pass.
    await photo.decode();
    return (await (await fetch(photo.src)).blob()).size;
  });
  // A slow line carries it before the request ends.
  expect(bytes).toBeLessThan(150_000);
}

const back = (app: App) => app.page.keyboard.press("Escape");
/**
 * Matches the questions on the given phone, whatever screen it shows at the time.
 */
const cards = (app: App) => app.find(".question_detail_wrapper");

test("a student asks with a photo; the teacher finds the question by the filter and answers", async ({
  app,
  other,
}) => {
  // Triples the time limit, for two phones and a large photo.
  test.slow();
  await app.start("student@school.test", "generic");
  await app.find("#forum").click();
  await expect(cards(app)).toHaveCount(10);
  // The wheel scrolls what lies under the pointer, so the pointer has to be over the list.
  await cards(app).first().hover();
  await app.page.mouse.wheel(0, 10_000);
  // This question isn't expected among the first ten; scrolling has to bring it, and only once.
  await expect(cards(app).filter({ hasText: "ends between two lines" })).toHaveCount(1);

  await app.find(".askquestion_img_wrapper").click();
  await app.find("#group_12").click();
  await app.find("#info_image").click();
  await expect(app.find("dialog")).toContainText("You can ask only 2 questions per day");
  await back(app);
  await app.find("#select_subject").selectOption({ label: "Science" });
  await app.find("#select_chapter").selectOption({ label: "Day and Night" });
  await app.find("#select_qun_src").selectOption("NCERT");
  // A paste that carries both HTML and plain text. The teacher later reads the plain text, word
  // for word, so the heading must not get in, and the quotes and the unclosed tag have to survive
  // as mere characters.
  await app.find("#question_text").evaluate((field) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData("text/html", "<h2>Pasted</h2>");
    clipboardData.setData("text/plain", 'Is the "dark" side of the moon <b>cold?');
    field.focus();
    field.dispatchEvent(new ClipboardEvent("paste", { clipboardData, cancelable: true }));
  });
  await attach(app, "#take_picture_wrapper");
  await app.find(".done_img").click();
  await expect(app.find("dialog")).toContainText("CONGRATULATIONS!");
  await back(app);
  await expect(app.find("#forum_banner")).toBeAttached();

  // The teacher starts only now, when the question has been posted.
  await other.start("teacher@school.test", "generic");
  await other.find("#forum").click();
  await other.find("#filter_image").click();
  await other.find("#cls_12").check();
  await other.find("#sub_72").check();
  await other.find("#ind_coll_52").check();
  await other.find("#fltr_aply").click();
  await expect(cards(other)).toHaveCount(3);
  // The newest question comes first, so this is the one just asked.
  await cards(other).first().click();
  await expect(other.find(".comment_question_title")).toHaveText('Is the "dark" side of the moon <b>cold?');
  // An image that failed to load has a natural width of 0.
  await expect(other.find(".comment_question_title img")).not.toHaveJSProperty("naturalWidth", 0);
  await other.find("#comments_img_wrapper").click();
  await other.find("#comment_text").fill("Only during its night.");
  await other.find(".comment_submit").click();
  await expect(other.find(".expert_ans_div_hlt")).toContainText("Anna Novak (Faculty)");
  await back(other);
  // The filter still holds after Back; the full list would show more than three.
  await expect(cards(other)).toHaveCount(3);

  await app.find("#select-myquestions").click();
  // The mark on the card leads straight to the expert's answer.
  await cards(app).filter({ hasText: "side of the moon" }).locator(".expert_mark").click();
  await expect(app.find(".expertanswer_wrapper")).toHaveText("Only during its night.");
  await back(app);
  await cards(app).filter({ hasText: "360 degrees" }).click();
  await app.find("button.replies_count").click();
  await expect(app.find(".replytocomments_wrapper")).toBeVisible();
});

test("a classmate replies, and after a reload both see the same thread, in which nothing posted runs", async ({
  app,
  other,
}) => {
  test.slow();
  // Finds the thread through the filter and waits until it can be commented on. Both phones use
  // it, the student's after the reload.
  const openThread = async (phone: App) => {
    await phone.find("#forum").click();
    await phone.find("#filter_image").click();
    for (const choice of ["#cls_12", "#sub_72", "#ind_coll_51"]) await phone.find(choice).check();
    await phone.find("#fltr_aply").click();
    await cards(phone).filter({ hasText: "Is fog a cloud?" }).locator(".open_post").click();
    await phone.find("#comments_img_wrapper").waitFor();
  };
  await app.start("student@school.test", "generic");
  // Scripts, handlers and a script link that would each log "ran" as an error, a style that would
  // hide the page, and a form, a frame and a missing picture. The words "a low one" and "More"
  // have to remain readable.
  const comment = `<p style="position:fixed" onclick="console.error('ran')">Yes, a low one.</p><style>*{display:none}</style>
    <script>console.error("ran")</script><img src="/none.png" onerror="console.error('ran')"><form><input></form>
    <iframe srcdoc="<script>console.error('ran')</script>"></iframe><a href="javascript:console.error('ran')">More</a>`;
  // Fits the browser's message for the missing picture, such as a status of 404 with none.png, but
  // not a logged "ran".
  app.expectedError = other.expectedError = /status of 40\d.*none\.png/;
  // Sent through Platform and not typed into the comment field, so that the markup goes out just
  // as written.
  await app.run(
    ({ Platform }, body) => Platform.makeHttpPostCall(`${Platform.getApiDomain()}/api/update/forumcomment`, body),
    encodeURIComponent(JSON.stringify({ op: "add", nid: "200203", comment })),
  );

  await other.start("second@school.test", "generic");
  await other.find("#mobilenum_verification_cancel").click();
  await openThread(other);
  const hostile = (phone: App) => phone.find(".comments_outer_wrapper").filter({ hasText: "a low one" });
  // A click on the words would set off the handler or the link, had they been kept.
  for (const words of ["a low one", "More"]) await hostile(other).getByText(words).click();
  await expect(
    hostile(other).locator("script, style, form, input, iframe, [style], [onclick], [onerror], [href]"),
  ).toHaveCount(0);
  await hostile(other).locator(".comment_reply_text").click();
  await other.find("#reply_text").fill("Then I have been in one!");
  await other.find(".reply_submit").click();
  // The reply is counted under its own comment.
  await expect(hostile(other).locator(".replies_count")).toHaveText("1 Replies");

  // After the reload the student's phone has to get the thread, with the classmate's reply, anew.
  await app.page.reload();
  await openThread(app);
  await hostile(app).locator(".replies_count").click();
  await expect(app.find(".replytocomments_wrapper:visible")).toContainText("Then I have been in one!");
  await expect(app.find("#count_comt")).toHaveText(await other.find("#count_comt").innerText());
});

test("a sub-skill's forum tab lists its questions, and asks about it", async ({ app }) => {
  await app.start("student@school.test", "generic");
  // Goes to the sub-skill by way of a notification, naming its course and category.
  await app.run((window) =>
    window.handleAndroidNotificationClick({
      c_type: "action",
      action_type: "course",
      action_data: { courseid: "23", cat_id: "71" },
    }),
  );
  await app.find("#selection_wrapper #forum").click();
  await expect(cards(app)).toHaveText([/two right angles/, /isosceles/]);
  await app.find(".askquestion_img_wrapper").click();
  // Asked from the sub-skill's own tab, the form already has course 23 chosen.
  await expect(app.find("#select_chapter")).toHaveValue("23");
  await expect(app.find(".title_text")).toContainText("Triangles");
});

test("blogs page by their bar, and a reply stands under its comment", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await app.find("#blogs").click();
  await expect(app.find(".blog")).toHaveCount(3);
  await app.find("#all_blogs").click();
  await app.find(".page_bar").getByText("2").click();
  await expect(app.find(".blog")).toHaveCount(2);
  await app.find(".blog").last().click();
  await app.find(".floating").click();
  await app.find("#comment_box textarea").fill("Ours had 20.");
  await attach(app, "#blogs_attach_image_wrapper");
  await app.find("#comment_box .button").click();
  await app.find(".comment [data-opens]").click();
  // Other comment boxes may be on the page but hidden, hence the visible one.
  await app.find("textarea:visible").fill("And 5 today.");
  await app.find(".comment_box:visible .button").click();
  await app.find(".fold_replies").click();
  // Compares the text as it is displayed, not as it stands in the markup.
  await expect(app.find(".replies .post_text")).toHaveText("And 5 today.", { useInnerText: true });
  await back(app);
  // Back returns to the page of the list that was left, not to the first.
  await expect(app.find(".page_bar [aria-current]")).toHaveText("2");
});

test("a link opens a question in the first forum, from where Back leads through the list home", async ({ app }) => {
  await app.start("second@school.test");
  await app.run((window) => window.callForum("https://school.test/forum?ftid=200201"));
  await expect(app.find(".title_text")).toHaveText("Question");
  await expect(app.find(".comment")).toHaveCount(4);
  // The link skipped the list, yet Back has to show it before it leads home.
  await back(app);
  await expect(app.find("#forum_skill")).toBeVisible();
  await app.find(".askquestion_img_wrapper").click();
  await app.find("#select_subject").selectOption({ label: "Science" });
  await app.find("#select_chapter").selectOption({ label: "How Plants Live" });
  await app.find("#question_text").fill("What is this leaf?");
  await attach(app, "#attach_image_wrapper");
  await app.find(".done_img").click();
  await app.find("#select-myquestions").click();
  // Only this student's questions, the new one on top.
  await expect(cards(app)).toHaveText([/What is this leaf/, /salty/, /stars/]);
  await back(app);
  await expect(app.find("#new_header")).toBeVisible();
});

test("a student who waits for a webinar is in it once the teacher starts", async ({ app, other }) => {
  const webinar = (phone: App) => phone.find(".webinar").filter({ hasText: "Angles all around us" });
  // The two sign-ins don't depend on each other, so they run side by side.
  await Promise.all([app.start(), other.start("teacher@school.test", "generic")]);
  await app.find("#hamburger_menu_icon").click();
  await app.find("#webinar").click();
  await expect(webinar(app)).toBeVisible();
  await webinar(app).getByText("Join").click();
  // Joining before the start leads to a waiting screen, and the student taps nothing more until
  // the webinar is on.
  await expect(app.find("#webinar_inactive")).toBeVisible();

  await other.find(".home_tile").filter({ hasText: "Webinar" }).click();
  await webinar(other).getByText("Start").click();
  // The teacher's Start alone has to bring this up on the student's phone.
  await expect(app.page.getByRole("dialog")).toContainText("Angles all around us");
  // Exact, since a role's name otherwise matches any button whose name contains "end".
  await other.page.getByRole("button", { name: "End", exact: true }).click();
  await expect(webinar(other)).toContainText("Completed");
  await app.page.getByRole("button", { name: "Leave" }).click();
  await expect(webinar(app)).toContainText("Completed");
  // A completed webinar can no longer be joined.
  await expect(webinar(app).locator("button")).toHaveCount(0);
});
