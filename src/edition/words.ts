/** Words of the content tree: each is a store type, a field of records, a part of portal paths and of texts at once. */
export const OBJECT_GROUP = "group";
export const OBJECT_CATEGORY = "skill";
export const OBJECT_COURSE = "subskill";
export const OBJECT_CHAPTER = "module";
/** Any content item of a module. */
export const OBJECT_VIDEO = "workout";
export const OBJECT_SUPPORT_DOCS = "supportdocs";
export const OBJECT_BOOK = "book";
export const OBJECT_QUIZ = "activity";
export const OBJECT_VIDEO_INDEX = "videoindex";
export const OBJECT_BATCH_SCHEDULE = "batch_schedule";

/** What content records have as `source` or `type`. */
export const RESOURCE_TYPE_LINK = "Link";
export const RESOURCE_TYPE_HTML = "HTML5";
export const RESOURCE_TYPE_ASSESSMENT = "Assessment";
export const RESOURCE_TYPE_ASSIGNMENT = "Assignment";
export const PRACTICE = "practice";
export const CERTIFICATE = "certificate";

/** Kind under which the phone files web packages. */
export const ISAVAILABLE_HTML_TYPE = "html5conversion";

export const DOCUMENT_FORMAT: string = "original";
/** Rendition of videos that are kept on the phone. */
export const RESOURCE_FORMAT = 480;
/** Renditions asked for when a video is streamed. */
export const RESOURCE_ONLINE_FORMAT = Number.parseFloat(getAndroidVersion()) <= 4.4 ? "480" : "240,480,720";
export const STREAM_TYPE = "m3u8";

/** Sizes of pictures that the portal makes. */
export const OBJECT_PRESET = "category_thumbnail_medium";
export const CHAPTER_IMAGE_PRESET = "chapter_image_small";
export const RESOURCE_PRESET = "video_thumbnail_medium";
export const POSTER_IMAGE_NAME = "medium";

/** Version of the portal's requests. */
export const API_VERSION = 2;

/** Names that another edition has of its own. */
export const edition = {
  PROJECT_TITLE: "Zolvane",
  CLIENT_NAME: "Zolvane",
};
