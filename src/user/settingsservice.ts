import * as settings from "./settings";

/** The "Settings" service: what the device knows of the signed-in user. Creating it restores him for this page. */
export class SettingsService {
  getLastLoggedinUser = settings.getLastLoggedinUser;
  getLastLoggedinTeacher = settings.getLastLoggedinTeacher;
  setLastLoggedinUser = settings.setLastLoggedinUser;
  getUserProducts = settings.getUserProducts;
  getUserSubscriptions = settings.getUserSubscriptions;
  getSubscribedCoursesForUser = settings.getSubscribedCoursesForUser;
  getAllLanguages = settings.getAllLanguages;
  isFunctionalityExist = settings.isFunctionalityExist;
  getSubskillStatus = settings.getSubskillStatus;
  updateSubskillStatus = settings.updateSubskillStatus;
  upgradeUserLevel = settings.upgradeUserLevel;
  downgradeUserLevel = settings.downgradeUserLevel;

  constructor() {
    settings.setLastLoggedinUser();
  }
}
