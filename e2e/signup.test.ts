/*
 * Follows students who are not simply signing in: one who registers, one who resets the app and
 * has forgotten the password, and one who comes back from another sign-in page with made-up
 * parameters. The first journey builds on itself, as the address and password typed at
 * registration are used again at its end without a network.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("a new student chooses class and stream, watches a video and signs in again offline", async ({ app, page }) => {
  // The last ten digits of the time in milliseconds, so that runs don't register the same number:
  // 1712345678901 gives 2345678901.
  const number = String(Date.now()).slice(-10);
  const address = "mia+maths@riverside.school";
  await page.goto("/?edition=generic");
  await app.find("#signin_terms").click();
  await expect(app.find("#terms_and_conditions_text h3")).toHaveCount(17);
  await app.find("#ok_wrapper").click();
  await app.find("#register").click();
  await app.find("#register_firstname").fill("Mia");
  await app.find("#register_grade").selectOption({ label: "6" });
  await app.find("#register_parent_name").fill("Lena Berg");
  // The country code and the spaces make this number invalid. The message is expected once the
  // next field is being filled.
  await app.find("#register_parent_num").fill("+91 98765 43210");
  await app.find("#register_password").fill('my "word"');
  await expect(app.find("#error-div")).toHaveText("Please provide a valid mobile number.");
  await app.find("#register_parent_num").fill(number);
  // Leaving the number's field makes the form propose an address from it. The proposal is checked
  // first and then overwritten, so the student's own address has to win.
  await app.find("#register_password").focus();
  await expect(app.find("#register_email")).toHaveValue(`${number}@school.test`);
  await app.find("#register_email").fill(address);
  await app.find("#register_submit").click();
  await app.find(".class_choice").getByText("Class 6").click();
  await app.find(".class_choice").getByText("Science").click();

  await app.find("#mobilenum_verification_cancel").click();
  await app.find(".home_tile").getByText("My Subskills").click();
  await app.find(".course").filter({ hasText: "Water" }).click();
  await app.find("#chapter_content_wrapper .item_row .row").first().click();
  // The video has to be there before the network goes.
  await app.find("video").waitFor();

  await app.goOffline();
  app.expectedError = /net::ERR/;
  await page.reload();
  await app.find("#menu").click();
  await app.find("#Logout").click();
  // The plus sign in the address and the quotes and space in the password must survive
  // registration and storage unchanged, or this offline sign-in fails.
  await app.signIn(address, 'my "word"');
  await expect(app.find("#menu_greeting")).toContainText("Hi! Mia,");
});

test("a reset leads to the welcome page, and a forgotten password goes to the parent", async ({ app }) => {
  await app.start(undefined, "generic");
  await app.find("#menu").click();
  await app.find("#rest_app").click();
  await app.find("dialog").getByText("OK").click();
  await app.find("#welcome_signin").click();
  await app.find("#signin_fgp").click();
  await app.find("#signin_fgp_input").fill("student@school.test");
  await app.find("#signin_fgp_submit").click();
  // The parent's address is shown with only the first and last two letters of its name.
  await expect(app.find("dialog")).toContainText("ma**********er@school.test");
});

for (const edition of ["shipped", "generic"]) {
  test(`a forged return from the firm's page signs nobody into the ${edition} edition`, async ({ app, page }) => {
    await page.goto(`/?edition=${edition}`);
    await app.find("#signin_submit").waitFor();
    // Runs in the app's own window and replaces its page, as a return from another page would.
    await app.run((window) =>
      window.location.replace("/pages/index.html?samlLogin=true&timestamp=1&email=sam@quorvel.test"),
    );
    await expect(app.find("#saml_error")).toContainText("Unauthorized user");
    await app.find("#retry_login").click();
    await expect(app.find("#signin_submit")).toBeVisible();
  });
}
