/*
 * Plays timed quiz games between two app instances and checks that both see the same course and
 * outcome. The players' pages join one clock before their apps start, and the tests then steer
 * game time with stopIn, pass and until. openCard takes a player to a game, awaitStart brings the
 * players to its first question, and from there answer and nextQuestion alternate. The order
 * matters, because awaitStart and nextQuestion read the remaining seconds off the screen and let
 * that much go by. The last test needs no clock and follows a link to its game.
 */
import { expect } from "@playwright/test";
import type { App } from "./app";
import { type SharedClock, test } from "./shared-clock";

test.describe.configure({ timeout: 150_000 });

const HOUR = 3_600_000;

async function openCard(app: App, clock: SharedClock, title: string): Promise<void> {
  await app.find(".open_challenge").filter({ hasText: title }).click();
  // Which of the three turns up depends on how far the game is, so the selector list accepts the
  // countdown, the cooldown overlay or a result.
  await clock.until(app.find("#quiz_game_start_timer, #cooldown_overlay, .own_result"));
}

/** Waits on the challenge's details for the game, and there for its first question. */
async function awaitStart(players: App[], clock: SharedClock): Promise<void> {
  // The part before the first colon is dropped and one player's timer stands for both. With
  // "00:03:20" this gives 3 and 20, so 3 * 60 + 20 - 13 = 187 seconds pass next, and 13 are left.
  const [, minutes, seconds] = (await players[0].find("#quiz_game_start_timer").innerText()).split(":").map(Number);
  await clock.pass(minutes * 60 + seconds - 13);
  for (const player of players) await expect(player.find("#cooldown_overlay")).toBeVisible();
  // Both attempts have reached the portal when the phones ask who plays.
  await Promise.all([...players.map(({ page }) => page.waitForResponse(/activity\/start/)), clock.pass(6)]);
  // With the 6 seconds before, this uses up 10 of the 13 that were left. About 3 remain for
  // nextQuestion to read off the counter.
  await clock.pass(4);
  for (const player of players) await expect(player.find("#cool_down_stats")).toContainText("Total Players : 2");
  await nextQuestion(players, clock, "Q 1/3");
}

/** The question comes to all within two seconds. */
async function nextQuestion(players: App[], clock: SharedClock, title: string): Promise<void> {
  const left = await Promise.all(players.map((player) => player.find("#cooldown_timer .counter_text").innerText()));
  // The two counters are read one after the other and may differ by a second. With 3 and 2 the
  // check holds and 3 seconds pass, so the question has come to the slower player too.
  const [first, last] = [Math.min(...left.map(Number)), Math.max(...left.map(Number))];
  expect(last - first).toBeLessThanOrEqual(1);
  await clock.pass(last);
  for (const player of players) await expect(player.find(".question_title")).toHaveText(title);
}

async function answer(app: App, option: string): Promise<void> {
  // hasText also matches parts of a longer text, so several choices can fit. last() settles on
  // one, where a click on several would throw.
  await app.find(".choice").filter({ hasText: option }).last().click();
  await app.find("#flipQuestion").click();
}

test("two students play one game, also with a clock that is an hour ahead, and see the same ranks", async ({
  app,
  other,
  clock,
}) => {
  const players = [app, other];
  await clock.join(app.page);
  await clock.join(other.page, HOUR);
  await Promise.all([app.start(), other.start("second@school.test")]);
  for (const player of players) await player.find(".games_link").click();
  await expect(app.find(".challenge_card strong")).toHaveText([
    "Animal Dash",
    "Number Sprint",
    "Last One Standing",
    "Lightning Maths",
    "Perfect Run",
    "World Quiz",
  ]);
  await expect(other.find(".challenge_card")).toHaveCount(4);
  // awaitStart reads the time that is left from the screen, so this number can change without a
  // change there, as long as more than 13 seconds remain on the timer.
  await clock.stopIn(230);
  for (const player of players) await openCard(player, clock, "Number Sprint");
  await awaitStart(players, clock);

  // Without a choice the button must bring up the dialog and not send an empty answer. The dialog
  // is closed again before the real answer, as it lies over the question.
  await other.find("#flipQuestion").click();
  await expect(other.find("#alert_dialog")).toContainText("Please answer to continue");
  await other.find("#alert_dialog .button").click();
  // Tom answers 4 seconds of game time ahead of Rosa. Both end with 3/4, yet he is expected at
  // rank 1 and she at rank 2.
  await answer(other, "63");
  await clock.pass(4);
  await answer(app, "63");
  await nextQuestion(players, clock, "Q 2/3");

  // Rosa's answer is given without a network, and counts all the same.
  await app.find("#question_timer").waitFor();
  await app.goOffline();
  await answer(app, "30");
  await answer(other, "30");
  await app.goOnline();
  await nextQuestion(players, clock, "Q 3/3");
  // Both answers are wrong, but they differ. That lets the reports below prove that each player is
  // shown his own choice and not the other's.
  await answer(app, "0.45");
  await answer(other, "0.055");
  for (const player of players) await clock.until(player.find("#results_message"));
  await clock.pass(25);

  for (const player of players) {
    // An array of patterns fixes the number and the order of the rows as well, so both screens
    // must show the same ranking.
    await expect(player.find(".players li")).toHaveText([/1\s+Tom Adeyemi\s+3\/4/, /2\s+Rosa Keller\s+3\/4/]);
  }
  await expect(app.find("#own_rank")).toHaveText("Your Rank 2");
  for (const [player, own] of [
    [other, "0.055"],
    [app, "0.45"],
  ] as const) {
    await player.find("#view_result_btn").click();
    await clock.until(player.find(".report .counts"));
    await player.find(".report .counts .wrong").click();
    await expect(player.find(".choice:has(:checked)")).toContainText(own);
  }
  // The loop has left a question open on top of the report. Three steps back undo it: from the
  // question to the counts, from there to the rank, and from there to the list.
  await app.find("#back").click();
  await expect(app.find(".report .counts b")).toHaveText(["2", "1", "0"]);
  await app.find("#back").click();
  await expect(app.find("#own_rank")).toBeVisible();
  await app.find("#back").click();
  await expect(app.find(".challenge_card strong")).toHaveText(["Number Sprint", "Shape Showdown"]);
});

test("a student makes a challenge and shares it; a friend follows the link, accepts, and watches once he is out", async ({
  app,
  other,
  clock,
}) => {
  const players = [app, other];
  // The title holds markup and an ampersand. The later checks compare it as plain text, so they
  // fail if a screen takes it for HTML.
  const title = "<b>Rosa</b> & friends";
  for (const { page } of players) await clock.join(page);
  await app.start("student@school.test", "generic");
  await app.find(".home_tile").filter({ hasText: "My Challenges" }).click();
  await app.find("#create_challenge").click();
  await expect(app.find(".template_card")).toHaveCount(5);
  // Dragging the list upwards has to bring in further templates, from 5 to 7.
  await app.drag(app.find(".template_card").last(), 0, -200);
  await expect(app.find(".template_card")).toHaveCount(7);
  await app.find(".template_card").filter({ hasText: "True or False" }).click();
  await app.find("#create_challenge").click();
  await app.find("#cc_title_input").fill(title);
  await app.find("#cc_set_date_input").click();
  await app.find('.picker_days [aria-pressed="true"]').click();
  await app.find("#set_challenge").click();
  await app.find(".invite_challenge").click();
  // The link is cut out of the invitation's text: it runs from "http" to the next blank.
  const [link = ""] = /http\S+/.exec(await app.page.locator("#sheets p").innerText()) ?? [];
  await app.page.keyboard.press("Escape");

  await other.page.goto(link);
  await other.signIn("second@school.test");
  await expect(other.find(".challenge_card")).toContainText("Invited by Rosa Keller");
  await other.find(".accept_challenge").click();
  await expect(other.find(".challenge_card.accepted strong")).toHaveText(title);

  await clock.stopIn(170);
  for (const player of players) await openCard(player, clock, title);
  await app.find("#view_participants").click();
  await expect(app.find(".players li")).toHaveText([/1\s+Rosa Keller/, /2\s+Tom Adeyemi/]);
  await awaitStart(players, clock);
  await expect(other.find("#title_text")).toHaveText(title);

  await answer(other, "True");
  await expect(other.find(".verdict")).toHaveText("Your last answer was wrong!");
  await answer(app, "False");
  await nextQuestion(players, clock, "Q 2/3");
  await answer(other, "False");
  // The second wrong answer puts Tom out, while the first brought just a notice. Rosa has answered
  // rightly so far and plays on alone.
  await expect(other.find(".verdict")).toHaveText("You are out of this challenge!");
  await clock.pass(1);
  await answer(app, "True");
  await expect(app.find("#cool_down_stats")).toContainText("Active Players : 1");
  await nextQuestion(players, clock, "Q 3/3");
  // A player who is out still gets the next question, but can't choose.
  await expect(other.find("#eliminatedMessage")).toBeVisible();
  await expect(other.find(".choice input").first()).toBeDisabled();
  await answer(app, "False");
  await clock.until(app.find("#results_message"));
  await clock.pass(11);
  await clock.until(other.find("#results_message"));
  await clock.pass(14);

  await expect(app.find(".own_result h2")).toHaveText("Congratulations");
  await expect(other.find(".own_result h2")).toHaveText("Sorry, You Lost!");
  // The list of players now holds just the winner, also on the screen of the one who lost.
  await expect(other.find(".players li")).toHaveText(["Rosa Keller"]);
  await expect(other.find(".title_text")).toHaveText(title);
});

test("a link to a game points it out among the challenges", async ({ app }) => {
  await app.start("student@school.test", "generic");
  // The link is handed straight to the app's own function. Its quiz_id 160003 is the number in the
  // id of the card that must scroll into view.
  await app.run(({ callGame }) => callGame("https://school.test/game?quiz_id=160003"));
  await expect(app.find("#quiz_160003")).toBeInViewport();
  await expect(app.page.locator("#progress")).toBeHidden();
});
