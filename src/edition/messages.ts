export const INTERNET_ERROR = "Internet is required.";
export const ERROR_MESSAGE = "Something went wrong. Please check your internet connection and try again.";
export const USER_LOGOUT_ERROR = "It Looks like your session has expired. Please Login again.";
export const FORCE_SYNC = "Starting force Sync";

export const CATEGORY_PAGE_TITLE = "All Skills";
export const NOTES_TITLE = "Notes";
export const RESOURCE_ERROR =
  "There is some problem while performing this operation. \n        Please check your internet connection or contact Zolvane support for further assistance.";
export const USER_SUBSCRIPTION_ERROR =
  "You are not subscribed to any subskills, please contact Zolvane support for further assistance.";
