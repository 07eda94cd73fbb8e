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
export const LOGIN_FAILURE = "The email and password do not match";
export const USER_NOT_REGISTERED = "User is not registered";
export const USER_LOGIN_FAILURE = "There is some problem while logging in. Please try later.";
export const LOGOUT_FAILURE = "There is some problem while logging out. Please try later.";
export const USER_NOT_EXISTS = "This user does not exist";
export const USER_ALREADY_EXIST = "This user already exists";
export const EDIT_USER_FAILURE = "There is some problem in editing the user.Please try later.";
export const GET_USER_INFO_FAILURE = "Error while getting user info";
export const GET_USER_GROUPS_FAILURE = "Error while getting user groups";
export const USER_ALREADY_REGISTERED = "The Email Id already exists. Please enter a different Email Id.";
export const MOBILE_NO_ALREADY_EXIST_ERROR_MESSAGE =
  "This number already exist, please register with another number or login.";
export const USER_CREATION_FAILURE = "There is some problem in creating user.Please try later.";
export const USER_EXIST_CHECK_ERROR = "There is some problem while registering the user. Please try again later.";
export const USER_HAS_BLOCKED_MESSAGE =
  "We are sorry, your account is blocked. Please contact Zolvane support for further assistance.";
export const EMAIL_ID_DOES_NOT_EXIST = "Parent's email id is not registered to send mail.";
export const WRONG_CURRENT_PASSWORD = "Old password is incorrect.";
export const CHANGE_PASSWORD_FAILURE =
  "Something went wrong while changing the password. Please check your internet connection and try again.";
export const CHANGE_CLASS_SUBSCRIPTION_ERROR = "Your subscription does not include this class.";
export const OPERATION_ERROR = "There is some problem while performing this operation. Please try later.";
export const GET_REDEMPTION_FAILURE = "There are no goodies for redemption";
export const GET_REDEEMPOINTS_FAILURE = "The points could not be redeemed. Please try later.";
export const HIGHEST_LEVEL = "This is the highest level, cannot upgrade further!";
export const STARTING_LEVEL = "This is the starting level!";
export const REQUEST_ALREADY_EXISTS = "Level Change Request already exists for this sub-skill.";
export const SEQUENTIAL_LEARNING_ERROR =
  "It is not yet time for you to view this section. <br/>OR<br/>You have earlier steps to be completed in sequence before you can view this. <br/>Please standby until it is time to view this section if all earlier steps in sequence have been completed by you.";
export const ENTER_ALL_FIELDS = "Please enter all the fields";
export const ENTER_USERNAME = "Please enter username.";
export const VALID_USERNAME = "Please provide a valid username.";
export const PASSWORD_EMPTY = "Please provide the Password";
export const INSTALLATION_ERROR =
  "Installation cannot be completed. Contact Zolvane support with your user details for further assistance";
export const NETWORK_ERROR =
  "There seems to be an issue with your Mobile Data Settings. Kindly change your APN Network and try again.";
export const FORCE_LOGIN_USER_BLOCK_MESSAGE =
  'It\'s been a while since you connected to the internet. Please connect to the internet and click on "Sync" below to get access to your courses.';
export const DATA_SYNC_MESSAGE = "Please wait for a minute for the data to sync. Kindly close the app and re-open.";
export const UNAUTHORIZED_USER = "Unauthorized user, please contact Zolvane support for further assistance.";
/** The phone's text when a file is complete; "" for none. */
export const DOWNLOAD_NOTIFICATION_MESSAGE = "";
export const Download_InProgress = "File added for downloading";
export const VIDEO_DOWNLOAD_INPROGRESS = "Video added for downloading";
export const Quiz_Download_InProgress = "activity added for downloading.";
export const FILE_NOT_AVAILABLE = "File has not been downloaded";
export const NO_INTERNET_AND_FILE_NOT_AVAILABLE = "File has not been downloaded";
export const FILE_DOWNLOAD_IN_PROGRESS = "File download is in progress.";
export const FILE_NOT_AVAILABLE_AND_DOWNLOAD =
  "File has not been downloaded. Click on the button below to start downloading.";
export const FILE_NOT_AVALABLE_FOR_DOWNLOAD = "This workout is not available for download.";
export const UNSUBSCRIBED_RESOURCE_MESSAGE =
  "You are not subscribed to this subskill, please contact Zolvane support for further assistance.";
export const NO_MODULES = "There are no modules under this subskill";
export const NO_SUBSKILLS = "There are no subskills under this skill";
export const LINK_ERROR = "This link does not say what to open. Please ask for a new one.";
