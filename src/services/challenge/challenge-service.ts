/*
 * Gathers the functions of the challenges module into one object. The fields hold the functions
 * themselves, which use no `this`, so they also work when detached from the service.
 */
import * as challenges from "./challenges";

/** The "Challenge" service: games among students. */
export class ChallengeService {
  getAcceptedChallenge = challenges.getAcceptedChallenge;
  getAttemptedChallenge = challenges.getAttemptedChallenge;
  getInvitesReceived = challenges.getInvitesReceived;
  getChallengeParticipants = challenges.getChallengeParticipants;

  createUserChallenge = challenges.createUserChallenge;
  updateUserChallenge = challenges.updateUserChallenge;
  getUserChallenge = challenges.getUserChallenge;

  getFastestAttempts = challenges.getFastestAttempts;
  getCompletedAttempts = challenges.getCompletedAttempts;
}
