import { expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { tap, text } from "../../../test/page";
import { begin, choose, quizCalled, shown } from "../../../test/quiz";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";

test("a first report shows its score, and Back leaves it however often its details were seen", async () => {
  startSignedIn();
  CONTROLLER.setVariables({ activecatid: "71", activegroupid: "11", activecourseid: "23" });
  await begin(quizCalled("Which triangle is it?"));
  for (const [place, answers] of [["Isosceles"], ["Right", "Isosceles"], ["True"]].entries()) {
    await shown(`${place + 1}/3`);
    choose(...answers);
    tap("#flipQuestion");
  }
  const firstPage = () => vi.waitUntil(() => byId("showdetails") && all(".summary").length === 0);
  for (let round = 0; round < 2; round++) {
    await firstPage();
    expect(text(".praise")).toContain("100%");
    tap("#showdetails");
    tap(".counts .correct");
    await shown("1/3");
    handleBackClick();
    expect(all(".summary")).toHaveLength(1);
    handleBackClick();
  }
  await firstPage();
  handleBackClick();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
});
