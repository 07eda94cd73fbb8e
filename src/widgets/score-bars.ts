import "./templates/score_bars.hbs";
import "./score-bars.css";
import type { Id } from "../host/contract";
import { getAverageNProficiencyScore, PROFICIENT } from "../services/quiz/subskill-quizzes";

/** The context of the partial "score_bars": a sub-skill's average score and proficiency. */
export function scoreBars(courseid: Id) {
  const { avg, prof_score, no_of_workouts, proficiency_graph_percentage } = getAverageNProficiencyScore(courseid);
  return {
    average_score: Math.round(avg),
    proficiency_score: prof_score,
    no_of_workouts,
    proficiency_graph_percentage,
    isProficient: proficiency_graph_percentage >= PROFICIENT,
  };
}
