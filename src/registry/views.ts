/*
 * Gives the app its table of screens: a view name leads to a function that imports the screen's
 * module when called and resolves to the class itself. The names are the strings passed to
 * CONTROLLER.loadView elsewhere, such as "Course" in the report's way back. The entries of
 * PEER_VIEWS are spread into the same table. Its type is then merged into the core's Screens
 * interface, so one entry here serves both the running app and the type check.
 */
import { PEER_VIEWS } from "./peer-views";

/** View name to its screen. The screen's module, templates and styles arrive with its first opening. */
export const VIEWCONFIG = {
  // An entry must stay a function, because a bare import() would start loading as soon as this
  // table is built. The import is awaited inside the parentheses, since the class is a property of
  // the loaded module and not of the promise. A failed load rejects the returned promise, which is
  // left to whoever calls the entry.
  InfoList: async () => (await import("../screens/account/info-list-view")).InfoListView,
  ChangePassword: async () => (await import("../screens/account/change-password-view")).ChangePasswordView,
  MyProfile: async () => (await import("../screens/account/my-profile-view")).MyProfileView,
  UserFaq: async () => (await import("../screens/account/page-views")).UserFaqView,
  Signin: async () => (await import("../screens/account/signin-view")).SigninView,
  Register: async () => (await import("../screens/account/register-view")).RegisterView,
  ForgotPassword: async () => (await import("../screens/account/forgot-password-view")).ForgotPasswordView,
  // Class and Streams name the same module. It is evaluated once, so after one of them has been
  // opened the other gets its class from the module already loaded.
  Class: async () => (await import("../screens/account/class-views")).ClassView,
  Streams: async () => (await import("../screens/account/class-views")).StreamsView,
  Welcome: async () => (await import("../screens/account/welcome-view")).WelcomeView,
  // openBootstrap saves the user before it opens this view. That order counts, since the view's
  // render takes the groups from the stored currentuser and not from the parameters of loadView.
  Bootstrap: async () => (await import("../screens/account/bootstrap-view")).BootstrapView,
  Error: async () => (await import("../screens/account/error-view")).ErrorView,
  SamlError: async () => (await import("../screens/account/saml-error-view")).SamlErrorView,

  HomePage: async () => (await import("../screens/home/home-page-view")).HomePageView,
  RightMenu: async () => (await import("../screens/home/right-menu-view")).RightMenuView,

  Weeks: async () => (await import("../screens/programme/weeks-view")).WeeksView,
  ProgramSchedule: async () => (await import("../screens/programme/program-schedule-view")).ProgramScheduleView,
  DashboardWeeks: async () => (await import("../screens/progress/dashboard-weeks-view")).DashboardWeeksView,
  // Names are matched by exact spelling: DashBoardQuiz has a capital B, DashboardWeeks has not.
  // The report's Back compares activeParentView with this very string, so a new spelling here has
  // to be carried there too.
  DashBoardQuiz: async () => (await import("../screens/progress/dashboard-quiz-view")).DashBoardQuizView,
  SubSkillStatus: async () => (await import("../screens/progress/subskill-status-view")).SubSkillStatusView,
  MidTermReports: async () => (await import("../screens/progress/mid-term-reports-view")).MidTermReportsView,
  ComparisonReport: async () => (await import("../screens/progress/comparison-report-view")).ComparisonReportView,

  Championship: async () => (await import("../screens/practice/championship-view")).ChampionshipView,
  Vizi: async () => (await import("../screens/practice/vizi-view")).ViziView,
  Raduz: async () => (await import("../screens/practice/page-views")).RaduzView,
  SkillAtHome: async () => (await import("../screens/practice/page-views")).SkillAtHomeView,
  Dadiz: async () => (await import("../screens/practice/page-views")).DadizView,

  Notifications: async () => (await import("../screens/notifications/notifications-view")).NotificationsView,

  Redeem: async () => (await import("../screens/rewards/redeem-view")).RedeemView,
  MyPoints: async () => (await import("../screens/rewards/my-points-view")).MyPointsView,
  MyBadges: async () => (await import("../screens/rewards/my-badges-view")).MyBadgesView,

  AllSubjects: async () => (await import("../screens/catalog/all-subjects-view")).AllSubjectsView,
  Category: async () => (await import("../screens/catalog/category-view")).CategoryView,
  Dashboard: async () => (await import("../screens/catalog/dashboard-view")).DashboardView,
  DashBoardChapter: async () => (await import("../screens/catalog/dashboard-chapter-view")).DashBoardChapterView,

  NotesList: async () => (await import("../screens/notes/notes-list-view")).NotesListView,
  NotesItem: async () => (await import("../screens/notes/notes-item-view")).NotesItemView,

  Course: async () => (await import("../screens/course/course-view")).CourseView,
  EbookList: async () => (await import("../screens/course/ebook-list-view")).EbookListView,

  Resource: async () => (await import("../screens/resource/resource-view")).ResourceView,
  UnsubscribedResource: async () => (await import("../screens/resource/unsubscribed-view")).UnsubscribedResourceView,
  SupportDocsList: async () => (await import("../screens/course/support-docs-view")).SupportDocsListView,
  Search: async () => (await import("../screens/search/search-view")).SearchView,

  BookItem: async () => (await import("../screens/books/book-item-view")).BookItemView,
  Books: async () => (await import("../screens/books/books-view")).BooksView,

  ForumTopics: async () => (await import("../screens/forum/first/forum-topics-view")).ForumTopicsView,
  Comments: async () => (await import("../screens/forum/first/comments-view")).CommentsView,
  PostQuestion: async () => (await import("../screens/forum/first/post-question-view")).PostQuestionView,

  Webinar: async () => (await import("../screens/webinar/webinar-view")).WebinarView,
  ...PEER_VIEWS,
  // Place in the literal decides between equal names. An entry below the spread, like this one,
  // replaces one of the same name from PEER_VIEWS, while an entry above it gives way.
  WebinarInactive: async () => (await import("../screens/webinar/webinar-inactive-view")).WebinarInactiveView,

  Quiz: async () => (await import("../screens/quiz/quiz-view")).QuizView,
  Practicequiz: async () => (await import("../screens/quiz/practice-quiz-view")).PracticequizView,

  Certificatequiz: async () => (await import("../screens/exam/certificate-quiz-view")).CertificatequizView,

  Mcq: async () => (await import("../screens/question/mcq-view")).McqView,
  Truefalse: async () => (await import("../screens/question/true-false-view")).TruefalseView,
  Match: async () => (await import("../screens/question/match-view")).MatchView,
  ShortAnswer: async () => (await import("../screens/question/short-answer-view")).ShortAnswerView,
  LongAnswer: async () => (await import("../screens/question/long-answer-view")).LongAnswerView,

  // Report and Summary are also values of previousView, by which the ways back from a report and a
  // quiz choose their branch.
  Report: async () => (await import("../screens/report/report-view")).ReportView,
  Summary: async () => (await import("../screens/report/summary-view")).SummaryView,

  ChallengeTab: async () => (await import("../screens/challenge/challenge-tab-view")).ChallengeTabView,
  ChallengeList: async () => (await import("../screens/challenge/challenge-list-view")).ChallengeListView,
  ChallengeDetails: async () => (await import("../screens/challenge/challenge-details-view")).ChallengeDetailsView,
  ChallengeParticipants: async () =>
    (await import("../screens/challenge/challenge-participants-view")).ChallengeParticipantsView,
  ChallengeResult: async () => (await import("../screens/challenge/challenge-result-view")).ChallengeResultView,
  TemplateList: async () => (await import("../screens/challenge/template-list-view")).TemplateListView,

  Tchrlogin: async () => (await import("../screens/teacher/teacher-login-view")).TchrloginView,
  GeneratePasscode: async () => (await import("../screens/teacher/generate-passcode-view")).GeneratePasscodeView,
  Incorrectanswers: async () => (await import("../screens/teacher/incorrect-answers-view")).IncorrectanswersView,
  AddPoints: async () => (await import("../screens/teacher/add-points-view")).AddPointsView,
  AddParentPoints: async () => (await import("../screens/teacher/add-parent-points-view")).AddParentPointsView,
};

/**
 * Taken from the value, so a new entry in the table reaches the type by itself, with its name and
 * the class that its loader resolves to.
 */
type Registered = typeof VIEWCONFIG;
/**
 * Adds to the existing module by declaration merging. The path has to resolve to the module that
 * declares Screens, and nothing of this block remains at run time. The empty body is enough, as
 * the members come in through extends.
 */
declare module "../core/screens" {
  interface Screens extends Registered {}
}
