/** The portal's base address, without a "/" at its end. */
export const OBJECT_SERVER_DOMAIN = Platform.getPortalDomain();
