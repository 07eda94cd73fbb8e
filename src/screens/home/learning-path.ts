import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { guarded } from "../../core/log";
import type { ProgramRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { WORKOUTS } from "../../edition/home";
import type { LearningPathRecord } from "../../host/contract";
import { getModulewiseSubskills, getSubskillCompletion } from "../../services/catalog/programme";
import { settleLearningPath } from "../../services/user/learning-path";

/** How far the student is, in the fields of the home page. */
interface ProgrammeProgress {
  number_of_subskills: number;
  completed_subskill_count?: number;
  /** One module and its completion in whole per cent. */
  module_completion?: { module: string; completion_rate: number };
}

/** A programme that the student takes part in, with the learning path that its card opens. */
interface EnrolledProgram extends ProgramRecord {
  lp_id: string;
}

/** The module shown is the last but one, or the only one. */
export function programmeProgress({ chapter_nid }: LearningPathRecord): ProgrammeProgress {
  const number_of_subskills = chapter_nid.length;
  if (number_of_subskills === 0) return { number_of_subskills };
  const { module_completion, subskill_completion_count } = getSubskillCompletion(getModulewiseSubskills(chapter_nid));
  return {
    number_of_subskills,
    completed_subskill_count: subskill_completion_count,
    module_completion: module_completion.at(-2) ?? module_completion[0],
  };
}

/** The edition's programmes that the student has a path for. Two paths of one programme share the later one's id. */
export function enrolledPrograms(paths: LearningPathRecord[]): EnrolledProgram[] {
  const programs = guarded("program_list", () => storedRecord("program_list", "program_list"));
  if (!Array.isArray(programs)) return [];
  return programs.flatMap((program) => {
    const own = paths.filter((path) => path.program === program.program_name);
    return own.map(() => ({ ...program, lp_id: own[own.length - 1].lp_id }));
  });
}

export function bindProgramsClick(paths: LearningPathRecord[]): void {
  whenTapped(".program_thumbnails", ({ dataset }) => {
    const path = paths.find(({ lp_id }) => lp_id === dataset.lp_id);
    if (path) chooseLearningPath(path);
  });
}

/** A programme's card: the weekly programme opens with its first module, or home when the programme has no workouts. */
function chooseLearningPath({ lp_id }: LearningPathRecord): void {
  Platform.setPreference("chosenLearningPath", lp_id);
  settleLearningPath();
  CONTROLLER.loadView(state.HOMEPAGETABSTOHIDE.includes(WORKOUTS) ? "HomePage" : "Weeks");
}

/** Back to the module that was open last. */
export function bindResumeLearning(): void {
  whenTapped("#resume_learning", () => CONTROLLER.loadView("Weeks", CONTROLLER.getVariable("activeModule")));
}
