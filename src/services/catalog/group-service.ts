import * as groups from "./groups";

/** The "Group" service: the groups through which content reaches a student. */
export class MobileGroupService {
  getAllGroups = groups.getAllGroups;
  getAllGroupsOnline = groups.getAllGroupsOnline;
  getGroupIdByName = groups.getGroupIdByName;
  getCoursesForUserGroups = groups.getCoursesForUserGroups;
}
