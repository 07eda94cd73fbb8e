import { getServerClientOffset } from "./clock";

/** The "Quiz" service: quizzes, questions and attempts. Each operation lives in the module of its subject. */
export class MobileQuizService {
  getServerClientOffset = getServerClientOffset;
}
