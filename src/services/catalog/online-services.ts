import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import type { ModuleRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { CLIENT_OBJECT_CHAPTER, OBJECT_GROUPS, OBJECT_PRESET } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getCoursesForCategory } from "./skills";

// An edition that keeps nothing on the phone registers these. They hand on the portal's replies as they come.

export class OnlineCategoryService {
  getAllCategories(): { status: number; data: string } | undefined {
    return this.getCategoriesForGroup(edition.CLIENT_GROUP ?? "");
  }

  /** The portal knows a group by its title. */
  getCategoriesForGroup(groups: string): { status: number; data: string } | undefined {
    const query = { uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET, groups, t: Date.now() };
    return guarded("getCategoriesForGroup", () =>
      JSON.parse(Platform.makeHttpGetCall(portalAddress("/api/getallskills", query))),
    );
  }
}

export class OnlineGroupService {
  getAllGroups(): string | undefined {
    const query = { uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET };
    return guarded("getAllGroups", () => Platform.makeHttpGetCall(portalAddress(`/api/getall${OBJECT_GROUPS}`, query)));
  }
}

/** Of the full service of this name it has only the one read. */
export class MobileCourseService {
  getCoursesForCategory = getCoursesForCategory;
}

export class OnlineChapterService {
  /** The same four sample modules for every sub-skill. */
  getChaptersForCourse(_courseid: Id): { module: ModuleRecord[] } {
    const module = ["Getting started", "First steps", "Going further", "Looking back"].map((title, index) => {
      const number = String(index + 1);
      const texts = { nid: number, title, summary: title, description: title, price: "free", rank: number };
      const expiry = { expiry: "0", year: "0", month: "0", day: "0" };
      return { ...texts, ...expiry, external_id: "", external_name: "", thumbnail_id: "", thumbnail_filename: "" };
    });
    return { [CLIENT_OBJECT_CHAPTER]: module };
  }
}
