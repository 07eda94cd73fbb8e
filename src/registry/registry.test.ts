import { expect, test, vi } from "vitest";
import { chooseGeneric, startPage } from "../../test/app";
import { CONTROLLER, type ServiceConfig, type ViewConfig } from "../core/controller";
import { View } from "../core/view";
import { SERVICECONFIG } from "./services";
import { VIEWCONFIG } from "./views";

const names = (list: string): string[] => list.trim().split(/\s+/).sort();

// Notifications, links and the phone name screens as texts, which no compiler checks.
const VIEWS = names(`
  HomePage RightMenu Sync Error Send Receive FileTransfer AllSubjects Dashboard DashBoardChapter DashboardWeeks
  DashBoardQuiz Category Course Resource Bootstrap Welcome Signin Class Streams Register Books Quiz Practicequiz
  Certificatequiz Mcq Incorrectanswers Truefalse LongAnswer ShortAnswer Match Report Summary BookItem NotesList
  Notifications InfoList EbookList SupportDocsList NotesItem Search UnsubscribedResource ForumTopics Comments
  PostQuestion SamlError MyProfile Dadiz UserFaq MyBadges Tchrlogin GeneratePasscode Weeks Championship Raduz Vizi
  AddPoints AddParentPoints MyPoints Redeem ComparisonReport SkillAtHome SubSkillStatus ProgramSchedule
  MidTermReports ForgotPassword ChangePassword Webinar WebinarInactive ChallengeTab TemplateList ChallengeList
  ChallengeDetails ChallengeParticipants ChallengeResult
`);
const SERVICES = names(`
  Category PeerSync Course Sync Chapter Resource Bootstrap Webinar Group ContentUtils Books Settings User Quiz Toc
  Utils AskanExpert Task Blogs Challenge
`);
/** Screens of both editions lead to these, but only the generic one has them. */
const GENERIC_ONLY = names(`
  Accuracy AllBlogs Assignment BlogComments ChooseClass ComparisonChart Downloads ExpertAnswer Game Glossary Help
  LevelWiseReport ListAllQuizzes ListTask MatchBreak McqBreak MyActivities MyBlogs PostReply QuestionBreak
  QuestionList ScoreCard ShortandLongQuestionBreak SigninLanding StudyLive SubscribedCategories TestCollection
  TestSeries TestSeriesSelection TestSummary TimeManagement TopicWiseReport TrueFalseBreak UserCertificate
  UserStatistics
`);

test("the shipped edition has its screens and services, and no others", () => {
  expect(Object.keys(VIEWCONFIG).sort()).toEqual(VIEWS);
  expect(Object.keys(SERVICECONFIG).sort()).toEqual(SERVICES);
});

test.each([
  ["shipped", startPage, VIEWS],
  ["generic", chooseGeneric, [...VIEWS, ...GENERIC_ONLY]],
])(
  "every screen and service of the %s edition loads and can be created",
  async (_edition, choose, expected) => {
    const loadConfig = vi.spyOn(CONTROLLER, "loadConfig");
    choose();
    const [services, views]: [ServiceConfig, ViewConfig] = loadConfig.mock.lastCall ?? [{}, {}];
    loadConfig.mockRestore();

    expect(Object.keys(views)).toEqual(expect.arrayContaining(expected));
    for (const [name, load] of Object.entries(views)) expect(new (await load())(), name).toBeInstanceOf(View);
    expect(Object.keys(services).sort()).toEqual(SERVICES);
    for (const [name, Service] of Object.entries(services)) {
      // An import circle would leave an operation undefined.
      expect(Object.values(new Service()), name).not.toContain(undefined);
    }
  },
  180_000,
);
