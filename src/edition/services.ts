import { MobileQuizService } from "../quiz/quizservice";
import { MobileUserService } from "../user/userservice";

/** Service key to its class. Services are created at their first request and answer at once. */
export const SERVICECONFIG = {
  User: MobileUserService,
  Quiz: MobileQuizService,
};
