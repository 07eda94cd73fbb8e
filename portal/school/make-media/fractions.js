/*
 * Draws a lesson on fractions as a list of scenes. make.js speaks a scene's text, then calls its
 * draw with the progress p, from 0 towards 1, and takes the returned SVG markup as the picture of
 * one frame. A draw keeps no state: it works out places and opacities from p alone, and what
 * stands later in the joined string lies on top. The pizza, the bars and the written fraction are
 * helpers that return such strings too.
 */
import { box, circle, colour, ease, group, line, mix, polar, slice, text } from "./draw.js";

const fraction = (x, y, above, below, size = 110) =>
  text(x, y - size * 0.25, above, size, colour.brand) +
  line(x - size * 0.45, y, x + size * 0.45, y, colour.brand, size * 0.09) +
  text(x, y + size * 0.92, below, size, colour.brand);

/** A quarter of a pizza, moved out of the middle. */
function quarter(x, y, number, out, eaten = 0) {
  const from = number * 90;
  // The tip moves along the middle of the piece, so the gaps between neighbours stay even. Topping
  // and slices are placed from the moved tip and travel with it.
  const [cx, cy] = polar(x, y, out, from + 45);
  const topping = [
    [95, 25],
    [150, 62],
    [75, 68],
    [165, 18],
  ].map(([far, turn]) => circle(...polar(cx, cy, far, from + turn), 17, "#d8484f"));
  return group(
    { opacity: 1 - eaten * 0.82 },
    slice(cx, cy, 220, from, from + 90, "#d99a4e"),
    slice(cx, cy, 196, from, from + 90, colour.sun, { stroke: colour.sun, "stroke-width": 2 }),
    ...topping,
  );
}

/**
 * A piece without an entry in eaten arrives as undefined and so gets the default 0, which is fully
 * visible.
 */
const pizza = (x, y, out, eaten = []) => [0, 1, 2, 3].map((n) => quarter(x, y, n, out, eaten[n])).join("");

/** A bar in equal parts, some of them coloured. */
function bar(y, parts, taken, tone, shown = 1) {
  // The whole stays 840 wide however it is cut, so bars can be compared: 1 of 2, 2 of 4 and 4 of 8
  // parts are each 420 wide.
  const width = 840 / parts;
  const cells = Array.from({ length: parts }, (_, i) =>
    box(150 + i * width, y, width, 96, i < taken ? tone : colour.white, { stroke: colour.brand, "stroke-width": 8 }),
  );
  return group({ opacity: shown }, ...cells, fraction(1100, y + 46, taken, parts, 58));
}

export default {
  name: "fractions",
  poster: [1, 1],
  scenes: [
    {
      title: "One whole pizza",
      say: "Here is one whole pizza, and four hungry friends. How do they share it fairly?",
      draw: () => pizza(640, 410, 0),
    },
    {
      title: "Equal parts",
      say: "They cut it into four equal parts. Each part is one quarter.",
      draw: (p) =>
        pizza(500, 410, mix(0, 30, ease(p, 0.2, 0.5))) +
        group({ opacity: ease(p, 0.6, 0.75) }, fraction(960, 400, 1, 4)),
    },
    {
      title: "Three quarters",
      say: "Three friends take their part. Together they have three quarters of the pizza.",
      draw: (p) =>
        pizza(500, 410, 30, [0, 0, 0, ease(p, 0.1, 0.4)]) +
        group({ opacity: ease(p, 0.55, 0.7) }, fraction(960, 400, 3, 4)),
    },
    {
      title: "Below and above the line",
      say: "The number below the line tells how many equal parts there are. The number above tells how many we take.",
      draw: (p) =>
        fraction(330, 390, 3, 4, 200) +
        group({ opacity: ease(p, 0.5, 0.6) }, text(800, 330, "parts that we take", 60, colour.accentInk)) +
        group({ opacity: ease(p, 0.05, 0.15) }, text(800, 550, "equal parts in all", 60, colour.accentInk)),
    },
    {
      title: "The same amount",
      say: "One half is as much as two quarters, and as much as four eighths.",
      draw: (p) =>
        bar(180, 2, 1, colour.accent) +
        bar(350, 4, 2, colour.accent, ease(p, 0.25, 0.4)) +
        bar(520, 8, 4, colour.accent, ease(p, 0.6, 0.75)),
    },
    {
      title: "Which is more?",
      say: "And which is more: two thirds, or three quarters? Draw them one below the other, and you can see it.",
      // The dotted line stands where three quarters end: 150 + 3 × 210 = 780. Two thirds end at
      // 150 + 2 × 280 = 710.
      draw: (p) =>
        bar(230, 3, 2, colour.good) +
        bar(430, 4, 3, colour.warn, ease(p, 0.25, 0.35)) +
        line(780, 200, 780, 560, colour.bright, 10, { opacity: ease(p, 0.7, 0.85), "stroke-dasharray": "4 22" }),
    },
  ],
};
