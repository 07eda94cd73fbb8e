import { CONTROLLER } from "../../core/controller";
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { SCHOOL_PROGRAM } from "../../edition/words";
import type { LearningPathRecord } from "../../host/contract";
import { storedProfile } from "./profile";

/**
 * Makes the path that the student has chosen last the active one, and applies what its programme switches off. The
 * page's start does so for whoever is led past home, and home at each visit. Gives all paths, the default one first.
 */
export function settleLearningPath(): LearningPathRecord[] {
  state.USER_PROGRAMS = storedProfile()?.user_programs ?? {};
  const paths = learningPaths();
  const chosen = Platform.getPreference("chosenLearningPath");
  const active = paths.find(({ lp_id }) => lp_id === chosen) ?? paths[0];
  // A module belongs to its path.
  if (active?.lp_id !== CONTROLLER.getVariable("activeLearningPath")?.lp_id) {
    CONTROLLER.setVariable("activeModule", "");
  }
  CONTROLLER.setVariable("activeLearningPath", active);
  if (active) applySwitches(active.program);
  return paths;
}

function learningPaths(): LearningPathRecord[] {
  const stored = guarded("getUserLearningPath", () =>
    readJson<LearningPathRecord[]>(Platform.getUserLearningPath(state.OBJECT_USER_ID)),
  );
  if (Array.isArray(stored) && stored.length > 0) {
    return stored.map((path) => ({ ...path, program: path.program ?? "", chapter_nid: path.chapter_nid ?? [] }));
  }
  // The school's own programme begins before the portal has made a path for it.
  if (!Object.values(state.USER_PROGRAMS).includes(SCHOOL_PROGRAM)) return [];
  return [
    {
      lp_id: "1234",
      lp_title: `lp-${SCHOOL_PROGRAM}`,
      title: "1234",
      program: SCHOOL_PROGRAM,
      uid: state.OBJECT_USER_ID,
      chapter_nid: [],
    },
  ];
}

/** Of several settings that name the programme or a part of its name, the last one counts. */
function applySwitches(program: string): void {
  const name = "learning_path_settings";
  const settings = guarded(name, () => storedRecord(name, name)) ?? {};
  const entry = Object.entries(settings).findLast(([key]) => program.includes(key))?.[1];
  state.HOMEPAGETABSTOHIDE = entry?.homepage_tabs ?? [];
  CONTROLLER.setVariables({ featuresToDisable: entry?.features ?? [], reportsToDisable: entry?.reports ?? [] });
}
