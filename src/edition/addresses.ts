/** The portal's base address, without a "/" at its end. */
export const OBJECT_SERVER_DOMAIN = Platform.getPortalDomain();
export const PORTAL_SERVER_DOMAIN = OBJECT_SERVER_DOMAIN;

/** Server of pictures in question texts, now and formerly. */
export const STATIC_SERVER = Platform.getStaticServerURL();
export const OLD_STATIC_SERVER: string | string[] = STATIC_SERVER;

/** The phone's folders for pictures of the catalog, and for files of content items. */
export const OBJECT_DATA_FOLDER = Platform.getDataFolder();
export const OBJECT_RESOURCE_FOLDER = Platform.getResourceFolder();

/** Store of converted documents. */
export const OBJECT_VIDEOS_DOMAIN = new URL(OBJECT_SERVER_DOMAIN).host;

const staging = OBJECT_SERVER_DOMAIN.includes("staging");

/** Sections of the portal's FAQ. */
export const SKILL_AT_HOME_CATEGORY_ID = staging ? "15017" : "15286";
export const FAQ_APP_USAGE_CATEGORY_ID = staging ? "15018" : "15285";

/** Mail domain of the students' user names. */
export const AT_ZOLVANE = "@school.test";

/** Where the app can be had. */
const ZOLVANE_INVITE_LINK = `${OBJECT_SERVER_DOMAIN}/`;
export const INVITE_MAIL_FORMAT = `Hi, \n\n Here's the link to the Zolvane App. \n\n ${ZOLVANE_INVITE_LINK}\n`;

/** The portal's page of a user's downloads. */
export const DOWNLOADS_URL = "/userdownload";

export const APP_BANNER_JSON_URL = `${STATIC_SERVER}/banners.json`;
export const VESQUO_SOLUTION_JSON_URL = `${STATIC_SERVER}/solutions.json`;
