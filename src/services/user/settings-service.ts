/*
 * Gathers functions from several modules into one object and restores the last user when it is
 * constructed. The fields hold the functions themselves, so they share state through their
 * modules, not through the instance.
 */
import * as currentuser from "./current-user";
import * as levels from "./levels";
import { getUserProducts } from "./products";
import * as settings from "./settings";
import * as subscriptions from "./subscriptions";

/** The "Settings" service: what the device knows of the signed-in user. Creating it restores him for this page. */
export class SettingsService {
  getLastLoggedinUser = currentuser.getLastLoggedinUser;
  getLastLoggedinTeacher = currentuser.getLastLoggedinTeacher;
  setLastLoggedinUser = currentuser.setLastLoggedinUser;
  getUserProducts = getUserProducts;
  getUserSubscriptions = subscriptions.getUserSubscriptions;
  getSubscribedCoursesForUser = subscriptions.getSubscribedCoursesForUser;
  getAllLanguages = settings.getAllLanguages;
  isFunctionalityExist = settings.isFunctionalityExist;
  getSubskillStatus = levels.getSubskillStatus;
  updateSubskillStatus = levels.updateSubskillStatus;
  upgradeUserLevel = levels.upgradeUserLevel;
  downgradeUserLevel = levels.downgradeUserLevel;

  constructor() {
    // Runs on every construction, so a second instance would set the page's user again.
    currentuser.setLastLoggedinUser();
  }
}
