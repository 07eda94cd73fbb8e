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

/** The quiz was opened from a report or a summary, whose page still stands. */
export function isFromReport(): boolean {
  return ["Report", "Summary"].includes(CONTROLLER.getVariable("previousView") ?? "");
}

type Origin =
  "allQuizzes" | "myActivities" | "home" | "search" | "skill" | "week" | "championship" | "report" | "practiceWorkouts";

/** The screens from which quizzes are opened. Each way back asks for them in an order of its own. */
export function origins(searchtext = ""): Record<Origin, Route> {
  const previous = CONTROLLER.getVariable("previousView");
  const report = CONTROLLER.getVariable("ReportParams");
  return {
    allQuizzes: {
      when: CONTROLLER.getVariable("listallquizzes") === "true",
      view: "ListAllQuizzes",
      clears: ["listallquizzes"],
    },
    myActivities: {
      when: previous === "HomePage" && CONTROLLER.getVariable("myactivity") === "true",
      view: "MyActivities",
      clears: ["myactivity"],
    },
    home: { when: previous === "HomePage", view: "HomePage", clears: ["previousView"] },
    search: { when: searchtext !== "", view: "Search", params: searchtext, clears: ["activesearchtext"] },
    skill: {
      when: previous === "Category",
      view: "Category",
      params: CONTROLLER.getVariable("activecatid") ?? "",
      clears: ["previousView"],
    },
    week: {
      when: previous === "Weeks",
      view: "Weeks",
      params: CONTROLLER.getVariable("activeModule"),
      clears: ["activecatid", "activegroupid", "activecourseid", "previousView"],
    },
    championship: { when: previous === "Championship", view: "Championship" },
    report: report
      ? { when: isFromReport(), view: "Report", params: report, clears: ["previousView"] }
      : { when: false, view: "HomePage" },
    practiceWorkouts:
      CONTROLLER.getVariable("activeParentView") === "VurnPractice"
        ? { when: true, view: "VurnPractice" }
        : { when: CONTROLLER.getVariable("viziThing") === "true", view: "Vizi" },
  };
}
