/*
 * Shows why night falls: first a house at dusk, then the Earth from above, turning beside a sun
 * that stays on the left. One angle drives the later scenes. It places the house on the rim, with
 * 0 on the right, 90 at the top and 180 facing the sun, and the islands turn by the same amount.
 * The dark half is fixed, so the house moves in and out of it.
 */
import { box, circle, colour, ease, group, line, mix, path, polar, slice, text } from "./draw.js";

const NIGHT = "#2a1d4d";
const space =
  box(0, 0, 1280, 720, NIGHT) +
  [
    [90, 80],
    [330, 640],
    [420, 150],
    [700, 660],
    [1180, 90],
    [1220, 560],
    [960, 40],
    [60, 420],
  ]
    .map(([x, y]) => circle(x, y, 5, colour.white, { opacity: 0.7 }))
    .join("");
const [x, y, radius] = [800, 400, 215];

const sun = circle(90, 400, 190, colour.sun, { opacity: 0.3 }) + circle(90, 400, 140, colour.sun);
const rays = [250, 340, 460, 550]
  .map((height) => line(280, height, 520, height, colour.sun, 8, { opacity: 0.6, "stroke-dasharray": "2 24" }))
  .join("");

/** The Earth seen from above the North Pole, turned by some degrees: a house on its edge, and the sun on the left. */
function earth(degrees, other = false) {
  const island = (turn, size) => circle(...polar(x, y, radius * 0.55, turn + degrees), size, colour.good);
  const [hx, hy] = polar(x, y, radius, degrees);
  // At 90 degrees, the top of the Earth, the house stands upright. At 180 it is rotated by -90, so
  // its roof points left to the sun.
  const house = (turn, tone, hx, hy) =>
    group(
      { transform: `translate(${hx} ${hy}) rotate(${90 - turn})` },
      path("M-30 4 V-40 L0 -72 L30 -40 V4 Z", { fill: tone, stroke: colour.white, "stroke-width": 6 }),
    );
  // The shadow lies over the islands but under the houses, which stay bright at night. It is one
  // unit larger than the Earth, to cover the rim.
  return [
    circle(x, y, radius, "#5ba8e0"),
    island(20, 62),
    island(70, 44),
    island(190, 70),
    island(285, 40),
    slice(x, y, radius + 1, -90, 90, NIGHT, { opacity: 0.72 }),
    house(degrees, colour.warn, hx, hy),
    other ? house(degrees + 180, colour.accent, ...polar(x, y, radius, degrees + 180)) : "",
  ].join("");
}

const scene = (degrees, other) => space + sun + rays + earth(degrees, other);
const heading = (words) => text(640, 100, words, 60, colour.white);

/**
 * The ground is drawn after the sun and hides it as it sinks: at 640 the top of the sun is at 560,
 * below the edge of the hill.
 */
function evening(p) {
  const dusk = ease(p, 0.2, 0.9);
  return [
    box(0, 0, 1280, 720, "#bfe6f7"),
    box(0, 0, 1280, 720, NIGHT, { opacity: dusk * 0.92 }),
    circle(300, mix(280, 640, ease(p, 0, 0.85)), 80, colour.sun),
    path("M0 560 Q400 480 1280 570 V720 H0 Z", { fill: "#3f8a2c" }),
    box(760, 370, 240, 180, colour.white),
    path("M730 380 L880 250 L1030 380 Z", { fill: colour.bright }),
    box(840, 430, 80, 70, dusk > 0.5 ? colour.sun : "#bfe6f7", { stroke: colour.brand, "stroke-width": 8 }),
  ].join("");
}

/**
 * The title stays empty because make.js would write it in the brand colour; the heading is drawn
 * here in white, to show on the dark sky. Scenes join without a jump if one starts where the last
 * ended: 380 is 20 after a full turn. In the last scene the second house goes from 520 to 540,
 * which is 160 to 180, and so reaches noon.
 */
const turning = (title, say, from, to, other) => ({
  title: "",
  say,
  draw: (p) => scene(mix(from, to, ease(p, 0.05, 0.85)), other) + heading(title),
});

export default {
  name: "night",
  poster: [2, 0.5],
  renditions: [480],
  scenes: [
    {
      title: "",
      say: "Every evening the sun goes down, and it gets dark. But where does the sun go?",
      draw: (p) =>
        evening(p) + group({}, text(640, 100, "Where does the sun go?", 60, p > 0.45 ? colour.white : colour.brand)),
    },
    turning(
      "The sun stays",
      "It goes nowhere! The sun shines all the time. But it can light only one half of the Earth.",
      20,
      20,
    ),
    turning("The Earth spins", "And the Earth spins, like a top. Once around takes one day.", 20, 380),
    turning("Morning", "When your home turns into the light, the morning begins.", 20, 115),
    turning("Noon", "At noon it looks straight at the sun.", 115, 180),
    turning("Evening and night", "Then it turns away again. The evening comes, and after it the night.", 180, 340),
    turning(
      "On the other side",
      "While you are asleep, children on the other side of the Earth are having lunch. Good night, and good morning!",
      340,
      360,
      true,
    ),
  ],
};
