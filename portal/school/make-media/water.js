/*
 * Follows water from the sea into the air, over the land and back. Scenes share one scenery and
 * lay vapour, cloud, rain or river over it. A draw gets two clocks: p is the share of the scene
 * that has passed and drives what happens once, such as a growing cloud; time is in seconds and
 * drives what repeats, so waves and rain keep their pace however long the spoken text is.
 */
import { arrow, box, circle, colour, ease, group, mix, path, text } from "./draw.js";

const SEA = "#5ba8e0";

const sun = (glow = 0) => circle(190, 215, 92 + glow, colour.sun, { opacity: 0.35 }) + circle(190, 215, 70, colour.sun);

const land =
  path("M700 640 L930 300 L1020 420 L1090 350 L1280 620 V720 H640 Z", { fill: "#8c7bb8" }) +
  path("M930 300 L878 377 L915 395 L945 370 L985 375 Z", { fill: colour.white }) +
  path("M520 720 Q620 600 780 580 T1280 600 V720 Z", { fill: colour.good });

/**
 * Nine waves of 80 give the 720 of the box below them. The shape reaches down to 640, so no gap
 * opens when it moves up by 4.
 */
const sea = (time = 0) =>
  box(0, 600, 720, 120, SEA) +
  path(`M0 600 ${Array.from({ length: 9 }, (_, i) => `q40 ${i % 2 ? 14 : -14} 80 0`).join(" ")} V640 H0 Z`, {
    fill: SEA,
    transform: `translate(0 ${Math.sin(time * 2) * 4})`,
  });

const cloud = (x, y, size, tone = colour.white) =>
  group(
    { transform: `translate(${x} ${y}) scale(${size})` },
    ...[
      [-90, 10, 50],
      [-30, -25, 70],
      [50, -10, 60],
      [105, 18, 42],
    ].map(([cx, cy, r]) => circle(cx, cy, r, tone)),
    box(-100, 5, 215, 55, tone, { rx: 28 }),
  );

const drop = (x, y, size = 1) =>
  path("M0 -26 C14 -6 20 4 20 14 A20 20 0 0 1 -20 14 C-20 4 -14 -6 0 -26 Z", {
    fill: SEA,
    transform: `translate(${x} ${y}) scale(${size})`,
  });

const sky = box(0, 0, 1280, 720, "#dff1fb");
/**
 * The land comes last, to cover the right end of the sea.
 */
const scenery = (time, glow) => sky + sun(glow) + sea(time) + land;
const bed = "M935 410 C900 500 870 540 790 590 S640 650 560 670";
const river = path(bed, { stroke: SEA, "stroke-width": 24 });

function vapour(time) {
  return [130, 250, 370, 490]
    .map((x, i) => {
      // The remainder brings the wisp back to the bottom after about 2.9 seconds, and the share of
      // i keeps the four apart. The opacity is near 0 at both ends, so the jump isn't seen.
      const up = (time * 0.35 + i * 0.27) % 1;
      const y = mix(590, 330, up);
      return path(`M${x} ${y} q22 -22 0 -44 t0 -44`, {
        stroke: colour.white,
        "stroke-width": 13,
        opacity: Math.sin(up * 3.14),
      });
    })
    .join("");
}

function rain(time, x) {
  return Array.from({ length: 10 }, (_, i) => {
    const down = (time * 0.9 + i * 0.37) % 1;
    return drop(x - 110 + i * 25, mix(290, 470, down), 0.55);
  }).join("");
}

const label = (x, y, words, shown = 1) => group({ opacity: shown }, text(x, y, words, 50, colour.brand));

export default {
  name: "water",
  poster: [3, 0.6],
  scenes: [
    {
      title: "A very old drop",
      say: "The water in your glass is older than the dinosaurs. It has been travelling around the Earth all this time.",
      draw: (p, time) => scenery(time, 0) + drop(640, 380 + Math.sin(time * 2) * 14, mix(1, 4, ease(p, 0, 0.2))),
    },
    {
      title: "Up into the air",
      say: "The sun warms the sea. Water rises as a gas that nobody can see. This is called evaporation.",
      // The glow swings between 0 and 24 and never shrinks the halo below its normal size.
      draw: (p, time) =>
        scenery(time, 12 + 12 * Math.sin(time * 2)) + vapour(time) + label(860, 250, "Evaporation", ease(p, 0.7, 0.8)),
    },
    {
      title: "A cloud is born",
      say: "High up it is cold. The gas turns back into tiny drops, and they make a cloud. This is condensation.",
      draw: (p, time) =>
        scenery(time, 0) +
        vapour(time) +
        cloud(520, 270, mix(0.2, 1.15, ease(p, 0.2, 0.7))) +
        label(960, 250, "Condensation", ease(p, 0.78, 0.88)),
    },
    {
      title: "Rain and snow",
      say: "The wind blows the cloud over the land. The drops grow heavy and fall down as rain or snow.",
      draw: (p, time) => {
        // Starts at the x and size the cloud had at the end of the last scene. Rain begins once p
        // passes 0.5, and the cloud, drawn after it, hides where the drops appear.
        const x = mix(520, 940, ease(p, 0, 0.5));
        return (
          scenery(time, 0) + (p > 0.5 ? rain(time, x) : "") + cloud(x, 250, 1.15, p > 0.5 ? "#c9c3dd" : colour.white)
        );
      },
    },
    {
      title: "Home to the sea",
      say: "Streams and rivers carry the water back to the sea.",
      // The negative offset moves the dashes forward along the bed, from the mountain to the sea,
      // by 60 units a second.
      draw: (_, time) =>
        scenery(time, 0) +
        river +
        path(bed, {
          stroke: colour.white,
          "stroke-width": 6,
          "stroke-dasharray": "18 40",
          "stroke-dashoffset": -time * 60,
        }),
    },
    {
      title: "Round and round",
      say: "And then the journey begins again. That is the water cycle.",
      draw: (p, time) => {
        // Fades an arrow in over a tenth of the scene. The three starts follow the water: up from
        // the sea, across to the land, and back.
        const pen = (from) => ({ opacity: ease(p, from, from + 0.1) });
        return (
          scenery(time, 0) +
          river +
          cloud(640, 210, 0.95) +
          arrow("M300 570 C300 420 360 300 480 240", 480, 240, 28, colour.bright, 14, pen(0.1)) +
          arrow("M800 200 C880 200 920 220 950 280", 950, 280, -65, colour.bright, 14, pen(0.35)) +
          arrow("M800 500 C740 550 690 580 590 590", 590, 590, 184, colour.bright, 14, pen(0.6))
        );
      },
    },
  ],
};
