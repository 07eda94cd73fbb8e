import { edition, isGeneric } from "./edition";
import {
  EXPERT,
  MAX_UNATTEMPTED_ENABLED_SUBSKILL,
  OBJECT_CATEGORY,
  OBJECT_CATEGORY_TITLE,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_QUIZ,
  OBJECT_QUIZZES,
  OBJECT_VIDEO,
} from "./words";

/*
 * What the app says. Services return these texts as their failure results and callers compare with them, so two that
 * callers tell apart must differ.
 */

// Titles and labels

export const CATEGORY_PAGE_TITLE = "All Skills";
export const QUIZZES_TITLE = "Workouts";
export const WORKOUT_TITLE = "My Workouts";
export const WORKOUT_DASHBOARD_TITLE = "Weeks";
export const DASHBOARD_TITLE = "My Progress";
export const CONTENTS_TITLE = "Contents";
export const NOTES_TITLE = "Notes";
export const REPORTS_TITLE = "Reports";
export const MY_PROFILE_TITLE = "My Profile";
export const TITLE_BADGES = "My Badges";
export const REDEEM_TITLE = "Redeem Points";
export const CERTIFICATES_TITLE = "My Certificates";
export const SCORECARD_TITLE = "Score Card";
export const SCORECARD_MYSCORE_TITLE = "My Score";
export const TESTSERIES_TITLE = "Test Series";
export const MY_ACTIVITIES_TITLE = "My Activities";
export const ATTENDANCE_TITLE = "Attendance";
export const TITIE_TEST_SUMMARY = "Test Summary";
export const MY_CHALLENGES = isGeneric() ? "My Challenges" : "Quellix";
export const GENERAL_NOTIFICATIONS_TITLE = "Announcements";
export const WEBINAR_TITLE = "Webinar";
export const TEACHER_LOGIN = "Teacher Login";
export const ABOUT_US_TITLE = "About Us";
export const ASKANEXPERT_TITLE = "Ask A Faculty";
export const POST_QUESTION = "Post a question";
export const POSTREPLY_TITLE = "Post a reply";
export const QUESTION_TITLE = "Question";
export const EXPERTANSWER_TITLE = `${EXPERT}'s Answer`;
export const EXPERT_TITLE = "EXPERT";
export const EXPERT_ANSWER = `Answered by ${EXPERT}`;

// Network and sign-out

export const INTERNET_ERROR = "Internet is required.";
export const ERROR_MESSAGE = "Something went wrong. Please check your internet connection and try again.";
export const TRY_LATER_ERROR = "Something went wrong. Please try again later";
export const RESOURCE_ERROR = `There is some problem while performing this operation. \n        Please check your internet connection or contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const OPERATION_ERROR = "There is some problem while performing this operation. Please try later.";
export const USER_LOGOUT_ERROR = "It Looks like your session has expired. Please Login again.";
export const UNAUTHORIZED_USER = `Unauthorized user, please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const NETWORK_ERROR =
  "There seems to be an issue with your Mobile Data Settings. Kindly change your APN Network and try again.";
export const FORCE_LOGIN_USER_BLOCK_MESSAGE =
  'It\'s been a while since you connected to the internet. Please connect to the internet and click on "Sync" below to get access to your courses.';
export const DATA_SYNC_MESSAGE = "Please wait for a minute for the data to sync. Kindly close the app and re-open.";
export const FORCE_SYNC = "Starting force Sync";
export const SYNC_START = "Starting Sync";
export const LOGOUT_FAILURE = "There is some problem while logging out. Please try later.";

// Sign-in and account

export const ENTER_USERNAME = "Please enter username.";
export const VALID_USERNAME = "Please provide a valid username.";
export const ENTER_ALL_FIELDS = "Please enter all the fields";
export const EMAIL_EMPTY = "Email field cannot be left empty";
export const MOB_NUM_EMPTY = "Mobile Number field cannot be left empty.";
export const VALID_MOB_NUM = "Please provide a valid mobile number.";
export const PASSWORD_EMPTY = "Please provide the Password";
export const VALID_EMAIL = "Invalid Email Address";
export const ENTER_GRADE = "Select a grade";
export const ENTER_FIRSTNAME = "Enter Firstname.";
export const ENTER_PARENT_NAME = "Enter Parent's Name";
export const ENTER_PARENT_NUMBER = "Enter Parent's contact Number";
export const ONLY_ALPHABETS_ALLOWED = "Enter alphabet only";
const PLACE_NAME = "can contain letters, digits, spaces and the characters & - . , ' ( )";
export const ENTER_VALID_APT_NAME = `Apartment Name ${PLACE_NAME}`;
export const ENTER_VALID_SCHOOL_NAME = `School Name ${PLACE_NAME}`;
export const ENTER_VALID_CENTER_NAME = `Center Name ${PLACE_NAME}`;
export const ENTER_VALID_PINCODE = "Pincode should contain 6 digits only";
/** Follows the number or name that was entered. */
export const USER_MOBILE_ALREADY_REGISTERED =
  " is already registered. New username has been suggested, which can be used to \n                                    register or can be modified.";
export const USER_CREATION_FAILURE = "There is some problem in creating user.Please try later.";
export const USER_ALREADY_REGISTERED = "The Email Id already exists. Please enter a different Email Id.";
export const MOBILE_NO_ALREADY_EXIST_ERROR_MESSAGE =
  "This number already exist, please register with another number or login.";
export const USER_EXIST_CHECK_ERROR = "There is some problem while registering the user. Please try again later.";
export const USER_LOGIN_FAILURE = "There is some problem while logging in. Please try later.";
export const LOGIN_FAILURE = "The email and password do not match";
export const USER_NOT_REGISTERED = "User is not registered";
export const USER_NOT_EXISTS = "This user does not exist";
export const USER_ALREADY_EXIST = "This user already exists";
export const USER_HAS_BLOCKED_MESSAGE = `We are sorry, your account is blocked. Please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const EMAIL_ID_DOES_NOT_EXIST = "Parent's email id is not registered to send mail.";
export const EMAIL_ID_DOES_NOT_EXIST_MESSAGE = "This email id is not registered.";
export const USER_HAS_MORE_THEN_ONE_EMAIL_ID_MESSAGE = "More than one email id is registered for this user.";
export const INVALID_MOBILE_NUMBER_MESSAGE = "This is not a valid mobile number.";
export const MOBILE_NO_NOT_VERIFIED_MESSAGE = "This mobile number is not verified.";
export const MOBILE_NO_ALREADY_EXIST = "This mobile number is already in use.";
export const MOBILE_NO_ASSOCIATED_WITH_MULTIPLE_ACC_MESSAGE = "Several accounts use this mobile number.";
export const OTP_DOES_NOT_MATCH_MESSAGE = "The code does not match. Please check it and try again.";
export const OTP_EXPIRED_MESSAGE = "This code has expired. Please ask for a new one.";
/** The address follows, partly masked. */
export const FORGOT_PASSWORD_MESSAGE = "An email has been sent with the new password to your registered email id: ";
export const EDIT_USER_FAILURE = "There is some problem in editing the user.Please try later.";
export const GET_USER_GROUPS_FAILURE = "Error while getting user groups";
export const GET_USER_INFO_FAILURE = "Error while getting user info";
export const NO_USER_PRODUCTS = "The user has not brought any products";
export const INSTALLATION_ERROR = `Installation cannot be completed. Contact ${edition.CLIENT_NAME} support with your user details for further assistance`;
export const CHANGES_MAY_NOT_BE_SAVED = "Edited data will not be saved on clicking Back";
export const CHANGES_SAVED = "Changes saved successfully.";
export const CHANGE_PASSWORD_EMPTY = "Enter Old Password";
export const NEW_PASSWORD_EMPTY = "Enter New Password";
export const CONFIRM_PASSWORD_EMPTY = "Enter Confirm Password";
export const NEW_CONFIRM_PASSWORD_NO_MATCH = "New Password and Confirm Password do not match";
export const SPACE_SPL_CHAR_IN_NEW_PASSWORD = "New Password contains space or special characters.";
export const OLD_PASSWORD_NO_MATCH = "Enter valid Old Password";
export const PASSWORD_CHANGE_SUCCESS = "Password changed successfully!";
export const WRONG_CURRENT_PASSWORD = "Old password is incorrect.";
export const CHANGE_PASSWORD_FAILURE =
  "Something went wrong while changing the password. Please check your internet connection and try again.";

// The teacher's review

export const ENTER_PASSCODE = "Please enter Passcode to proceed";
export const INVALID_PASSCODE_MESSAGE = "Please enter only numbers";
export const INCORRECT_PASSCODE = "Passcode entered is incorrect. Please enter correct Passcode or generate a new one.";
export const PASSCODE_EXPIRED = "Your Passcode has expired. Please generate a new Passcode.";
export const PASSCODE_VALIDITY_MSG = "You can use the Passcode to login from any device for next 8 hours.";
export const PASSCODE_GENERATE_ERROR = "Passcode could not be generated. Please try again.";
export const USER_DOESNT_EXIST = "This is not a valid Faculty ID";
export const FACULTY_LOGGED_OUT = "The Faculty has been logged off!";
export const ASK_MARK_ATTENDANCE = "Would you like to mark attendance?";
export const ATTENDANCE_MARKED = "Attendance Marked";
export const ATTENDANCE_ALREADY_MARKED = "Attendance has been marked already";
export const ATTENDANCE_NO_MARK = `There was some problem while marking attendance. Please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const SELECT_SUBSKILL = "Please select a Subskill";
export const PROVIDE_FEEDBACK_RATING = "Please rate your child's efforts!";
export const PROVIDE_FEEDBACK_POINTS = "Please give points for your child's performance!";
export const PROVIDE_FEEDBACK_RATING_N_POINTS = "Please rate your child's efforts & give points for the performance!";
export const CONFIRM_QUIZ_DELETE_MESSAGE = "Are you sure you want to give the user another attempt? ";
export const SUBSKILL_ATTEMPT_DELETE_MESSAGE = "Are you sure you want to Reset the Subskill?";
export const CONTEST_RECORDED_MSG =
  "Your contest is recorded. Teacher will discuss the solution in the next review session.";
export const COMMENTS_ERROR_MESSAGE =
  "There was some problem while retrieving Comments. Please check your internet connection and try again.";
export const ADD_COMMENTS = "Please add your comments!";

// Programme and access

export const NO_LEARNING_PATH = `You do not have any active ${OBJECT_COURSE}s, please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const NOT_ENROLLED = "You are not enrolled to this Program";
export const ONLY_ONE_MODULE = "Your Program currently contains only one module";
export const DO_NOT_ALLOW_ENABLING_SUBKILL = `More than ${MAX_UNATTEMPTED_ENABLED_SUBSKILL} subskills cannot be enabled.`;
export const HIGHEST_LEVEL = "This is the highest level, cannot upgrade further!";
export const STARTING_LEVEL = "This is the starting level!";
export const REQUEST_ALREADY_EXISTS = "Level Change Request already exists for this sub-skill.";
export const LEVEL_CHANGE_REQUEST_REGISTERED = "Level Change Request has been registered for this sub-skill.";
export const SEQUENTIAL_LEARNING_ERROR =
  "It is not yet time for you to view this section. <br/>OR<br/>You have earlier steps to be completed in sequence before you can view this. <br/>Please standby until it is time to view this section if all earlier steps in sequence have been completed by you.";
export const RECOMMENDED_COURSE_ERROR =
  "Prerequisite  courses are not completed. Please complete the prerequisites courses to get this enabled.";
export const USER_SUBSCRIPTION_ERROR = `You are not subscribed to any ${OBJECT_COURSE}s, please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const UNSUBSCRIBED_RESOURCE_MESSAGE = `You are not subscribed to this ${OBJECT_COURSE}, please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const CHANGE_CLASS_SUBSCRIPTION_ERROR = "Your subscription does not include this class.";
export const NO_MODULES = `There are no ${OBJECT_CHAPTER}s under this ${OBJECT_COURSE}`;
export const NO_SUBSKILLS = `There are no ${OBJECT_COURSE}s under this ${OBJECT_CATEGORY}`;
export const CATEGORY_OR_CHAPTER_INFO_ERROR = "This link does not say what to open. Please ask for a new one.";
export const CHAMPIONSHIP_NO_ACCESS = `You do not have access to the Championship ${OBJECT_QUIZZES}. Please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const POST_ACCESS_ERROR = `You don't have access to Ask a Guide. To get regular access, please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const LIMIT_OF_QUESTIONS = "Only two questions can be asked per day.";
export const QUESTION_POSTED = "Your question has been posted";
export const REPLY_POSTED = "Your reply has been posted";
export const POST_QUESTION_OR_COMMENT_ERROR_MESSAGE =
  "This could not be posted. You may have reached today's limit. Please try again later.";
export const SELECT_CATEGORY_MESSAGE = `Please select any ${OBJECT_CATEGORY_TITLE}`;
export const SELECT_SOURCE_ERROR_MESSAGE = "Please select the source of your question.";
export const ENTER_OTHER_STANDARD_BOOKS_ERROR = "Please tell us which book the question is from.";
export const GET_REDEMPTION_FAILURE = "There are no goodies for redemption";
export const GET_REDEEMPOINTS_FAILURE = "The points could not be redeemed. Please try later.";
export const YOU_HAVE_NO_BADGES_EARNED = "You have no Badges earned";
export const WEBINAR_RESTART_MSG =
  "Webinar has already been completed. Do you want to start another session of this Webinar?";
export const WEBINAR_ACCOUNT_PROBLEM = "Not able to start the Webinar, due to a problem in the Webinar Account.";

// Downloads

export const FILE_NOT_AVAILABLE_AND_DOWNLOAD =
  "File has not been downloaded. Click on the button below to start downloading.";
export const FILE_DOWNLOAD_IN_PROGRESS = "File download is in progress.";
export const FILE_NOT_AVAILABLE = "File has not been downloaded";
export const NO_INTERNET_AND_FILE_NOT_AVAILABLE = "File has not been downloaded";
export const FILE_NOT_AVALABLE_FOR_DOWNLOAD = `This ${OBJECT_VIDEO} is not available for download.`;
export const Download_InProgress = "File added for downloading";
export const VIDEO_DOWNLOAD_INPROGRESS = "Video added for downloading";
export const Quiz_Download_InProgress = `${OBJECT_QUIZ} added for downloading.`;
export const FILE_NOT_AVAILABLE_TO_VIEW = "File is not available to view the content.";

// Quizzes and games

export const QUIZ_ERROR_MESSAGE = `There is some problem while starting the ${OBJECT_QUIZ}.`;
export const PROBLEM_STARTING_QUIZ_MSG = `There is some problem while starting the ${OBJECT_QUIZ}. Please contact ${edition.PROJECT_TITLE} support for further assistance.`;
export const NO_QUESTIONS = `There are no questions under this ${OBJECT_QUIZ}.`;
export const NO_QOTD_ERROR = "There is no question for today. Please come back tomorrow.";
export const QUIZ_SKIP_ERROR = `All questions need to be answered to submit the ${OBJECT_QUIZ}.`;
export const SKIP_ERROR = "Please answer to continue";
export const SHORT_ANSWER_TYPE_RADIO_ERROR_MESSAGE = "Please choose both digits of your answer";
/** The number and " characters." follow this and the next one. */
export const MIN_CHARACTERS = "Answer should contain minimum ";
export const MAX_CHARACTERS = "Answer can contain maximum of ";
export const QUIZ_END_DATE_ERROR_MESSAGE = `${OBJECT_QUIZ} cannot be attempted. please contact site administrator.`;
export const CHAMP_QUIZ_END_DATE_ERROR_MESSAGE =
  "This is the Tarrow Olympiad test. This section will be active on the scheduled date & Time";
export const CHAMP_QUIZ_SUBMIT_MSG =
  "Great!! It is lovely to  see you completing the Tarrow Olympiad. It is the One and only Tarrow assessment in India.\n You will receive the reports in the next 2 weeks";
export const QUIZ_THANKYOU_MESSAGE = `Thanks for taking the ${OBJECT_QUIZ}!`;
export const RUN_OUT_OF_TIME_MESSAGE = `This ${OBJECT_QUIZ} is not available anymore. You have run out of time.`;
/** Follows the number of minutes. */
export const TIME_REMAINS_MESSAGE = " minute(s) left";
export const QUIZ_NO_INTERNET_TIME_UP = `Time Up! The ${OBJECT_QUIZ} was not submitted. Please check your internet connection and try again.`;
export const QUIZ_NO_INTERNET_NOT_SUBMITTED = `The ${OBJECT_QUIZ} was not submitted. Please check your internet connection and try again.`;
export const QUIZ_ALREADY_STARTED_MSG =
  "Dear Student, It seems you have attempted this test from some other device and not submitted it successfully. Please login the same device to resume your progress.";
export const QUIT_GAME_MSG = "Game is still in progress. Are you sure you want to exit from the game?";
export const FIRST_QUIZ_MSG = `This is the first ${OBJECT_VIDEO}`;
export const FIRST_CONTENT_MSG = `This is the first content of the ${OBJECT_CHAPTER}`;
export const NO_ACTIVITIES_MESSAGE = "No activities available";
/** The time follows. */
export const MYACTIVITIES_END_DATE_MESSAGE = "This activity ended on";
export const NO_TESTS_AVAILABLE = "No tests available!";
export const TEST_COLLECTION_ATTEMPTS_EXCEEDED = `You have crossed the number of attempts, you are not allowed to take the ${OBJECT_QUIZ} now.`;
export const TEST_COLLECTION_ATTEMPTS_CROSSED = TEST_COLLECTION_ATTEMPTS_EXCEEDED;
export const TEST_COLLECTION_CERTIFIED = `You have successfully completed this ${OBJECT_QUIZ}, you can not attempt it again`;
export const TEST_COLLECTION_ERROR = `There is some problem while starting the ${OBJECT_QUIZ}, Please try again later`;
export const TEST_COLLECTION_EMPTY = `There are no ${OBJECT_QUIZ}s added, Please try again later`;

/** Said after a wrong practice answer for which there is no help. */
export const CORRECT_IT = "Please enter correct answer";

export const FILL_IT = "Please fill the option before submitting";
