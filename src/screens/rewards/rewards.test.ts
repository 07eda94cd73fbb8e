/*
 * Drives the points, goodies, badges and score card screens through the page, with chosen server
 * replies set by answer() and the connection cut by phone.online. The tests of the first group
 * begin signed in on the home page. The dial's cases sign in for themselves, because they set up
 * the edition first.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { signedInUser } from "../../services/user/current-user";

const shows = (selector: string, wanted: string) => vi.waitFor(() => expect(text(selector)).toBe(wanted));

describe("points and badges", () => {
  beforeEach(async () => {
    startSignedIn();
    await open("HomePage");
  });

  test("a goodie is bought once, and the points are lower everywhere", async () => {
    await open("Weeks", "M2");
    await open("Redeem");
    await shows(".goodie:has(.button:enabled) h2", "Pencil case");
    press("Redeem");
    const [yes] = all("dialog .button");
    yes.click();
    // Both clicks happen before any waiting, so the second meets a purchase that is still running.
    // The single request counted below proves that it was dropped.
    yes.click();
    // The student starts with 240 points, so the purchase took 150. The 90 left are too few for
    // any goodie.
    await shows(".points_font", "90");
    expect(all(".goodie .button:enabled")).toEqual([]);
    expect(phone.requests.filter(({ address }) => address.includes("redempoints"))).toHaveLength(1);

    // Without a connection the lower number on the home page has to come from the stored points.
    phone.online = false;
    CONTROLLER.onBack();
    await shows("#weeklycourse_selection1_number", "2");
    expect(text(".points_font")).toBe("90");
  });

  test("failures are told, and cost nothing", async () => {
    answer("/api/redempoints", [], 500);
    await open("Redeem");
    await vi.waitUntil(() => byId("redeem"));
    press("Redeem");
    press("Yes");
    await vi.waitFor(() => expect(message()).toContain("could not be redeemed"));
    // The failed request must not touch the stored points.
    expect(text(".points_font")).toBe("240");

    phone.online = false;
    await open("Redeem");
    await shows(".notice", "Internet is required.");
  });

  test("My Points leads to the goodies and back, unless the programme has none", async () => {
    await open("MyPoints");
    tap(".open_redeem");
    await shows(".title_text", "Redeem Points");
    CONTROLLER.onBack();
    await shows(".title_text", "My Points");
    // Hiding the tab takes away the link but not the points.
    state.HOMEPAGETABSTOHIDE = ["Redeem Points"];
    await open("MyPoints");
    expect([text(".points_font"), all(".open_redeem")]).toEqual(["240", []]);
  });

  test("badges that can't be had now sign nobody out", async () => {
    answer("/api/getuserbadge", "", 500);
    tap(".titlelogo_badges");
    await vi.waitFor(() => expect(message()).toContain("Something went wrong."));
    expect(CONTROLLER.activeViewName).toBe("HomePage");
    expect(signedInUser()?.uid).toBe("9001");
  });

  test("badges show in order and without scripts", async () => {
    const badge = (body: string) => ({ body, img_src: "", resource_title: "" });
    await open("MyBadges", [badge("<h3>One</h3><img src=x onerror=x()>"), badge("<h3>Two</h3><script>x()</script>")]);
    // The handler attribute is gone, and so is the script's text: otherwise the second badge would
    // read more than "Two".
    expect([text(".earned_badge"), all("[onerror]")]).toEqual(["One; Two", []]);
    await open("MyBadges", []);
    expect(text(".notice")).toBe("You have no Badges earned");
  });
});

// 42.9 is cut to 42, and 42 of 60 fills 70 percent. A missing maximum or the number 0 counts as
// 100, while the text "0" stays 0 and draws no arc. 150 of 100 stops at 100 percent.
test.each([
  [{ score: "42.9", max_score: "60" }, "42 points out of 60", "70 200"],
  [{}, "0 points out of 100", undefined],
  [{ score: 150, max_score: 0 }, "150 points out of 100", "100 200"],
  [{ score: 5, max_score: "0" }, "5 points out of 0", undefined],
])("the dial of %o", async (figures, reading, arc) => {
  chooseGeneric();
  edition.ATTENDANCE_ENABLE = undefined;
  startSignedIn();
  await open("ScoreCard", [{ uid: "9001", name: "", mail: "", ...figures }]);
  expect([text("#leadership_div p"), byId("attendance_div")]).toEqual([reading, null]);
  expect(document.querySelector(".reached")?.getAttribute("stroke-dasharray")).toBe(arc);
});
