import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { phone } from "../../../test/phone";
import { saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";

const VIDEO = "18010101";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "180001", activecourseid: "18010" });
});
afterEach(() => vi.restoreAllMocks());

function take(duration: number, note: string | null, uid = state.OBJECT_USER_ID, resourceid = VIDEO): void {
  Platform.addOrUpdateNotes(JSON.stringify({ uid, resourceid, nid: `n${duration}`, note, duration }));
}

test.each(["18010", ""])("with sub-skill '%s' the own readable notes stand by module and workout", async (course) => {
  CONTROLLER.setVariable("activecourseid", course);
  take(75, "<P class=x><b>bold</b><script>x()</script></p>");
  take(80, null);
  take(90, "Tom's", "9002");
  take(3725, "Late");
  phone.online = false;
  await open("NotesList");
  expect(text("h2, h3")).toBe("Plan your bridge; Angles in a plan; Build and test it; Three corners hold");
  expect(text(".resource-duration")).toBe("00:12m; 01:15m; 01:02:05m; 00:25m");
  expect(all(".relation-text")[1].textContent).toBe("<b>bold</b><script>x()</script>");
});

test("a sub-skill without notes says so", async () => {
  CONTROLLER.setVariable("activecourseid", "18040");
  await open("NotesList");
  expect(text("#content_wrapper")).toBe("No Notes");
});

test("a note opens its video at its place", async () => {
  await open("NotesList");
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue();
  tap(".notes_text_wrapper");
  await vi.waitUntil(() => loadView.mock.calls.length > 0);
  expect(loadView.mock.calls[0]).toMatchObject(["Resource", { resourceid: VIDEO, notes: "true", duration: "00:12m" }]);
});

test("a note in a module that isn't open today opens neither its video nor itself", async () => {
  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "33" });
  take(75, "Tenths", undefined, "33101");
  await open("NotesList");
  for (const part of [".notes_text_wrapper", ".notes_edit_wrapper"]) {
    tap(part);
    expect(message()).toContain("The content is scheduled");
    press("OK");
  }
});

test("a note is changed at its second, never emptied, and deleted after a question", async () => {
  const edit = async () => {
    tap(".notes_edit_wrapper");
    return await vi.waitUntil(() => byId<HTMLTextAreaElement>("note_text"));
  };
  await open("NotesList");
  const field = await edit();
  field.value = " ";
  press("Done");
  expect(message()).toBe("Please enter some notes");
  press("OK");
  field.value = "Changed";
  press("Done");
  await vi.waitFor(() => expect(text(".notes_text_wrapper")).toMatch(/^00:12m Changed; 00:25m/));

  await edit();
  press("Delete");
  tap("dialog .button");
  await vi.waitFor(() => expect(text(".resource-duration")).toBe("00:25m"));
});

test("an edition with the old store gets the notes that are related to the skill", () => {
  switches.NOTES_OLD = true;
  onTestFinished(() => void delete switches.NOTES_OLD);
  saveRecord("notes", "7", { nid: "7", note: "Old" });
  Platform.addRelation("skill", "71", "notes", "7");
  const skills = CONTROLLER.getService("Category");
  expect([skills.getNotesForCategory("71"), skills.getNotesForCategory("71", "11")]).toEqual([
    { notes: [{ nid: "7", note: "Old" }] },
    { notes: [] },
  ]);
});
