/*
 * Turns nested conversations into forum questions and blog posts with flat lists of comments. The
 * texts stand in tables of tuples, where an answer is again a tuple that may hold answers of its
 * own. forum() and blogs() take the heading fields off each row and pass the rest to post(), which
 * numbers the comments, dates them and links each to its parent. The position of a row decides
 * both the id and the age of its post, so a row inserted at the top shifts those below it.
 */
import type { Day } from "./contests";
import { MATHS, SCIENCE } from "./groups";

/** What was said to a question or a blog. All levels of a thread stand in one list. */
interface Comment {
  /**
   * The post's nid followed by the comment's number within the post: the third comment of 200101
   * is "2001013".
   */
  cid: string;
  /** The comment that it answers; "0" for the post itself. */
  pid: string;
  uid: string;
  /**
   * In seconds, like the post's created_date, from which it is counted.
   */
  date: number;
  body: string;
}

export interface Post {
  nid: string;
  uid: string;
  /** Only its members see the post. */
  group: string;
  /**
   * A number in seconds, since post() adds multiples of HOUR to it.
   */
  created_date: number;
  /**
   * HTML, taken over exactly as written in the tables; comments, in contrast, get a paragraph put
   * around their text.
   */
  body: string;
  /**
   * Stands in reading order: a comment comes before its replies, and these come before the next
   * answer on its own level.
   */
  comments: Comment[];
}

/**
 * Questions are filed under a skill and one of its sub-skills, whereas a blog has a title and a
 * status instead.
 */
export interface ForumQuestion extends Post {
  /** The skill's term id, and the sub-skill. */
  subject: string;
  course: string;
  source?: string;
  other_source?: string;
}

export interface Blog extends Post {
  title: string;
  /** "1": published; "0": a draft, which only its author sees. */
  status: "0" | "1";
}

/**
 * These must stay the uids of the accounts in people.ts, for a post knows its author by this id
 * only.
 */
const [ROSA, TOM, ANNA] = ["9001", "9002", "9003"];
const [LENA, OMAR, YUKI] = ["190001", "190002", "190003"];

/** Who says what, and the answers to it. */
type Talk = [uid: string, text: string, ...answers: Talk[]];

/**
 * Each row is a sub-skill followed by a Talk: author, text, then any number of answers. Rows go
 * from the newest to the oldest. Tom has no line here because his account is not in the MATHS
 * group, and only members see these posts.
 */
const MATHS_QUESTIONS: [subskill: string, ...Talk][] = [
  [
    "22",
    ROSA,
    "Why does a full turn have 360 degrees and not 100?",
    [
      ANNA,
      "People chose 360 long ago, because it can be shared so well: by 2, 3, 4, 5, 6, 8, 9, 10 and 12.",
      [ROSA, "So a quarter turn is 360 : 4 = 90?", [ANNA, "Exactly. That is the right angle."]],
    ],
    [OMAR, "A year has nearly 360 days, too."],
  ],
  [
    "22",
    LENA,
    "My protractor has two rows of numbers. Which one do I read?",
    [YUKI, "The one that starts with 0 on the arm of your angle.", [LENA, "That works, thank you!"]],
  ],
  [
    "23",
    OMAR,
    "Can a triangle have two right angles?",
    [ANNA, "Two right angles already make 180 degrees, so nothing is left for the third corner. Try to draw it!"],
  ],
  ["23", YUKI, "Is a triangle with three equal sides also isosceles?"],
  [
    "24",
    LENA,
    "Can two shapes have the same perimeter but different areas?",
    [ROSA, "Yes! Try a 3 by 3 square and a 1 by 5 rectangle.", [ANNA, "Good example: 9 squares against 5."]],
  ],
  [
    "32",
    OMAR,
    '<p>Is the coloured part 3/4 or 1/4?</p><img src="/sites/default/files/pictures/three-quarters.svg" alt="A shape in four parts">',
    [YUKI, "Count the coloured parts: three of four."],
  ],
  [
    "32",
    ROSA,
    "Why is 1/8 smaller than 1/4, when 8 is bigger than 4?",
    [ANNA, "The more people share a pizza, the smaller each slice is."],
  ],
  ["33", YUKI, "Is 0.5 the same as 0.50?", [OMAR, "Yes, five tenths are fifty hundredths."]],
  ["42", LENA, "How do I read a bar that ends between two lines of the chart?"],
];

/**
 * Has the same shape as the maths table. Tom can speak here, as his groups include SCIENCE.
 */
const SCIENCE_QUESTIONS: typeof MATHS_QUESTIONS = [
  [
    "51",
    TOM,
    "If rain comes from the sea, why isn't it salty?",
    [ROSA, "I think the salt stays behind.", [TOM, "Where does it go?", [ROSA, "Nowhere, it stays in the sea."]]],
    [ANNA, "Rosa is right: only the water evaporates. Leave a saucer of salt water in the sun and see what is left."],
  ],
  ["51", LENA, "Why don't clouds fall down?", [ANNA, "Their drops are so tiny that rising air holds them up."]],
  ["51", OMAR, "Is fog a cloud?", [YUKI, "Yes, one that touches the ground."]],
  [
    "52",
    YUKI,
    "Why can't we feel the Earth turning?",
    [ANNA, "It turns very evenly, and we turn with it. In a smooth train you don't feel the speed either."],
  ],
  ["52", TOM, "Where are the stars during the day?", [LENA, "Still there! The sky is just too bright."]],
  ["53", OMAR, "How does water get to the top of a tall tree?"],
  [
    "53",
    LENA,
    "Do plants breathe at night?",
    [ANNA, 'They do, day and night. <a href="https://en.wikipedia.org/wiki/Stoma">More about the pores of a leaf</a>'],
  ],
];

/**
 * The title takes the place of the sub-skill. All of these are posted to SCIENCE, even the ones
 * about angles and fractions, so an author has to belong to that group.
 */
const BLOGS: [title: string, ...Talk][] = [
  [
    "I made it rain in a jar",
    ROSA,
    "<p>I put hot water in a jar and a plate of ice on top. After two minutes drops ran down the glass.</p><p>It is the <b>water cycle</b>, only smaller!</p>",
    [TOM, "Does it work with cold water?", [ROSA, "It takes much longer.", [ANNA, "Can you two work out why?"]]],
    [LENA, "I will try it on Saturday."],
  ],
  ["My bean, day 10", TOM, "The root came first, then the shoot. Now it has two leaves and leans towards the window."],
  [
    "A stick that tells the time",
    YUKI,
    "Every hour I put a stone where the shadow of my stick ended. At noon the shadow was shortest.",
    [OMAR, "What do you do when it rains?", [YUKI, "I look at my watch."]],
  ],
  ["Right angles in our kitchen", ROSA, "I checked with the corner of a book and found 64. The fridge alone has 24."],
  ["Blue celery", LENA, "After one night in blue water the leaves had blue spots. You can see the little pipes."],
  ["Where did the puddle go?", OMAR, "I drew around a puddle with chalk. Three hours later it was half as wide."],
  [
    "Five questions to ask on a walk",
    ANNA,
    "<ol><li>Where is the sun?</li><li>Which way does your shadow point?</li><li>What shape are the clouds?</li><li>Which leaf is the largest?</li><li>Where does the rain run to?</li></ol>",
  ],
  ["Calling Grandma at night", YUKI, "When I have supper, Grandma is already asleep. Her side of the Earth is dark."],
  ["Pizza is all fractions", ROSA, "My brother wanted two eighths because it sounded like more than a quarter."],
  [
    "Cress in the cupboard",
    TOM,
    "The cress in the dark grew long and yellow. The one by the window is short and green.",
  ],
  ["A month of the moon", LENA, "I drew the moon on every clear evening. It took about four weeks to be full again."],
  ["Our rain gauge", OMAR, "It is a cut bottle with a ruler. This week we had 18 millimetres."],
];

/**
 * In seconds.
 */
const HOUR = 3600;

/** The newest post is two days old, and each answer comes an hour after the one before. */
function post(nid: number, group: string, created_date: number, [uid, body, ...answers]: Talk): Post {
  // Shared by the calls of add below; its length is the counter for ids and dates.
  const comments: Comment[] = [];
  // Walks the answers depth first. In the first maths question Anna's answer gets number 1 and pid
  // "0", Rosa's reply number 2 and the pid of 1, Anna's next number 3 and the pid of 2, and Omar,
  // who answers the post itself, number 4 and pid "0" again.
  const add = (pid: string, [uid, text, ...replies]: Talk): void => {
    // Read before the push, so the count starts at 1. It runs on through all levels, which keeps
    // the ids within a post different.
    const number = comments.length + 1;
    const cid = `${nid}${number}`;
    // The comment has to be in the list before its replies are added, or they would take the same
    // number. Number 3 is dated three hours after the post.
    comments.push({ cid, pid, uid, date: created_date + number * HOUR, body: `<p>${text}</p>` });
    // Hands on this comment's own id as the parent of its replies.
    for (const reply of replies) add(cid, reply);
  };
  for (const answer of answers) add("0", answer);
  return { nid: String(nid), uid, group, created_date, body, comments };
}

export function forum(day: Day): ForumQuestion[] {
  // Ids count up from first while dates go back a day per row: the third maths question is 200103,
  // from day -4. A table may have up to 100 rows before the maths ids would run into those of
  // science.
  const questions = (first: number, group: string, subject: string, start: number, asked: typeof MATHS_QUESTIONS) =>
    asked.map(([course, ...talk], at) => ({ ...post(first + at, group, day(start - at), talk), subject, course }));
  // The start of -2.4 sets the science questions between the maths ones in time, at -2.4, -3.4 and
  // so on. The list itself is not sorted by date: maths comes first, then science.
  return [
    ...questions(200101, MATHS, "171", -2, MATHS_QUESTIONS),
    ...questions(200201, SCIENCE, "172", -2.4, SCIENCE_QUESTIONS),
  ];
}

/**
 * Blogs lie three days apart, on days -2, -5, -8 and further back, with ids from 200301 upwards.
 * The title is split off first, because post() expects the author at the front of the tuple.
 */
export function blogs(day: Day): Blog[] {
  return BLOGS.map(([title, ...talk], at) => ({
    ...post(200301 + at, SCIENCE, day(-2 - 3 * at), talk),
    title,
    status: "1",
  }));
}
