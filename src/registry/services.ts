import { BlogService } from "../screens/blogs/blog-service";
import { AskanExpertService } from "../screens/forum/askan-expert-service";
import { PeerSyncService } from "../screens/peers/peer-sync-service";
import { WebinarService } from "../screens/webinar/webinar-service";
import { MobileBooksService } from "../services/catalog/books-service";
import { MobileChapterService } from "../services/catalog/chapter-service";
import { MobileGroupService } from "../services/catalog/group-service";
import { ChallengeService } from "../services/challenge/challenge-service";
import { MobileCategoryService } from "../services/files/category-service";
import { ContentUtilsService } from "../services/files/content-utils-service";
import { MobileCourseService } from "../services/files/course-service";
import { MobileResourceService } from "../services/files/resource-service";
import { TocService } from "../services/files/sd-cards";
import { UtilsService } from "../services/files/utils-service";
import { MobileQuizService } from "../services/quiz/quiz-service";
import { BootstrapService } from "../services/sync/bootstrap-service";
import { SyncService } from "../services/sync/sync-service";
import { TaskService } from "../services/task/task-service";
import { SettingsService } from "../services/user/settings-service";
import { MobileUserService } from "../services/user/user-service";

/** Service key to its class. Services are created at their first request and answer at once. */
export const SERVICECONFIG = {
  User: MobileUserService,
  Settings: SettingsService,
  Bootstrap: BootstrapService,
  Sync: SyncService,
  Quiz: MobileQuizService,
  Category: MobileCategoryService,
  Course: MobileCourseService,
  Chapter: MobileChapterService,
  Group: MobileGroupService,
  Books: MobileBooksService,
  Resource: MobileResourceService,
  ContentUtils: ContentUtilsService,
  Toc: TocService,
  Utils: UtilsService,
  AskanExpert: AskanExpertService,
  Blogs: BlogService,
  PeerSync: PeerSyncService,
  Webinar: WebinarService,
  Task: TaskService,
  Challenge: ChallengeService,
};

type Registered = typeof SERVICECONFIG;
declare module "../core/controller" {
  interface Services extends Registered {}
}
