import { getAcceptedChallenge } from "./challenges";

/** The "Challenge" service: games among students. */
export class ChallengeService {
  getAcceptedChallenge = getAcceptedChallenge;
}
