import type { School } from "./types";

/** Things to make and try at home. */
export const handsOn: School["handsOn"] = [
  {
    title: "Make a right-angle finder",
    time: "10 minutes",
    needs: ["A sheet of paper, any shape", "A pencil"],
    steps: [
      "Fold the paper anywhere. The fold gives you a straight edge.",
      "Fold it once more, so that the straight edge lies exactly on itself.",
      "The corner that you get is a right angle. Draw a small square on it.",
      "Hold it against corners at home: a door, a book, a slice of bread, a chair.",
      "Write down three right angles, one that is smaller and one that is larger.",
    ],
    why: "Half of a straight line is always a quarter turn, whatever paper you started with. That is why it works every time.",
  },
  {
    title: "Catch the rain",
    time: "15 minutes today, one minute a day for a week",
    needs: ["A clear bottle with straight sides", "Scissors and a grown-up to help", "Tape, a ruler and a pen"],
    steps: [
      "Ask a grown-up to cut off the top third of the bottle.",
      "Put the top upside down into the rest, like a funnel, and tape it.",
      "Stick a strip of tape up the side and mark every centimetre from the bottom.",
      "Put the bottle outside where nothing hangs over it.",
      "Look at the same time every day, write down the height and empty the bottle.",
    ],
    why: "After a week, draw a bar for each day. Which day was the wettest? How much rain fell in the whole week?",
  },
  {
    title: "The loop with one side",
    time: "10 minutes",
    needs: ["Two long strips of paper", "Tape", "Scissors", "A pencil"],
    steps: [
      "Tape the ends of the first strip together: an ordinary loop.",
      "Give the second strip half a turn before you tape it.",
      "Draw a line along the middle of each loop until you are back at the start.",
      "Look at both sides of the paper. Which loop has a line on both?",
      "Guess first, then cut each loop along its line.",
    ],
    why: "The ordinary loop falls into two. The turned loop stays in one piece and becomes twice as long, because it has only one side.",
  },
  {
    title: "Grow a bean in a glass",
    time: "10 minutes, then a look every day",
    needs: ["A dried bean", "A glass", "Kitchen paper", "Water"],
    steps: [
      "Roll up the kitchen paper and put it into the glass so that it touches the sides.",
      "Push the bean between glass and paper, halfway up.",
      "Pour in a little water until all of the paper is wet.",
      "Put the glass in a light place and keep the paper wet.",
      "Draw the bean every day, with the date.",
    ],
    why: "The root comes first and grows down, even when you turn the bean upside down. What comes next, and where does it grow?",
  },
];
