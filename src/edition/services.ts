import { MobileBooksService } from "../catalog/booksservice";
import { MobileCategoryService } from "../catalog/categoryservice";
import { MobileChapterService } from "../catalog/chapterservice";
import { MobileCourseService } from "../catalog/courseservice";
import { MobileGroupService } from "../catalog/groupservice";
import { ChallengeService } from "../challenge/challengeservice";
import { ContentUtilsService } from "../files/contentutilsservice";
import { MobileResourceService } from "../files/resourceservice";
import { TocService } from "../files/sdcards";
import { MobileQuizService } from "../quiz/quizservice";
import { BootstrapService } from "../sync/bootstrapservice";
import { SyncService } from "../sync/syncservice";
import { SettingsService } from "../user/settingsservice";
import { MobileUserService } from "../user/userservice";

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
  Challenge: ChallengeService,
};
