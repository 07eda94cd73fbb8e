import { getAcceptedChallenge } from "./challenges";

/** The "Challenge" service: games among students. Each operation lives in the module of its subject. */
export class ChallengeService {
  getAcceptedChallenge = getAcceptedChallenge;
}
