/*
 * Shows that the angles of a triangle add up to 180 degrees. The base is fixed and the tip is
 * free; from the tip the code works out three corners, draws them as slices, and slides them to
 * one point, where they fill a half circle. Angles are in degrees, counted from the right and
 * against the clock. The order left, tip, right matters throughout: it picks the colours, and the
 * middle one is the corner that turns.
 */
import { colour, ease, group, line, mix, path, polar, slice, text } from "./draw.js";

const [left, right] = [
  [370, 560],
  [950, 560],
];
const top = [560, 200];
const tones = [colour.bright, colour.good, colour.warn];

/**
 * Takes y1 - y2, because y grows downwards in SVG. The result runs from 0 to below 360.
 */
const direction = ([x1, y1], [x2, y2]) => ((Math.atan2(y1 - y2, x2 - x1) * 180) / Math.PI + 360) % 360;

/** The corners of a triangle: where each lies, at which angle it begins and how wide it is. */
function corners(tip) {
  // Holds for a tip above the base. For the tip at 560, 200, a is about 62.2 and b 42.7, which
  // leaves 75.1 at the top.
  const a = direction(left, tip);
  const b = 180 - direction(right, tip);
  return [
    { at: left, from: 0, width: a },
    { at: tip, from: 180 + a, width: 180 - a - b },
    { at: right, from: 180 - b, width: b },
  ];
}

const outline = (tip, more = {}) =>
  path(`M${left} L${right} L${tip} Z`, { stroke: colour.brand, "stroke-width": 14, fill: colour.white, ...more });

const pieces = (list, radius = 130) =>
  list.map(({ at: [x, y], from, width }, i) => slice(x, y, radius, from, from + width, tones[i])).join("");

/** The corners on their way from the triangle to one point on a line: only the top one has to turn. */
function moved(tip, part, [x, y]) {
  // Turned back by 180, the top slice starts at a, where the left one ends, and stops at 180 - b,
  // where the right one begins.
  return corners(tip).map((corner, i) => ({
    at: [mix(corner.at[0], x, part), mix(corner.at[1], y, part)],
    from: i === 1 ? corner.from - 180 * part : corner.from,
    width: corner.width,
  }));
}

const wander = (p) => [640 + 260 * Math.sin(p * 6.3), 250 + 90 * Math.sin(p * 9)];
const home = [640, 470];
const straight = line(340, 478, 940, 478, colour.brand, 12);

export default {
  name: "triangle",
  poster: [1, 1],
  scenes: [
    {
      title: "Any triangle",
      say: "Draw a triangle. It can be tall, flat or crooked, just as you like.",
      draw: (p) => {
        const [x, y] = wander(p);
        const settle = ease(p, 0.7, 1);
        return outline([mix(x, top[0], settle), mix(y, top[1], settle)]);
      },
    },
    {
      title: "Three corners",
      say: "It has three corners, and in each corner there is an angle.",
      // One corner at first, two from p = 0.25 and three from 0.5.
      draw: (p) => outline(top) + pieces(corners(top).slice(0, 1 + Math.floor(Math.min(p, 0.6) * 4)), 130),
    },
    {
      title: "Tear them off",
      say: "Now tear off all three corners, and lay them side by side.",
      draw: (p) =>
        outline(top, { opacity: 1 - ease(p, 0.3, 0.6) }) +
        pieces(moved(top, ease(p, 0.45, 1), home), mix(130, 240, ease(p, 0.45, 1))),
    },
    {
      title: "A straight line",
      say: "Look: together they make a straight line. And a straight line is 180 degrees.",
      draw: (p) =>
        pieces(moved(top, 1, home), 240) +
        group({ opacity: ease(p, 0.1, 0.3) }, straight) +
        group({ opacity: ease(p, 0.55, 0.7) }, text(640, 580, "180°", 90, colour.brand)),
    },
    {
      title: "Every triangle",
      say: "This works for every triangle in the world. Its three angles always make 180 degrees.",
      draw: (p) => {
        const [x, y] = wander(p * 0.8 + 0.1);
        const tip = [x, y - 20];
        return (
          group({ transform: "translate(-110 150) scale(0.7)" }, outline(tip), pieces(corners(tip), 110)) +
          group({ transform: "translate(330 126) scale(0.88)" }, pieces(moved(tip, 1, home), 240), straight)
        );
      },
    },
    {
      title: "Find the missing angle",
      say: "So if two angles measure 50 and 60 degrees, how large is the third? It must be 70.",
      draw: (p) => {
        // The law of sines: the base of 580 lies opposite 70 degrees, so the left side, opposite
        // 60, is about 534.5 long.
        const tip = polar(...left, 580 * (Math.sin((60 * Math.PI) / 180) / Math.sin((70 * Math.PI) / 180)), 50);
        // The labels lie on the middle line of each angle: 50 / 2 = 25, 180 - 30 = 150 and 230 +
        // 35 = 265.
        const [a, b, c] = [
          [...left, 25],
          [...right, 150],
          [...tip, 265],
        ].map(([x, y, turn]) => polar(x, y, 185, turn));
        return (
          outline(tip) +
          pieces(corners(tip), 110) +
          text(a[0] + 12, a[1] + 18, "50°", 54) +
          text(b[0] - 10, b[1] + 18, "60°", 54) +
          text(c[0], c[1] + 10, p > 0.72 ? "70°" : "?", 60, colour.brand)
        );
      },
    },
  ],
};
