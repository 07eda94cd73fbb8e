/** View name to its screen. The screen's module, templates and styles arrive with its first opening. */
export const VIEWCONFIG = {
  InfoList: async () => (await import("../screens/account/info-list-view")).InfoListView,
  Signin: async () => (await import("../screens/account/signin-view")).SigninView,
  Bootstrap: async () => (await import("../screens/account/bootstrap-view")).BootstrapView,
  Error: async () => (await import("../screens/account/error-view")).ErrorView,
  SamlError: async () => (await import("../screens/account/saml-error-view")).SamlErrorView,

  HomePage: async () => (await import("../screens/home/home-page-view")).HomePageView,
  RightMenu: async () => (await import("../screens/home/right-menu-view")).RightMenuView,

  Weeks: async () => (await import("../screens/programme/weeks-view")).WeeksView,
  DashboardWeeks: async () => (await import("../screens/progress/dashboard-weeks-view")).DashboardWeeksView,
  DashBoardQuiz: async () => (await import("../screens/progress/dashboard-quiz-view")).DashBoardQuizView,
  SubSkillStatus: async () => (await import("../screens/progress/subskill-status-view")).SubSkillStatusView,

  AllSubjects: async () => (await import("../screens/catalog/all-subjects-view")).AllSubjectsView,
  Category: async () => (await import("../screens/catalog/category-view")).CategoryView,
  Dashboard: async () => (await import("../screens/catalog/dashboard-view")).DashboardView,
  DashBoardChapter: async () => (await import("../screens/catalog/dashboard-chapter-view")).DashBoardChapterView,

  NotesList: async () => (await import("../screens/notes/notes-list-view")).NotesListView,
  NotesItem: async () => (await import("../screens/notes/notes-item-view")).NotesItemView,

  Course: async () => (await import("../screens/course/course-view")).CourseView,
  EbookList: async () => (await import("../screens/course/ebook-list-view")).EbookListView,

  Resource: async () => (await import("../screens/resource/resource-view")).ResourceView,

  BookItem: async () => (await import("../screens/books/book-item-view")).BookItemView,
  Books: async () => (await import("../screens/books/books-view")).BooksView,

  Practicequiz: async () => (await import("../screens/quiz/practice-quiz-view")).PracticequizView,

  Certificatequiz: async () => (await import("../screens/exam/certificate-quiz-view")).CertificatequizView,

  Mcq: async () => (await import("../screens/question/mcq-view")).McqView,
  Truefalse: async () => (await import("../screens/question/true-false-view")).TruefalseView,
  Match: async () => (await import("../screens/question/match-view")).MatchView,
  ShortAnswer: async () => (await import("../screens/question/short-answer-view")).ShortAnswerView,
  LongAnswer: async () => (await import("../screens/question/long-answer-view")).LongAnswerView,

  Report: async () => (await import("../screens/report/report-view")).ReportView,

  Tchrlogin: async () => (await import("../screens/teacher/teacher-login-view")).TchrloginView,
  GeneratePasscode: async () => (await import("../screens/teacher/generate-passcode-view")).GeneratePasscodeView,
  AddPoints: async () => (await import("../screens/teacher/add-points-view")).AddPointsView,
  AddParentPoints: async () => (await import("../screens/teacher/add-parent-points-view")).AddParentPointsView,
};

type Registered = typeof VIEWCONFIG;
declare module "../core/screens" {
  interface Screens extends Registered {}
}
