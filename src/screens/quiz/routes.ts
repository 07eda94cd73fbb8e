import type { Clearable } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";

/** A screen that the way back from a quiz may lead to. */
export interface Route {
  when: boolean;
  view: string;
  params?: unknown;
  /** What the blackboard then forgets. */
  clears?: Clearable[];
}

/** Opens the first screen whose condition holds, and tells its name. */
export function follow(routes: Route[]): string | undefined {
  const route = routes.find(({ when }) => when);
  if (!route) return undefined;
  const { view, params, clears = [] } = route;
  CONTROLLER.loadView(view, params);
  for (const name of clears) CONTROLLER.setVariable(name, "");
  return view;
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
      params: CONTROLLER.getVariable("activecatid"),
      clears: ["previousView"],
    },
    week: {
      when: previous === "Weeks",
      view: "Weeks",
      params: CONTROLLER.getVariable("activeModule"),
      clears: ["activecatid", "activegroupid", "activecourseid", "previousView"],
    },
    championship: { when: previous === "Championship", view: "Championship" },
    report: {
      when: isFromReport(),
      view: "Report",
      params: CONTROLLER.getVariable("ReportParams"),
      clears: ["previousView"],
    },
    practiceWorkouts: { when: CONTROLLER.getVariable("viziThing") === "true", view: "Vizi" },
  };
}
