/*
 * Draws a lesson about angles as SVG markup, with words to say for each scene. A scene's draw
 * function takes the progress p, eases it and returns a string of shapes. Most scenes go through
 * angle(), which labels a pair of arms; the last one draws a room. Nothing is kept between calls,
 * so any p can be drawn by itself.
 */
import { box, circle, colour, ease, group, line, mix, path, polar, slice, text } from "./draw.js";

const [x, y] = [640, 500];

/** Two arms that meet, the second one turned up by some degrees. */
function arms(centre, length, degrees, tone) {
  const [tipX, tipY] = polar(x, centre, length, degrees);
  return [
    slice(x, centre, length * 0.4, 0, degrees, tone, { opacity: 0.3 }),
    line(x, centre, x + length, centre, colour.brand, 16),
    line(x, centre, tipX, tipY, tone, 16),
    circle(x, centre, 18, colour.brand),
  ].join("");
}

const angle = (degrees, label, tone = colour.bright) =>
  arms(y, 330, degrees, tone) + text(x, 625, label, 64, colour.brand);

/**
 * The square that marks a right angle: from (702, 500) up to 438, then left to 640. It fits only
 * arms that meet at the shared centre.
 */
const corner = path(`M${x + 62} ${y} V${y - 62} H${x}`, { stroke: colour.brand, "stroke-width": 10 });

function room(progress) {
  // right and down are 1 or -1 and point from the corner into the frame. With (530, 180, -1, 1,
  // 0.35) the mark starts at 0.35 and is full at 0.47, from (496, 180) down to 214 and across to
  // 530.
  const mark = (cx, cy, right, down, at) => {
    const shown = ease(progress, at, at + 0.12);
    const size = 34 * shown;
    return path(`M${cx + right * size} ${cy} V${cy + down * size} H${cx}`, {
      stroke: colour.warn,
      "stroke-width": 12,
      opacity: shown,
    });
  };
  return group(
    {},
    box(120, 560, 1040, 14, colour.soft),
    box(230, 180, 300, 240, colour.accent, { opacity: 0.5 }),
    path("M230 180 H530 V420 H230 Z M380 180 V420 M230 300 H530", { stroke: colour.brand, "stroke-width": 14 }),
    box(740, 170, 240, 390, colour.soft),
    path("M740 560 V170 H980 V560", { stroke: colour.brand, "stroke-width": 14 }),
    circle(940, 380, 14, colour.brand),
    mark(230, 180, 1, 1, 0.25),
    mark(530, 180, -1, 1, 0.35),
    mark(530, 420, -1, -1, 0.45),
    mark(230, 420, 1, -1, 0.55),
    mark(740, 170, 1, 1, 0.65),
    mark(980, 170, -1, 1, 0.75),
  );
}

export default {
  name: "angles",
  poster: [4, 1],
  scenes: [
    {
      title: "What is an angle?",
      say: "When something turns around a point, it makes an angle.",
      draw: (p) => angle(mix(0, 60, ease(p, 0.1, 0.8)), "An angle"),
    },
    {
      title: "Degrees",
      say: "We measure the turn in degrees. A full turn has 360 degrees.",
      draw: (p) => {
        const degrees = mix(0, 360, ease(p, 0.2, 0.85));
        // Higher and smaller than in angle(), because arms of 330 turning around 500 would reach
        // down to 830 on a stage 720 high.
        return arms(410, 230, degrees, colour.bright) + text(1040, 430, `${Math.round(degrees)}°`, 90, colour.brand);
      },
    },
    {
      title: "The right angle",
      say: "A quarter of that is 90 degrees. We call it a right angle. You see it at the corner of every book.",
      draw: (p) => {
        const degrees = mix(0, 90, ease(p, 0.05, 0.35));
        // The exact comparison holds because ease() stops at 1, where mix() gives 90 itself: the
        // square shows from p = 0.35 on.
        return angle(degrees, "Right angle: 90°", colour.good) + (degrees === 90 ? corner : "");
      },
    },
    {
      title: "Acute angles",
      say: "A smaller angle is called acute. It is as pointed as a slice of pizza.",
      // Closes from the 90 degrees where the scene before ended. The next two start at 40 and 130
      // for the same reason.
      draw: (p) => angle(mix(90, 40, ease(p, 0.1, 0.5)), "Acute: less than 90°", colour.accentInk),
    },
    {
      title: "Obtuse angles",
      say: "Open it further than a right angle, and it becomes obtuse.",
      draw: (p) => angle(mix(40, 130, ease(p, 0.1, 0.6)), "Obtuse: more than 90°", colour.warn),
    },
    {
      title: "The straight angle",
      say: "Half a turn makes a straight line. That is 180 degrees.",
      draw: (p) => angle(mix(130, 180, ease(p, 0.1, 0.6)), "Straight: 180°"),
    },
    {
      title: "Look around",
      say: "Now look around you. How many right angles can you find in your room?",
      draw: (p) => room(p),
    },
  ],
};
