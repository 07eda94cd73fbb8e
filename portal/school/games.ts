/*
 * Builds timed quiz games: `game` turns questions and a few rules into an activity, and `games`
 * uses it for the school's own games and for the templates. Opening times come from the `day` that
 * is passed in, so some games are about to start, some are open and one is over. `withPlayedGame`
 * adds attempts at that last game to the users who played it. It should get the same `day` as
 * `games`, or the attempts will not fit the game's start.
 */
import type { Day } from "./contests";
import { SCIENCE } from "./groups";
import { type Asked, choose, test, trueOrFalse } from "./lesson";
import type { Activity, User } from "./types";

/**
 * `day` counts in days, so a minute is 1/1440 of one: at(5 * MINUTE) opens in five minutes.
 */
const MINUTE = 1 / 1440;
const FASTEST = "0";
const COMPLETE = "1";

/** Ten seconds for each question, and three to breathe between them. */
export function game(nid: string, title: string, questions: Asked[], rules: Partial<Activity>): Activity {
  // Each question is still built from its id, and the limit is put on last, so it replaces any
  // that the question brings.
  const timed = questions.map(
    (asked): Asked =>
      (id) => ({ ...asked(id), time_limit: "10" }),
  );
  // The caller's rules are spread last and win over these defaults. That is how a contest becomes
  // a "practice_game" without groups, and how a game gets another template or number of takes.
  return test(title, 0, timed, {
    type: "game",
    quiz_template: FASTEST,
    takes: "2",
    time_limit: "3",
    time_reminder: "0",
    quiz_instruction: "",
    pass_result_template: "!percentage_score_widget<p>What a game!</p>",
    fail_result_template: "!percentage_score_widget<p>The next game is yours.</p>",
    groups: [SCIENCE],
    ...rules,
  })(nid);
}

/** The school's games, and the templates from which students make their own. */
export function games(day: Day): Activity[] {
  // Sets an opening but no close.
  const at = (days: number): Partial<Activity> => ({ quiz_always: "0", quiz_open: String(day(days)) });
  // Open since an hour ago and closing after the given days, so until(30 * MINUTE) has half an
  // hour left. Its type replaces the "game" that `game` sets.
  const until = (days: number): Partial<Activity> => ({
    ...at(-60 * MINUTE),
    type: "practice_game",
    quiz_close: String(day(days)),
  });
  // `PLAYED` and `TEMPLATES` are constants declared further down, so this function can be called
  // only once the module has loaded.
  return [
    game(
      "160001",
      "Number Sprint",
      [
        choose("9 × 7 = ?", ["56", "*63", "72"], { marks: 2 }),
        choose("120 ÷ 4 = ?", ["*30", "40", "60"]),
        choose("Which is the largest?", ["0.45", "*0.5", "0.055"]),
      ],
      { ...at(5 * MINUTE), description: "Three sums. The fastest fingers win." },
    ),
    game(
      "160002",
      "Last One Standing",
      [
        choose("Which planet is closest to the Sun?", ["Mars", "*Mercury", "Venus"]),
        choose("Which of these is a star?", ["The Moon", "*The Sun", "Saturn"]),
        choose("How long does the Earth take to go round the Sun?", ["A day", "A month", "*A year"]),
      ],
      { ...at(10 * MINUTE), quiz_template: COMPLETE, takes: "1", description: "One life. Don’t slip!" },
    ),
    game(
      "160003",
      "Animal Dash",
      [
        choose("How many legs has a spider?", ["Six", "*Eight", "Ten"]),
        choose("Which of these is a mammal?", ["Shark", "*Dolphin", "Penguin"]),
        choose("Which runs the fastest?", ["*Cheetah", "Horse", "Ostrich"]),
      ],
      { ...until(30 * MINUTE), takes: "3", description: "Play when you like, as fast as you can." },
    ),
    game(
      "160004",
      "Perfect Run",
      [
        choose("Water boils at …", ["50 °C", "*100 °C", "200 °C"]),
        trueOrFalse("Ice floats on water.", true),
        choose("Clouds are made of …", ["Smoke", "*Tiny drops", "Dust"]),
      ],
      { ...until(6), quiz_template: COMPLETE, takes: "1", description: "Get them all right, and you win." },
    ),
    game(
      PLAYED,
      "Shape Showdown",
      [
        choose("How many sides has a hexagon?", ["5", "*6", "8"]),
        choose("How many faces has a cube?", ["4", "*6", "12"]),
        trueOrFalse("Every square is a rectangle.", true),
      ],
      { ...at(-2), takes: "3", description: "Sides, faces and corners." },
    ),
    ...Object.entries(TEMPLATES).map(([title, questions], place) =>
      game(String(160011 + place), title, questions, { quiz_template: place % 3 === 2 ? COMPLETE : FASTEST }),
    ),
  ];
}

/**
 * The order matters: the place gives the id, counted from 160011, and every third template is
 * played by `COMPLETE`. "True or False" is thus 160013 and "What Comes Next?" 160016. A new entry
 * in the middle would shift the ids after it, so add at the end.
 */
const TEMPLATES: Record<string, Asked[]> = {
  "Times Tables": [
    choose("6 × 7 = ?", ["36", "*42", "48"]),
    choose("8 × 9 = ?", ["64", "*72", "81"]),
    choose("12 × 12 = ?", ["124", "*144", "154"]),
  ],
  "Capital Cities": [
    choose("The capital of Japan is …", ["Osaka", "*Tokyo", "Seoul"]),
    choose("The capital of Kenya is …", ["Lagos", "Cairo", "*Nairobi"]),
    choose("The capital of Canada is …", ["*Ottawa", "Toronto", "Vancouver"]),
  ],
  "True or False": [
    trueOrFalse("Bats are birds.", false),
    trueOrFalse("An octopus has three hearts.", true),
    trueOrFalse("Sound is faster than light.", false),
  ],
  "Fraction Frenzy": [
    choose("Half of 50 is …", ["20", "*25", "30"]),
    choose("A quarter of 100 is …", ["*25", "40", "75"]),
    choose("Which is the most?", ["1/3", "1/4", "*1/2"]),
  ],
  "Your Body": [
    choose("Which organ pumps the blood?", ["*Heart", "Liver", "Lung"]),
    choose("Where is your smallest bone?", ["Toe", "*Ear", "Nose"]),
    choose("What do your lungs take from the air?", ["Water", "Helium", "*Oxygen"]),
  ],
  "What Comes Next?": [
    choose("5, 10, 20, 40, …", ["50", "60", "*80"]),
    choose("1, 1, 2, 3, 5, …", ["7", "*8", "10"]),
    choose("81, 27, 9, …", ["*3", "4", "6"]),
  ],
  "Beat the Clock": [
    choose("How many minutes are in three quarters of an hour?", ["34", "*45", "75"]),
    choose("How many hours are in two days?", ["24", "36", "*48"]),
    choose("How many days has a leap year?", ["364", "365", "*366"]),
  ],
};

/** The game that is over. Its players with their seconds for each question, and the question that they got wrong. */
const PLAYED = "160005";
/**
 * Keyed by user id. `seconds` follows the order of the game's three questions, and a question's id
 * is the game's id with two digits: 16000503 is the third. Without `wrong`, no mistake is
 * recorded.
 */
const PLAYERS: Record<string, { seconds: number[]; wrong?: string[] } | undefined> = {
  "9001": { seconds: [3, 4, 2] },
  "9002": { seconds: [4, 5, 3], wrong: [`${PLAYED}03`] },
  "190001": { seconds: [2, 3, 2] },
  "190002": { seconds: [5, 6, 4] },
  "190003": { seconds: [2, 2, 3], wrong: [`${PLAYED}02`] },
  "190005": { seconds: [6, 8, 5], wrong: [`${PLAYED}01`, `${PLAYED}03`] },
};

/**
 * Returns new objects for the players, with the attempt put after their earlier ones, and passes
 * other users on as they are. The given list is not changed.
 */
export function withPlayedGame(users: User[], day: Day): User[] {
  // Shared by all players: they start one second after the game opens and end 45 seconds later,
  // whatever their `seconds` add up to.
  const times = { nid: PLAYED, time_start: day(-2) + 1, time_end: day(-2) + 46 };
  return users.map((user) => {
    const played = PLAYERS[user.uid];
    return played ? { ...user, attempts: [...user.attempts, { ...times, ...played }] } : user;
  });
}
