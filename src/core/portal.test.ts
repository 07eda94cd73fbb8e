import { afterEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../test/app";
import { press, text } from "../../test/page";
import { answer, phone } from "../../test/phone";
import { ERROR_MESSAGE } from "../edition/messages";
import { BlogService } from "../screens/blogs/blog-service";
import { saveQuestionResult } from "../services/quiz/attempt-calls";
import { getQuestionsForQuiz } from "../services/quiz/quiz-data";
import { changePassword } from "../services/user/account";
import { downloadUserGroups } from "../services/user/groups";
import { generatePasscode, verifyPasscode } from "../services/user/passcodes";
import { downloadUserProducts, getUserProducts } from "../services/user/products";
import { getUserRemarks, setUserRemarks } from "../services/user/reviewer";
import { getServerClientOffset } from "./clock";
import { closeDialog } from "./dialogs";
import { paint } from "./progress";
import { state } from "./state";

afterEach(() => vi.restoreAllMocks());

describe.each(["null", "{}", "[{}]", "<html></html>"])("a reply of status 200 that holds %s", (junk) => {
  test("replaces nothing that the phone knows", () => {
    startSignedIn();
    state.DATABASE_DOWNLOADED = true;
    const known = () => structuredClone([state.OBJECT_USER_GROUPS, getUserProducts("9001")]);
    const before = known();
    const keep = vi.spyOn(Platform, "saveDataToFileSystem");
    answer("*", junk);
    downloadUserGroups();
    downloadUserProducts();
    expect(getQuestionsForQuiz("221030")).toBeUndefined();
    expect([known(), keep.mock.calls]).toEqual([before, []]);
  });

  test("shows no nonsense on the screens that list what the portal has", async () => {
    chooseGeneric();
    startSignedIn();
    answer("*", junk);
    for (const tile of ["My Challenges", "My Activities", "All Quizzes", "Test Series", "Blogs", "Ask A Faculty"]) {
      closeDialog();
      await open("HomePage");
      const asked = phone.requests.length;
      press(tile);
      await vi.waitUntil(() => phone.requests.length > asked && !phone.shown.progress);
      await Promise.all([paint(), vi.dynamicImportSettled()]);
      expect(text("body"), tile).not.toMatch(/NaN|undefined|Invalid Date/);
    }
  });
});

test("a body is encoded as a whole, except where the portal wants it raw", () => {
  startSignedIn();
  phone.requests.length = 0;
  changePassword("50%", "new");
  getUserRemarks("Angles");
  setUserRemarks("{}");
  verifyPasscode("{}");
  generatePasscode("{}");
  new BlogService().addblogComment("{}");
  expect(phone.requests.map(({ body }) => body[0]).join("")).toBe("{{{{%%");
});

test("a hotspot's page doesn't confirm an answer, and a time of null is no time", () => {
  answer("/api/activity/updateresult", "<html></html>");
  answer("/api/gettime", [{ time: null }]);
  expect([saveQuestionResult("801", "40", "{}"), getServerClientOffset()]).toEqual([ERROR_MESSAGE, ERROR_MESSAGE]);
});
