import { onAccessDenied } from "../../core/session";
import * as account from "./account";
import * as currentuser from "./current-user";
import * as documents from "./documents";
import * as edits from "./edits";
import * as groups from "./groups";
import * as history from "./history";
import * as passcodes from "./passcodes";
import { downloadUserProducts } from "./products";
import * as profile from "./profile";
import * as reviewer from "./reviewer";
import * as rewards from "./rewards";
import * as session from "./session";

/** The "User" service: the signed-in user, the session and the account. */
export class MobileUserService {
  saveUser = currentuser.saveUser;
  saveUserData = account.saveUserData;
  updateUser = edits.updateUser;
  setUserInfo = edits.setUserInfo;
  setUserAttributes = edits.setUserAttributes;
  getPassword = edits.getPassword;
  isLoggedin = currentuser.isLoggedin;

  getUserInfo = profile.getUserInfo;
  getUserInfoOffline = profile.getUserInfoOffline;

  loginUser = session.loginUser;
  loginUserWithEncryptedPassword = session.loginUserWithEncryptedPassword;
  loginUserOffline = session.loginUserOffline;
  loginTeacherOffline = session.loginTeacherOffline;
  loginThroughBrowser = session.loginThroughBrowser;
  loginRedirect = session.loginRedirect;
  loginUserAsync = session.loginUserAsync;
  onAsyncLoginComplete = session.onAsyncLoginComplete;
  loginOnline = onAccessDenied;
  onAccesDenied = session.onAccesDenied;
  logout = session.logout;

  createUser = account.createUser;
  verifyUser = account.verifyUser;
  retagUser = account.retagUser;
  changeClassStream = account.changeClassStream;
  forgotPassword = account.forgotPassword;
  changePassword = account.changePassword;
  doesUserExist = account.doesUserExist;
  getUseridFromExternalId = account.getUseridFromExternalId;
  getAllUsers = account.getAllUsers;
  downloadUserImage = account.downloadUserImage;

  getGroupsForUser = groups.getGroupsForUser;
  getAllgroups = groups.getAllgroups;
  getAllgroupsFromDatabase = groups.getAllgroupsFromDatabase;
  downloadUserGroups = groups.downloadUserGroups;
  getUserGroupsData = groups.getUserGroupsData;

  generatePasscode = passcodes.generatePasscode;
  verifyPasscode = passcodes.verifyPasscode;
  generateOtp = passcodes.generateOtp;
  validateOtp = passcodes.validateOtp;

  getParentFeedback = reviewer.getParentFeedback;
  submitParentFeedback = reviewer.submitParentFeedback;
  getLastCompletedSubSkill = reviewer.getLastCompletedSubSkill;
  markAttendance = reviewer.markAttendance;
  getUserPointsById = reviewer.getUserPointsById;
  addUserPoints = reviewer.addUserPoints;
  isUserSessionActive = reviewer.isUserSessionActive;
  getUserRemarks = reviewer.getUserRemarks;
  setUserRemarks = reviewer.setUserRemarks;
  getBannersInfo = documents.getBannersInfo;
  getVesquoSolutionInfo = documents.getVesquoSolutionInfo;

  getRedemptionDetails = rewards.getRedemptionDetails;
  getRedeempoints = rewards.getRedeempoints;
  getUserBadge = rewards.getUserBadge;
  getOffers = rewards.getOffers;
  downloadUserProducts = downloadUserProducts;

  getLastViewedVideoOfSubject = history.getLastViewedVideoOfSubject;
  getVideoViewHistoryCount = history.getVideoViewHistoryCount;
  getVideoViewHistoryCountByType = history.getVideoViewHistoryCountByType;
}
