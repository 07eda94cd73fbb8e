import { CONTROLLER } from "../../core/controller";

/** False for what the student's programme does without. */
export function hasFeature(name: string): boolean {
  return !CONTROLLER.getVariable("featuresToDisable")?.includes(name);
}
