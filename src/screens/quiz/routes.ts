import type { Clearable } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";
import type { Destination, ScreenName } from "../../core/screens";

/** A screen that the way back from a quiz may lead to. */
export type Route = Destination & {
  when: boolean;
  /** What the blackboard then forgets. */
  clears?: Clearable[];
};

/** Opens the first screen whose condition holds, and tells its name. */
export function follow(routes: Route[]): ScreenName | undefined {
  const route = routes.find(({ when }) => when);
  if (!route) return undefined;
  CONTROLLER.goTo(route);
  for (const name of route.clears ?? []) CONTROLLER.setVariable(name, "");
  return route.view;
}

/** The lists from which tests are opened too. */
export function origins(): Record<"myActivities" | "week" | "championship", Route> {
  const previous = CONTROLLER.getVariable("previousView");
  return {
    myActivities: {
      when: previous === "HomePage" && CONTROLLER.getVariable("myactivity") === "true",
      view: "MyActivities",
      clears: ["myactivity"],
    },
    week: {
      when: previous === "Weeks",
      view: "Weeks",
      params: CONTROLLER.getVariable("activeModule"),
      clears: ["activecatid", "activegroupid", "activecourseid", "previousView"],
    },
    championship: { when: previous === "Championship", view: "Championship" },
  };
}
