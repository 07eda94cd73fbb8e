/** The portal's base address, without a "/" at its end. */
export const OBJECT_SERVER_DOMAIN = Platform.getPortalDomain();

/** The phone's folders for pictures of the catalog, and for files of content items. */
export const OBJECT_DATA_FOLDER = Platform.getDataFolder();
export const OBJECT_RESOURCE_FOLDER = Platform.getResourceFolder();
