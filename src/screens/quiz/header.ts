import "../../shell/header.css";
import "./templates/quiz_header.hbs";
import { CONTROLLER } from "../../core/controller";
import { escaped } from "../../core/markup";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { QUIZZES_TITLE } from "../../edition/messages";
import { OBJECT_COURSE } from "../../edition/words";
import { activeGroup } from "../../services/catalog/groups";
import type { QuizLaunchParams } from "../../shell/begin-quiz";
import { isOfSeries, openedIn } from "../../shell/quiz-place";
import { seriesTitle } from "../../shell/series";
import type { QuizView } from "./quiz-view";

export function renderHeader(screen: QuizView, params: QuizLaunchParams): void {
  const title = params.gamemode ? "Quiz Game" : screen.getTitle(params);
  renderTemplate("quiz_header", { title }, "#header_wrapper", true);
}

/** The header's title, as markup: where the quiz belongs, else its own. Nothing when only the parameters could tell. */
export function getTitle(screen: QuizView, params?: QuizLaunchParams): string | undefined {
  const isLinked = CONTROLLER.getVariable("notificationType") === "action";
  const isListed = isLinked && CONTROLLER.getVariable("listallquizzes") === "true";
  if (isOfSeries() && !isListed) return seriesTitle();
  if (isLinked || CONTROLLER.getVariable("previousView") === "HomePage") {
    if (CONTROLLER.getVariable("listallquizzes") === "true") return QUIZZES_TITLE;
    if (!params) return undefined;
    const quiz = screen.quiz.getQuiz(params.nid);
    const own = typeof quiz === "object" ? quiz : undefined;
    if (isLinked) return own?.title;
    const course = own?.courses?.[0];
    if (course) return escaped(storedRecord(OBJECT_COURSE, course)?.title ?? QUIZ_OF_THE_DAY);
    return CONTROLLER.getVariable("myactivity") === "true" ? own?.title : QUIZ_OF_THE_DAY;
  }
  const courseid = openedIn("courseid");
  const place =
    courseid && edition.CLIENT_NAME !== "Skevvy" && screen.course.getTitle(openedIn("catid"), courseid, activeGroup());
  if (place) return escaped(place);
  return params && screen.getQuizTitle(params.nid);
}

export const QUIZ_OF_THE_DAY = "Quiz Of the Day";
