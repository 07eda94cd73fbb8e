import type { Activity, Break, Module, Question, School, Solution, Subskill, Workout } from "./types";

/**
 * How the subjects write their lessons down. Whatever a lesson holds gets its id from its place: the module of the
 * sub-skill "21" is "211", its second workout "21102", that workout's quiz "211020".
 */
export interface Lesson extends Pick<School, "modules" | "workouts" | "supportdocs" | "books" | "activities"> {
  subskill: Subskill;
}

/** What a place in a lesson holds: a workout, and the quizzes that it opens. */
interface Item {
  workout: Workout;
  activities: Activity[];
}
type Placed<T> = (nid: string) => T;

/** When the files of the school were last changed, and the version that they have since. */
const CHANGED = "1767258000";
const VERSION = "1";

export const ENGLISH = "1";
export const SPANISH = "2";

interface LessonContent {
  title: string;
  description: string;
  picture: string;
  /** Ids of the groups that study it. */
  group: string[];
  workouts: Placed<Item>[];
  worksheets?: Placed<Item>[];
  books?: Placed<Item>[];
  /** Its workouts open one after the other. */
  inOrder?: boolean;
  free?: boolean;
}

export function lesson(nid: string, content: LessonContent): Lesson {
  const { title, description, picture, group, worksheets = [], books = [] } = content;
  const module = `${nid}1`;
  const place = (items: Placed<Item>[], first: number): Item[] =>
    items.map((item, index) => item(module + String(first + index).padStart(2, "0")));
  const workouts = place(content.workouts, 1);
  const supportdocs = place(worksheets, 41);
  const bookItems = place(books, 61);
  const activities = workouts.flatMap((item) => item.activities);
  const ids = (items: Item[]): string[] => items.map((item) => item.workout.nid);

  const moduleRecord: Module = {
    nid: module,
    title,
    description,
    learning_flow: "-1",
    seek: "-1",
    workout: ids(workouts),
    supportdocs: ids(supportdocs),
  };
  return {
    subskill: {
      nid,
      title,
      description,
      thumbnail_filename: `pictures/${picture}.svg`,
      learning_flow: content.inOrder ? "1" : "0",
      seek: "1",
      ...(content.free ? { price: "free" } : {}),
      group,
      module: [module],
      book: ids(bookItems),
      activity: activities.map((activity) => activity.nid),
    },
    modules: [moduleRecord],
    workouts: workouts.map((item) => item.workout),
    supportdocs: supportdocs.map((item) => item.workout),
    books: bookItems.map((item) => item.workout),
    activities,
  };
}

/** A sub-skill that is one test: it opens or closes a module of the programme. */
export function levelTest(
  nid: string,
  title: string,
  description: string,
  group: string[],
  questions: Asked[],
): Lesson {
  const workouts = [assessment(test(title, 10, questions, { takes: "1" }))];
  return lesson(nid, { title, description, picture: "test", group, workouts });
}

type Described = Pick<Workout, "title" | "description">;

function item(nid: string, record: Described & Pick<Workout, "type" | "url"> & Partial<Workout>): Workout {
  return {
    nid,
    source: "Upload",
    filetype: "",
    youtube_id: VERSION,
    duration: "",
    changed: CHANGED,
    thumbnail_filename: "",
    language: [ENGLISH],
    ...record,
  };
}

interface VideoContent extends Described {
  /** Folder and name of its files. */
  name: string;
  seconds: number;
  renditions?: Workout["renditions"];
  index?: [second: number, title: string][];
  breaks?: Placed<{ pause: Break; activity?: Activity }>[];
}

export function video(content: VideoContent): Placed<Item> {
  const { title, description, name, seconds, renditions, index, breaks = [] } = content;
  return (nid) => {
    const placed = breaks.map((pause, number) => pause(`${nid}5${number}`));
    const workout = item(nid, {
      title,
      description,
      type: "Video",
      filetype: "mp4",
      url: `videos/${name}`,
      duration: String(seconds),
      thumbnail_filename: `pictures/video-${name}.svg`,
      captions: [{ nid: `${nid}9`, title: "English", changed: CHANGED, file: `videos/${name}/${name}.srt` }],
    });
    if (renditions) workout.renditions = renditions;
    if (index) workout.index = index.map(([second, part]) => ({ title: part, start_duration: String(second) }));
    if (placed.length) workout.breaks = placed.map((entry) => entry.pause);
    return { workout, activities: placed.flatMap((entry) => entry.activity ?? []) };
  };
}

/** A printed document, to read or to fill in. */
export function sheet(name: string, pages: number, title: string, description: string): Placed<Item> {
  return (nid) => ({
    workout: item(nid, {
      title,
      description,
      type: "Document",
      filetype: "pdf",
      url: `documents/${name}.pdf`,
      duration: String(pages),
      thumbnail_filename: "pictures/worksheet.svg",
    }),
    activities: [],
  });
}

/** A page to read, written as markup. */
export function reading(title: string, markup: string): Placed<Item> {
  return (nid) => ({
    workout: item(nid, {
      title,
      description: markup,
      type: "html",
      filetype: "html",
      url: "",
      thumbnail_filename: "pictures/reading.svg",
    }),
    activities: [],
  });
}

/** An item of any other kind. */
export function other(record: Parameters<typeof item>[1]): Placed<Item> {
  return (nid) => ({ workout: item(nid, { thumbnail_filename: "pictures/web.svg", ...record }), activities: [] });
}

/** A page of the portal, shown in a frame. */
export function webPage(path: string, title: string, description: string): Placed<Item> {
  return (nid) => ({
    workout: item(nid, {
      title,
      description,
      type: "HTML5",
      source: "Link",
      filetype: "html",
      url: path,
      thumbnail_filename: "pictures/web.svg",
    }),
    activities: [],
  });
}

export function assessment(quiz: Placed<Activity>): Placed<Item> {
  return (nid) => {
    const activity = quiz(`${nid}0`);
    const { title, description } = activity;
    const workout = item(nid, {
      title,
      description,
      type: "Assessment",
      url: activity.nid,
      thumbnail_filename: "pictures/quiz.svg",
    });
    return { workout, activities: [activity] };
  };
}

/** The report shows its chart when this button is tapped. */
const DETAILS = `<button id="showdetails">See my answers in numbers</button>`;
const RESULT = "!percentage_score_widget<p>You got @score of @max_score marks.</p>";

function activity(nid: string, title: string, questions: Asked[], rules: Partial<Activity>): Activity {
  const placed = questions.map((question, index) => question(nid + String(index + 1).padStart(2, "0")));
  return {
    nid,
    vid: nid,
    title,
    description: "",
    type: "practice",
    changed: CHANGED,
    takes: "0",
    time_limit: "0",
    time_reminder: "0",
    quiz_open: "0",
    quiz_close: "0",
    quiz_always: "1",
    attempt_expired_quiz: "0",
    pass_rate: "60",
    all_questions_mandatory: "0",
    repeat_until_correct: "0",
    display_feedback: "1",
    feedback_time: "0",
    show_results: "0",
    language: [ENGLISH],
    quiz_instruction: "",
    sections: [],
    pass_result_template: `${RESULT}<p>Well done! You know this topic.</p>${DETAILS}`,
    fail_result_template: `${RESULT}<p>Good try. Look at the lesson once more, then try again.</p>${DETAILS}`,
    questions: placed,
    ...rules,
  };
}

const counted = (questions: Asked[]) => `@total_question question${questions.length === 1 ? "" : "s"}`;

/** A quiz for practice, with hints and solutions and without a clock. */
export function practice(title: string, questions: Asked[], rules: Partial<Activity> = {}): Placed<Activity> {
  const help = rules.repeat_until_correct === "1" ? "<p>If an answer is wrong, you get a <b>hint</b>.</p>" : "";
  const instructions = `<p>${counted(questions)}, and all the time you need.</p>${help}<p>You can take this quiz as often as you like.</p>`;
  return (nid) => activity(nid, title, questions, { quiz_instruction: instructions, ...rules });
}

/** What a video asks on its way: there is nothing to explain first. */
export function quickQuestion(questions: Asked[]): Placed<Activity> {
  return practice("Quick question", questions, { quiz_instruction: "" });
}

/** A test against the clock. */
export function test(
  title: string,
  minutes: number,
  questions: Asked[],
  rules: Partial<Activity> = {},
): Placed<Activity> {
  const instructions = `<p>You have <b>@test_time minutes</b> for ${counted(questions)}. You pass with @pass_marks%.</p><p>Read each question slowly. If one is hard, mark it and come back to it later.</p>`;
  return (nid) =>
    activity(nid, title, questions, {
      type: "certificate",
      time_limit: String(minutes * 60),
      time_reminder: "60",
      quiz_instruction: instructions,
      ...rules,
    });
}

export type Asked = Placed<Question>;

export interface Help {
  hint?: string;
  /** Why the right answer is right. */
  why?: string;
  /** A workout that explains it, and the second or page where. */
  see?: [type: "Video" | "Document", workout: string, at: number];
  /** The name of a picture under the question. */
  picture?: string;
  marks?: number;
  /** Marks lost by a wrong answer. */
  penalty?: number;
  spanish?: { body: string; answers?: string[]; hint?: string; why?: string };
}

function solution(why: string | undefined, see?: Help["see"]): Solution | undefined {
  if (see) {
    const [type, workout, at] = see;
    return { type, content: why ?? "", clipping_nid: workout, duration: String(at), show_solution: "true" };
  }
  return why ? { type: "HTML5", content: `<p>${why}</p>`, show_solution: "true" } : undefined;
}

function texts(body: string, help: { hint?: string; why?: string }, picture?: string, see?: Help["see"]) {
  const image = picture ? `<p><img src="/sites/default/files/pictures/${picture}.svg" alt=""></p>` : "";
  const explained = solution(help.why, see);
  return {
    title: body,
    body: `<p>${body}</p>${image}`,
    hints: help.hint ? [{ value: help.hint }] : [],
    ...(explained ? { solution: explained } : {}),
  };
}

export function question(nid: string, body: string, help: Help) {
  const { picture, see, spanish, marks = 1, penalty } = help;
  const locale: Question["locale"] = {};
  if (spanish) {
    locale[SPANISH] = { nid: `${nid}9`, ...texts(spanish.body, spanish, picture, see) };
    if (spanish.answers) locale[SPANISH].alternatives = spanish.answers.map((answer) => ({ answer }));
  }
  return {
    nid,
    ...texts(body, help, picture, see),
    max_score: String(marks),
    ...(penalty ? { negative_score: String(penalty) } : {}),
    language: [ENGLISH],
    locale,
  };
}

/** A question with answers to choose from. A star marks the right ones; with several stars, several can be chosen. */
export function choose(body: string, answers: string[], help: Help = {}): Asked {
  const right = answers.filter((answer) => answer.startsWith("*")).length;
  return (nid) => ({
    ...question(nid, body, help),
    type: "multichoice",
    choice_multi: right > 1 ? "1" : "0",
    choice_boolean: "0",
    alternatives: answers.map((answer, index) => ({
      id: `${nid}${index + 1}`,
      answer: answer.replace(/^\*\s*/, ""),
      score_if_chosen: answer.startsWith("*") ? "1" : "0",
    })),
  });
}

export function trueOrFalse(body: string, answer: boolean, help: Help = {}): Asked {
  return (nid) => ({ ...question(nid, body, help), type: "truefalse", correct_answer: answer ? "1" : "0" });
}

type Pause = Pick<Break, "duration" | "breakPos" | "modal" | "enableClose"> & Partial<Break>;

/** Where a video breaks off: before it starts, at a second, or at its end. */
export const beforeStart: Pause = { duration: "0", breakPos: "pre", modal: "1", enableClose: "on" };
export const atEnd: Pause = { duration: "-1", breakPos: "post", modal: "1", enableClose: "on" };
export const at = (second: number): Pause => ({
  duration: String(second * 1000),
  breakPos: "mid",
  modal: "1",
  enableClose: "on",
});
/** The video plays on behind it, and it goes away by itself. */
export const during = (from: number, to: number): Pause => ({ ...at(from), modal: "0", timeout: String(to) });

/** A break that shows something to read; the app knows the button by its id. */
export function note(pause: Pause, markup: string): Placed<{ pause: Break }> {
  const content = `${markup}<button id="continue-video" class="button">Continue</button>`;
  return (breakId) => ({ pause: { breakId, type: "html", content, ...pause } });
}

/** The app finds the question's id in the address of the break's frame. */
export function questionBreak(pause: Pause, asked: Asked): Placed<{ pause: Break }> {
  return (breakId) => {
    const question = asked(`${breakId}1`);
    const content = `<iframe src="/question?nid=${question.nid}"></iframe>`;
    return { pause: { breakId, type: "question", content, question, ...pause } };
  };
}

export function quizBreak(pause: Pause, quiz: Placed<Activity>): Placed<{ pause: Break; activity: Activity }> {
  return (breakId) => {
    const activity = quiz(`${breakId}0`);
    return { pause: { breakId, type: "quiz", breakContentId: activity.nid, ...pause }, activity };
  };
}
