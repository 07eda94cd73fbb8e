/*
 * Builds the reading sheets as a table from document name to a list of pages, here one page for
 * each name. The names are also the file names of the PDFs, and print.js puts every page into a
 * section and prints it. The whole table is built when the module is loaded, pictures included,
 * even if a single sheet is wanted. In the drawings y grows downwards and SVG turns clockwise, so
 * the turner negates its degrees to open the strip upwards. Its bars are 360 wide, so 1/2, 2/4 and
 * 4/8 end at the same place, x = 185.
 */
import { readFileSync } from "node:fs";
import { arrow, box, circle, colour, group, line, path, slice, text } from "./draw.js";
import { drawing, title } from "./worksheets.js";

/**
 * Returns a list with one string, since print.js makes a page out of each entry. The heading stays
 * outside main, so the larger type and wider spacing that print.js gives to main don't reach it.
 * The body goes in as it is: tags work, but a plain "<" or "&" in the text has to be written as an
 * entity. Words, list and drawing together must fit on one page, because the section hides what
 * runs over. A second page would need a second string in the list.
 */
const reading = (words, below, body) => [`${title(words, below)}<main>${body}</main>`];
/**
 * Looks for the drawing beside this module, wherever the command was started. The markup itself is
 * put into the page, so the rules for "main svg" limit its height, and the page has no outside
 * file to load before printing. The reading happens while the table below is built: a missing file
 * throws during the import, and then print.js prints nothing at all, not even the other documents.
 */
const picture = (name) => readFileSync(new URL(`${name}.svg`, import.meta.url), "utf8");

/**
 * Shared by several drawings, so it is spread into a new object where a fill is added, and never
 * changed itself. The leaning square and the triangle on the bridges sheet pass it without a fill;
 * a fill added here would reach those two as well.
 */
const pen = { stroke: colour.brand, "stroke-width": 5 };
/**
 * The corners are offsets from x and y, so a shape can be moved without new numbers. The name is
 * centred on x + 60 and sits at y + 122, under a base at 96, so a shape should keep to a field
 * about 120 wide. The offsets must bear out the name: the equilateral one has a base of 104 and a
 * height of 90, which makes the other sides √(52² + 90²), about 104 too. In the isosceles one both
 * slanting sides go 38 across and 91 up.
 */
const triangle = (x, y, [ax, ay], [bx, by], [cx, cy], name, fill) =>
  path(`M${x + ax} ${y + ay} L${x + bx} ${y + by} L${x + cx} ${y + cy} Z`, { ...pen, fill }) +
  text(x + 60, y + 122, name, 19, colour.brand);

/** A bar in equal parts, some of them coloured, and its fraction. */
const bar = (y, parts, taken) =>
  Array.from({ length: parts }, (_, i) =>
    box(5 + (i * 360) / parts, y, 360 / parts, 48, i < taken ? colour.accent : "white", {
      stroke: colour.brand,
      "stroke-width": 3,
    }),
  ).join("") + text(412, y + 33, `${taken}/${parts}`, 26, colour.brand);

/** Two strips of paper that are pinned together at one end. */
const turner = (x, y, degrees, name) =>
  group(
    { transform: `translate(${x} ${y})` },
    slice(0, 0, 34, 0, degrees, colour.accent, { opacity: 0.6 }),
    line(0, 0, 78, 0, colour.brand, 13),
    group({ transform: `rotate(${-degrees})` }, line(0, 0, 78, 0, colour.bright, 13)),
    circle(0, 0, 4, "white"),
    text(0, 54, name, 19, colour.brand),
  );

/** Sheets to read, in larger type. */
export const readings = {
  protractor: reading(
    "How to use a protractor",
    "Measure any angle in three steps",
    `<ol>
<li>Put the small cross in the middle exactly on the <b>corner</b> of the angle.</li>
<li>Turn the protractor until its zero line lies on <b>one arm</b>.</li>
<li>Start at zero and follow the numbers to the <b>other arm</b>. Read the number there.</li>
</ol>
${picture("protractor")}
<p><b>Good to know:</b> a protractor has two rows of numbers. Before you measure, guess: is the angle smaller or larger than a right angle? Then you know which row must be the right one.</p>`,
  ),
  turner: reading(
    "Turn it yourself",
    "You need two strips of thick paper and a pin that bends open",
    `<ol>
<li>Lay the strips on each other and push the pin through one end of both.</li>
<li>Hold the lower strip still and turn the upper one.</li>
<li>Say the name of each angle while you turn.</li>
</ol>
${drawing(
  450,
  290,
  turner(50, 90, 45, "acute"),
  turner(205, 90, 90, "right angle"),
  turner(360, 90, 130, "obtuse"),
  turner(130, 222, 180, "straight"),
  turner(290, 222, 359.9, "full turn"),
)}
<p><b>Play in pairs:</b> one says a number of degrees, the other turns the strip there with closed eyes. Then measure. Who is closer?</p>`,
  ),
  string: reading(
    "Pull a triangle",
    "You need two friends and a long string",
    `<ol>
<li>Knot the ends of the string together.</li>
<li>Each of you holds the loop with one hand. Walk apart until it is tight: you have made a triangle.</li>
<li>Let one of you walk closer to the others, or further to the side. Watch the three corners.</li>
</ol>
${drawing(
  450,
  200,
  path("M60 170 L390 170 L170 40 Z", { ...pen, fill: colour.soft }),
  path("M60 170 L390 170 L300 44 Z", { stroke: colour.accentInk, "stroke-width": 4, "stroke-dasharray": "2 10" }),
  arrow("M196 36 Q240 16 284 34", 284, 34, -22, colour.warn, 6),
  circle(60, 170, 16, colour.bright),
  circle(390, 170, 16, colour.good),
  circle(170, 40, 16, colour.warn),
)}
<p>Corners open and close, but together they always make the same: <b>180 degrees</b>.</p>
<p>Can you pull a triangle with two right angles? Try it!</p>`,
  ),
  names: reading(
    "What triangles are called",
    "Every triangle has a name, and some have two",
    `<p>You can find the name by the sides:</p>
<ul>
<li><b>equilateral</b>: all three sides are equally long</li>
<li><b>isosceles</b>: two sides are equally long</li>
<li><b>scalene</b>: all three sides are different</li>
</ul>
${drawing(
  450,
  130,
  triangle(15, 0, [8, 96], [112, 96], [60, 6], "equilateral", "#ddf6f8"),
  triangle(165, 0, [22, 96], [98, 96], [60, 5], "isosceles", colour.soft),
  triangle(315, 0, [0, 96], [122, 96], [90, 25], "scalene", "#fdebdc"),
)}
<p>Or you look at the largest angle: it makes a triangle <b>acute</b>, <b>right</b> or <b>obtuse</b>.</p>
<p>A triangle can have two names at once. Half of a square, cut from corner to corner, is right <i>and</i> isosceles.</p>`,
  ),
  bridges: reading(
    "Why bridges love triangles",
    "Sticks, corners and a secret of strong things",
    `<p>Build a square out of four sticks and push against one corner. It leans over and falls flat.</p>
<p>Now build a triangle out of three sticks and push again. <b>Nothing moves!</b> As long as its sides keep their length, a triangle keeps its shape.</p>
${drawing(
  450,
  230,
  path("M40 110 L75 25 L165 25 L130 110 Z", pen),
  arrow("M8 25 H56", 56, 25, 0, colour.warn, 6),
  path("M275 110 L385 110 L330 20 Z", pen),
  arrow("M254 20 H306", 306, 20, 0, colour.warn, 6),
  path("M20 210 H430 M20 210 L71 150 H379 L430 210 M71 150 L122 210 L174 150 L225 210 L276 150 L328 210 L379 150", {
    stroke: colour.bright,
    "stroke-width": 7,
  }),
)}
<p>That is why you find triangles wherever something has to be strong: in bridges, cranes, roofs and bicycles. Look for them on your way to school.</p>`,
  ),
  garden: reading(
    "Around and inside",
    "Two ways to measure a garden",
    `<p>Imagine a garden. The <b>perimeter</b> is the length of the fence around it. The <b>area</b> is the grass inside it.</p>
${picture("garden")}
<p>This garden is 5 m long and 3 m wide.</p>
<ul>
<li>Perimeter: 5 + 3 + 5 + 3 = <b>16 metres</b> of fence</li>
<li>Area: 5 × 3 = <b>15 square metres</b> of grass</li>
</ul>`,
  ),
  halves: reading(
    "The same amount, another name",
    "Who eats more: one half or two quarters?",
    `<p>Cut a sandwich into two halves and eat one. Your friend cuts hers into four quarters and eats two. Who ate more?</p>
<p><b>Nobody!</b> One half is as much as two quarters.</p>
${drawing(450, 190, bar(4, 2, 1), bar(70, 4, 2), bar(136, 8, 4))}
<p>To find another name for a fraction, multiply both numbers by the same number:</p>
<ul><li>1/2 = 2/4 = 4/8</li><li>2/3 = 4/6 = 6/9</li></ul>`,
  ),
  leaves: reading(
    "A kitchen made of leaves",
    "How plants cook with sunlight",
    `<p>Plants don't go shopping. They make their own food, and they need only three things:</p>
<ul><li><b>water</b>, which the roots drink from the soil</li><li><b>air</b>, which the leaves breathe in</li><li><b>sunlight</b>, which gives the power to cook</li></ul>
${drawing(
  450,
  270,
  circle(70, 55, 34, colour.sun),
  arrow("M112 72 L160 92", 160, 92, -23, colour.sun, 8),
  text(70, 118, "sunlight", 20),
  box(0, 205, 450, 65, "#f3dfc8"),
  path("M225 205 V70", { stroke: "#2c7418", "stroke-width": 10 }),
  path("M225 130 Q165 132 155 74 Q215 70 225 130 Z M225 108 Q232 50 294 48 Q296 106 225 108 Z", { fill: colour.good }),
  path("M225 205 V250 M225 212 Q200 220 190 246 M225 212 Q250 220 260 246", {
    stroke: "#a0683a",
    "stroke-width": 6,
  }),
  arrow("M390 80 H318", 318, 80, 180, colour.accent, 8),
  text(390, 62, "air", 20),
  arrow("M360 238 H284", 284, 238, 180, "#5ba8e0", 8),
  text(398, 245, "water", 20),
)}
<p>Out of these a plant makes sugar. What is left over is fresh oxygen, the part of the air that we need to breathe.</p>`,
  ),
  "workshop-leaflet": reading(
    "The workshop",
    "Build things with maths",
    `<p>Here you take maths into your own hands. You plan, you measure, you build, and then you find out whether it holds.</p>
${drawing(450, 150, path("M15 130 H435 L365 20 H85 Z M85 20 L155 130 L225 20 L295 130 L365 20", { ...pen, fill: "none" }))}
<h2>What you need</h2><ul><li>a pencil, a ruler and a protractor</li><li>straws, tape and scissors</li><li>about an hour for each project</li></ul>`,
  ),
};
