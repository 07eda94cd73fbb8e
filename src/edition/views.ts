/*
 * Ties view names to functions that import a screen's module when called and resolve to one named
 * export of it. The type import is erased, so loading this table loads no screen.
 */
import type { ViewConfig } from "../core/controller";

/** View name to its screen. The screen's module, templates and styles arrive with its first opening. */
export const VIEWCONFIG: ViewConfig = {
  // The path stays a literal so that the bundler can find the module and split it off. A failed
  // load rejects the promise, which the caller has to handle.
  BookItem: async () => (await import("../books/bookitemview")).BookItemView,
  Course: async () => (await import("../course/courseview")).CourseView,
  Resource: async () => (await import("../resource/resourceview")).ResourceView,
  HomePage: async () => (await import("../home/homepageview")).HomePageView,
  Practicequiz: async () => (await import("../quiz/practicequizview")).PracticequizView,
  RightMenu: async () => (await import("../home/rightmenuview")).RightMenuView,
  // PARENT_MENU refers to this key as text, so both must change together.
  InfoList: async () => (await import("../account/infolistview")).InfoListView,
  Weeks: async () => (await import("../programme/weeksview")).WeeksView,
  Certificatequiz: async () => (await import("../exam/certificatequizview")).CertificatequizView,
  Mcq: async () => (await import("../question/mcqview")).McqView,
  Truefalse: async () => (await import("../question/truefalseview")).TruefalseView,
  Report: async () => (await import("../report/reportview")).ReportView,
  Signin: async () => (await import("../account/signinview")).SigninView,
  Bootstrap: async () => (await import("../account/bootstrapview")).BootstrapView,
  Error: async () => (await import("../account/errorview")).ErrorView,
  SamlError: async () => (await import("../account/samlerrorview")).SamlErrorView,
};
