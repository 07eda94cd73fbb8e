/*
 * Checks, row by row, which destination Back from About Us hands to the controller. The "Error"
 * row expects the list of subjects because no error has been stored in the state.
 */
import { expect, test, vi } from "vitest";
import { setForTest, startPage } from "../../../test/app";
import { CONTROLLER } from "../../core/controller";
import { edition } from "../../edition/edition";
import { InfoListView } from "./info-list-view";

test.each([
  // the edition's title; the screen before, skill and sub-skill; where Back leads
  ["Riverside", "SubscribedCategories", "", "", { view: "SubscribedCategories", params: "" }],
  ["Riverside", "SubscribedCategories", "7", "", { view: "Category", params: "7" }],
  ["Riverside", "Error", "", "", { view: "AllSubjects" }],
  ["Zolvane", "", "7", "", { view: "Weeks" }],
  ["Zolvane", "", "7", "8", { view: "Course", params: "8" }],
  ["Zolvane", "HomePage", "7", "8", { view: "HomePage" }],
] as const)(
  "Back from About Us in %s after %j, %j, %j",
  (PROJECT_TITLE, previousView, activecatid, activecourseid, to) => {
    startPage();
    setForTest(edition, { PROJECT_TITLE });
    CONTROLLER.setVariables({ previousView, activecatid, activecourseid });
    // Replaced by an empty function, so the destination is recorded and no screen is opened.
    const goTo = vi.spyOn(CONTROLLER, "goTo").mockImplementation(() => {});
    // The view needn't be drawn first, as `onBack` depends on nothing that rendering sets.
    new InfoListView().onBack();
    expect(goTo).toHaveBeenLastCalledWith(to);
  },
);
