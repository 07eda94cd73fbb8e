import { CONTROLLER } from "../core/controller";
import { edition } from "../edition/edition";
import { GENERIC_MENU, GENERIC_SWITCHES, GENERIC_TILES, GENERIC_TOP_AREA, GENERIC_VALUES } from "../edition/generic";
import { HOMEPAGEDATA, HOMEPAGEHEADERDATA } from "../edition/home";
import { switches } from "../edition/switches";
import { AskanExpertService } from "../screens/forum/second/askan-expert-service";
import { SERVICECONFIG } from "./services";
import { VIEWCONFIG } from "./views";

/** The screens that the generic edition adds, and those that it has in place of the shipped ones. */
const GENERIC_VIEWS = {
  // Account
  Signin: async () => (await import("../screens/account/platform-signin-view")).PlatformSigninView,
  SigninLanding: async () => (await import("../screens/account/welcome-view")).WelcomeView,
  Register: async () => (await import("../screens/account/register-view")).RegisterWithClassView,
  Error: async () => (await import("../screens/account/platform-error-views")).PlatformErrorView,
  SamlError: async () => (await import("../screens/account/platform-error-views")).PlatformSamlErrorView,
  InfoList: async () => (await import("../screens/account/platform-info-list-view")).PlatformInfoListView,
  MyProfile: async () => (await import("../screens/account/page-views")).ProfileSettingsView,
  UserCertificate: async () => (await import("../screens/account/page-views")).UserCertificateView,
  // Home and its lists
  HomePage: async () => (await import("../screens/home/generic/home-page-view")).HomePageView,
  MyActivities: async () => (await import("../screens/activities/my-activities-view")).MyActivitiesView,
  Assignment: async () => (await import("../screens/activities/assignment-view")).AssignmentView,
  Attendance: async () => (await import("../screens/activities/attendance-view")).AttendanceView,
  ListAllQuizzes: async () => (await import("../screens/activities/list-all-quizzes-view")).ListAllQuizzesView,
  SubscribedCategories: async () =>
    (await import("../screens/catalog/subscribed-categories-view")).SubscribedCategoriesView,
  Downloads: async () => (await import("../screens/home/generic/framed-views")).DownloadsView,
  Glossary: async () => (await import("../screens/home/generic/framed-views")).GlossaryView,
  Help: async () => (await import("../screens/home/generic/framed-views")).HelpView,
  // Progress and practice
  VurnPractice: async () => (await import("../screens/practice/vurn-practice-view")).VurnPracticeView,
  ScoreCard: async () => (await import("../screens/rewards/score-card-view")).ScoreCardView,
  // Catalog
  Course: async () => (await import("../screens/course/tabbed-course-view")).TabbedCourseView,
  // Items and videos
  QuestionBreak: async () => (await import("../screens/breaks/question-break-view")).QuestionBreakView,
  McqBreak: async () => (await import("../screens/breaks/mcq-break-view")).McqBreakView,
  TrueFalseBreak: async () => (await import("../screens/breaks/true-false-break-view")).TrueFalseBreakView,
  MatchBreak: async () => (await import("../screens/breaks/match-break-view")).MatchBreakView,
  ShortandLongQuestionBreak: async () =>
    (await import("../screens/breaks/text-break-view")).ShortandLongQuestionBreakView,
  // Test series and tasks
  ListTask: async () => (await import("../screens/tasks/list-task-view")).ListTaskView,
  CreateTask: async () => (await import("../screens/tasks/create-task-view")).CreateTaskView,
  ChooseClass: async () => (await import("../screens/series/choose-class-view")).ChooseClassView,
  TestCollection: async () => (await import("../screens/series/test-collection-view")).TestCollectionView,
  TestSeriesSelection: async () =>
    (await import("../screens/series/test-series-selection-view")).TestSeriesSelectionView,
  TestSeries: async () => (await import("../screens/series/test-series-view")).TestSeriesView,
  TestSummary: async () => (await import("../screens/series/test-summary-view")).TestSummaryView,
  QuestionList: async () => (await import("../screens/series/question-list-view")).QuestionListView,
  UserStatistics: async () => (await import("../screens/series/user-statistics-view")).UserStatisticsView,
  Accuracy: async () => (await import("../screens/series/pie-views")).AccuracyView,
  TimeManagement: async () => (await import("../screens/series/pie-views")).TimeManagementView,
  ComparisonChart: async () => (await import("../screens/series/table-views")).ComparisonChartView,
  TopicWiseReport: async () => (await import("../screens/series/table-views")).TopicWiseReportView,
  LevelWiseReport: async () => (await import("../screens/series/table-views")).LevelWiseReportView,
  // Challenges
  Game: VIEWCONFIG.ChallengeTab,
  // Forum, blogs and webinars
  ForumTopics: async () => (await import("../screens/forum/second/forum-topics-view")).ForumTopicsView,
  Comments: async () => (await import("../screens/forum/second/comments-view")).CommentsView,
  ExpertAnswer: async () => (await import("../screens/forum/second/expert-answer-view")).ExpertAnswerView,
  PostQuestion: async () => (await import("../screens/forum/second/post-question-view")).PostQuestionView,
  PostReply: async () => (await import("../screens/forum/second/post-reply-view")).PostReplyView,
  MyBlogs: async () => (await import("../screens/blogs/blog-list-views")).MyBlogsView,
  AllBlogs: async () => (await import("../screens/blogs/blog-list-views")).AllBlogsView,
  BlogComments: async () => (await import("../screens/blogs/blog-comments-view")).BlogCommentsView,
  StudyLive: VIEWCONFIG.Webinar,
  // From phone to phone
  ServerConnection: async () => (await import("../screens/peers/server-connection-view")).ServerConnectionView,
};

const GENERIC_SERVICES = {
  AskanExpert: AskanExpertService,
};

/** Lays the generic edition over the shipped one. */
export function loadGenericEdition(): void {
  Object.assign(switches, GENERIC_SWITCHES);
  Object.assign(edition, GENERIC_VALUES);
  Object.assign(HOMEPAGEDATA, GENERIC_TOP_AREA, { data: [...HOMEPAGEDATA.data, ...GENERIC_TILES] });
  const rows = HOMEPAGEHEADERDATA.data.filter((row) => !GENERIC_MENU.some(({ id }) => id === row.id));
  HOMEPAGEHEADERDATA.data = [...rows.slice(0, -1), ...GENERIC_MENU, ...rows.slice(-1)];
  CONTROLLER.loadConfig({ ...SERVICECONFIG, ...GENERIC_SERVICES }, { ...VIEWCONFIG, ...GENERIC_VIEWS });
}

// A name that both editions have keeps the type of the shipped class.
type AddedViews = Omit<typeof GENERIC_VIEWS, keyof typeof VIEWCONFIG>;
type AddedServices = Omit<typeof GENERIC_SERVICES, keyof typeof SERVICECONFIG>;
declare module "../core/screens" {
  interface Screens extends AddedViews {}
}
declare module "../core/controller" {
  interface Services extends AddedServices {}
}
