import { getAllGroups, getAllGroupsOnline, getCoursesForUserGroups, getGroupIdByName } from "./groups";

/** The "Group" service: the groups through which content reaches a student. */
export class MobileGroupService {
  getAllGroups = getAllGroups;
  getAllGroupsOnline = getAllGroupsOnline;
  getGroupIdByName = getGroupIdByName;
  getCoursesForUserGroups = getCoursesForUserGroups;
}
