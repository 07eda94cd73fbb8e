import { OBJECT_COURSE_TITLE, POSTER_IMAGE_NAME } from "./words";

const words = {
  OBJECT_CATEGORY: "category",
  OBJECT_CATEGORIES: "categories",
  OBJECT_COURSE: "course",
  OBJECT_CHAPTER: "topic",
  OBJECT_VIDEO: "content",
  OBJECT_QUIZ: "quiz",
  OBJECT_BOOK: "book",
  OBJECT_SUPPORT_DOCS: "supportdocs",
  OBJECT_GROUP: "group",
  OBJECT_GROUPS: "groups",
  OBJECT_QUESTION: "question",
  OBJECT_NOTES: "notes",
  OBJECT_VIDEO_INDEX: "videoindex",
  CLIENT_OBJECT_CATEGORY: "category",
  CLIENT_OBJECT_COURSE: "course",
  CLIENT_OBJECT_CHAPTER: "topic",
  CLIENT_OBJECT_RESOURCE: "content",
};

const GROUPS = ["General Groups", "Corporate Training", "Demo Group1", "Demo Group2", "Demo Group3"];

/**
 * What the page "peersync" sets. Its words are another edition's, and types of the store at the same time, so they stand
 * apart from the app's.
 */
export const SHELL = {
  ...words,
  OBJECT_SERVER_DOMAIN: Platform.getApiDomain(),
  PORTAL_SERVER_DOMAIN: Platform.getPortalDomain(),
  OBJECT_CLOUDFRONT_URL: Platform.getCloudFrontUrl(),

  CLIENT_NAME: "plinseth",
  USER_PRODUCT_TYPE: "offline",
  PLATFORM_VERSION: 4,
  RESOURCE_FORMAT: 480,
  RESOURCE_ONLINE_FORMAT: 240,
  DOCUMENT_FORMAT: "original",
  POSTER_IMAGE_NAME,
  /** The first is the parent of the others. */
  APP_USER_GROUPS: GROUPS.map((title, index) => ({
    nid: String(index + 1),
    title,
    description: title,
    parent: index === 0 ? "" : "1",
  })),

  NO_CONTENT_IN_CATEGORY: `There is no content available in the ${words.CLIENT_OBJECT_CATEGORY}`,
  NO_CONTENT_IN_COURSE: `There is no content available in the ${OBJECT_COURSE_TITLE}`,
  NO_CONTENT_IN_CHAPTER: `There is no content available in the ${words.CLIENT_OBJECT_CHAPTER}`,
} as const;
