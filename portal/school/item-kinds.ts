/*
 * Gathers items of many kinds into two lists, one for lessons and one for supporting documents.
 * The builders return functions that wait for an id, and lesson() calls such functions with the
 * module id and a two-digit place. One constant can therefore stand in both lists: painter, second
 * in itemKinds, ends in 02 as a workout; third in documentKinds, it ends in 43 as a worksheet. The
 * assignment names its own nid, which replaces the one from its place because item() spreads the
 * record last.
 */
import { other, reading, sheet, video } from "./lesson";

/**
 * The record sets no source and no thumbnail, so item() fills in "Upload" and other() the web
 * picture.
 */
const painter = other({
  title: "Mirror painter",
  description: "Paint one half; the mirror paints the other.",
  type: "HTML5",
  filetype: "zip",
  url: "html5conversion/painter/index.html",
});

const mirrorHunt = other({
  title: "Mirror hunt",
  description: "A sheet to fill in at home.",
  type: "Document",
  filetype: "docx",
  url: "documents/mirror-hunt.docx",
});

/**
 * Its url has no file ending, unlike the sheet above, and converted is set. The duration counts
 * pages, not seconds, as it does in sheet().
 */
const mirrorBook = other({
  title: "The little mirror book",
  description: "Three pages about mirror lines.",
  type: "Document",
  filetype: "pdf",
  url: "documents/mirror-book",
  converted: true,
  duration: "3",
});

/** One item of every kind that is no quiz. */
export const itemKinds = [
  video({
    title: "Corners and turns",
    description: "A quick look at angles.",
    name: "angles",
    seconds: 43,
    index: [
      [0, "What an angle is"],
      [20, "Kinds of angles"],
    ],
  }),
  painter,
  reading(
    "Mirrors everywhere",
    `<h2>Look around you</h2>
<p><img src="/sites/default/files/pictures/symmetry.svg" alt="" width="200"></p>
<p>A leaf, a face, the letter <b>A</b>: each has two halves that are mirror pictures of each other.</p>
<p>Write your name in capitals. Which of its letters have a mirror line?</p>
<p><a href="/static/html/load">Something to make at home</a></p>`,
  ),
  mirrorHunt,
  other({
    nid: "170001",
    title: "Hand in your work",
    description: "Your teacher reads it.",
    type: "Assignment",
    source: "Link",
    url: "/assignment/user/attempt?nid=170001&cid=1402",
  }),
  video({ title: "Day and night", description: "The Earth turns.", name: "night", seconds: 41, renditions: ["480"] }),
  other({
    title: "Mirror lines",
    description: "Count the mirror lines of three shapes.",
    type: "Scorm 1.2",
    filetype: "zip",
    url: "html5conversion/mirror-lines/index.html",
  }),
  other({
    title: "Number patterns",
    description: "Find the number that comes next.",
    type: "Scorm 2004",
    filetype: "zip",
    url: "html5conversion/number-patterns/index.html",
  }),
  other({
    title: "Spin the square",
    description: "How often does it fit into its outline?",
    type: "Flash",
    source: "Link",
    url: "/sites/default/files/html5conversion/turn.html",
  }),
  other({
    title: "Make something today",
    description: "It opens in your browser, to be printed.",
    type: "Document",
    source: "Link",
    filetype: "pdf",
    url: "/static/html/load?print=1&new_tab=1",
  }),
  mirrorBook,
];

/** Supporting documents of several kinds. */
export const documentKinds = [
  sheet("leaves", 1, "A leaf at work", "How plants make their food."),
  video({ title: "Equal parts once more", description: "For those who want more.", name: "fractions", seconds: 40 }),
  painter,
  mirrorHunt,
  mirrorBook,
];
