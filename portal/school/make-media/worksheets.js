/*
 * Builds printable worksheets as strings of HTML, with their pictures as inline SVG. The shapes
 * from draw.js come back as markup strings, which the small helpers join with "+"; drawing() then
 * wraps them in one svg element, and the page templates put that between headings, tables and
 * text. The result is the worksheets object: its keys name the sheets, and each value is an array
 * with one string per page. The pages are put together while the module loads, so a helper must
 * stand above the first template that calls it.
 */
import { box, circle, colour, line, path, polar, slice, text } from "./draw.js";

/**
 * The width and height only set the coordinate space of the viewBox, not a size on paper. Parts
 * are joined without a separator, and later ones are painted over earlier ones, which is why the
 * chart's axes come after its grey grid. A part must already be a string: an array inside the list
 * would be turned into text with commas between its items, so callers that use map or Array.from
 * join the result themselves.
 */
export const drawing = (width, height, ...parts) =>
  `<svg viewBox="0 0 ${width} ${height}" font-family="Nunito">${parts.join("")}</svg>`;
/**
 * Opens a sheet, so it stands on the first page of each and the following pages start with a plain
 * h2. Both arguments go into the page as markup.
 */
export const title = (words, below) => `<header><h1>${words}</h1><p>${below}</p></header>`;
/**
 * The solutions are typed by hand and nothing compares them with the drawings or tables. Whoever
 * changes angle(40, 130, 40, "A") to another size must also change "A 40°" here, and the sentence
 * about which angles are acute.
 */
const answers = (words) => `<footer class="flip">Answers: ${words}</footer>`;
/**
 * Empty cells to write in. The columns must match the header row of the table around them: rows(3,
 * 4) adds three lines below a header of four cells, while rows(1, 1) makes a single box for a
 * sentence.
 */
const rows = (count, columns) => `<tr>${"<td></td>".repeat(columns)}</tr>`.repeat(count);

/**
 * Draws an angle with its corner at (x, y): a tinted sector, one arm running level to the right,
 * and a second arm of the same length, 110, turned by the given degrees. The sector goes first so
 * that both arms cover its edges. The spread hands the two coordinates from polar to line as its
 * end point. Keep 110 units free for the arms: B has its corner at x = 290, so its level arm ends
 * at 400, inside the drawing's width of 450. The letter sits 30 units below the corner.
 */
const angle = (x, y, degrees, letter) =>
  slice(x, y, 34, 0, degrees, colour.accent, { opacity: 0.5 }) +
  line(x, y, x + 110, y, colour.brand, 4) +
  line(x, y, ...polar(x, y, 110, degrees), colour.brand, 4) +
  text(x + 20, y + 30, letter, 20, colour.bright);

/**
 * Divides a length of 440 into equal boxes, whatever the number of parts, so that strips can be
 * compared: one half is 220 wide, as long as two quarters of 110. The 5 added to x is the left
 * margin, which leaves the same on the right in a drawing 450 wide. For four parts the boxes start
 * at 5, 115, 225 and 335, and the labels stand at their middles, 60, 170, 280 and 390. A strip is
 * 46 high, so the steps of 66 between calls leave a gap of 20 for the scissors.
 */
const strip = (y, parts, label) =>
  Array.from(
    { length: parts },
    (_, i) =>
      box((i * 440) / parts + 5, y, 440 / parts, 46, "white", { stroke: colour.brand, "stroke-width": 2 }) +
      text(((i + 0.5) * 440) / parts + 5, y + 30, label, 18, colour.brand),
  ).join("");

/**
 * Points are "x,y" strings, joined to a closed path such as "M30,150 L190,150 L110,11 Z". Labels
 * are placed by hand, and a "?" gets the warning colour to mark the angle to be found. The degrees
 * are not worked out from the points, so both must be changed together, and the answers with them:
 * 180 − 90 − 35 gives the 55° of the second triangle. Its corners fit that, since a rise of 120
 * over a base of 170 is about 35°.
 */
const triangle = (points, labels) =>
  path(`M${points.join(" L")} Z`, { stroke: colour.brand, "stroke-width": 4 }) +
  labels.map(([x, y, words]) => text(x, y, words, 17, words === "?" ? colour.warn : colour.ink)).join("");

/** Sheets to fill in, page by page. */
export const worksheets = {
  angles: [
    `${title("Angles at home", "You need a sheet of paper and a pencil")}
<h2>Make your own right angle</h2>
<ol><li>Fold the sheet once, anywhere.</li><li>Fold it again, so that the first fold lies exactly on itself.</li><li>The corner in the middle is a perfect <b>right angle</b>.</li></ol>
<h2>Go and look for angles</h2>
<p>Hold your paper corner against things in your room. Is their angle smaller, equal or larger?</p>
<table><tr><th>Thing</th><th>Smaller</th><th>Equal</th><th>Larger</th></tr><tr><td>Corner of a door</td><td></td><td></td><td></td></tr><tr><td>Open scissors</td><td></td><td></td><td></td></tr><tr><td>Back of a chair</td><td></td><td></td><td></td></tr>${rows(3, 4)}</table>`,
    `<h2>Guess first, then measure</h2>
<p>How many degrees does each angle have? Write down your guess before you take the protractor.</p>
${drawing(450, 330, angle(40, 130, 40, "A"), angle(290, 130, 90, "B"), angle(110, 290, 130, "C"), angle(290, 290, 65, "D"))}
<table><tr><th></th><th>A</th><th>B</th><th>C</th><th>D</th></tr><tr><td>My guess</td><td></td><td></td><td></td><td></td></tr><tr><td>Measured</td><td></td><td></td><td></td><td></td></tr></table>
<p style="margin-top:3mm">Which of them are acute, and which one is obtuse?</p>
${answers("A 40°, B 90°, C 130°, D 65°. A and D are acute, C is obtuse.")}`,
  ],
  triangles: [
    `${title("Triangles to cut out", "You need paper, scissors and a ruler")}
<h2>Can every three strips make a triangle?</h2>
<ol><li>Cut five strips of paper: 4 cm, 6 cm, 8 cm, 10 cm and 15 cm long.</li><li>Choose three of them and lay them end to end.</li><li>Do they close to a triangle? Write it down.</li></ol>
<table><tr><th>Strip</th><th>Strip</th><th>Strip</th><th>Triangle?</th></tr><tr><td>4 cm</td><td>6 cm</td><td>8 cm</td><td></td></tr><tr><td>4 cm</td><td>6 cm</td><td>15 cm</td><td></td></tr><tr><td>6 cm</td><td>8 cm</td><td>10 cm</td><td></td></tr>${rows(2, 4)}</table>
<h2>What is the rule?</h2><p>Compare the two short strips with the long one. Finish the sentence:</p><p>Three strips make a triangle when the two short ones together are …</p>
${answers("4, 6, 8 and 6, 8, 10 work. The two short ones must be longer than the long one.")}`,
    `<h2>Find the missing angles</h2>
<p>The three angles of a triangle make 180° together.</p>
${drawing(
  450,
  390,
  triangle(
    ["30,150", "190,150", "110,11"],
    [
      [62, 142, "60°"],
      [158, 142, "60°"],
      [110, 56, "?"],
    ],
  ),
  triangle(
    ["260,150", "430,150", "260,30"],
    [
      [284, 142, "90°"],
      [388, 142, "35°"],
      [276, 78, "?"],
    ],
  ),
  triangle(
    ["60,340", "420,340", "150,230"],
    [
      [108, 332, "50°"],
      [366, 332, "?"],
      [160, 270, "108°"],
    ],
  ),
)}
<p>Draw a triangle of your own. Measure two angles and work out the third. Then measure it: were you right?</p>
${answers("60°, 55° and 22°.")}`,
  ],
  fractions: [
    `${title("Fraction strips", "You need scissors and coloured pencils")}
<p>Colour each strip in another colour. Then cut them out, and cut them apart along the lines.</p>
${drawing(450, 400, strip(6, 1, "1 whole"), strip(72, 2, "1/2"), strip(138, 3, "1/3"), strip(204, 4, "1/4"), strip(270, 6, "1/6"), strip(336, 8, "1/8"))}
<h2>Play with them</h2><p>How many different ways can you find to cover the whole strip?</p>`,
    `<h2>Use your strips</h2>
<p>Lay the strips side by side and fill in the missing numbers.</p>
<table><tr><td>1/2 is as long as … quarters</td><td></td></tr><tr><td>1/3 is as long as … sixths</td><td></td></tr><tr><td>3/4 is as long as … eighths</td><td></td></tr><tr><td>2/3 is as long as … sixths</td><td></td></tr></table>
<h2>Which is longer?</h2>
<table><tr><td>1/3 or 1/4</td><td></td></tr><tr><td>2/3 or 3/4</td><td></td></tr><tr><td>3/8 or 1/2</td><td></td></tr><tr><td>5/6 or 7/8</td><td></td></tr></table>
<h2>A riddle</h2><p>Ben eats half of a chocolate bar. Lea eats half of what is left. What part of the bar is still there?</p>
${answers("2, 2, 6, 4. Longer: 1/3, 3/4, 1/2, 7/8. One quarter of the bar is left.")}`,
  ],
  survey: [
    `${title("Ask your class", "Plan a survey and draw your own chart")}
<h2>Find a good question</h2>
<p>A good question has a short answer. Choose one of these, or write your own:</p>
<ul><li>How do you come to school?</li><li>Which fruit do you like best?</li><li>How many books did you read last month?</li></ul>
<p>My question:</p><table>${rows(1, 1)}</table>
<h2>Count the answers</h2>
<p>Make a small line for each answer. Every fifth line goes across the four before it, so that you can count in fives.</p>
<table><tr><th>Answer</th><th>Lines</th><th>Number</th></tr>${rows(6, 3)}</table>`,
    `<h2>Draw your chart</h2>
<p>Write the answers below and the numbers on the left. Then draw a bar for each answer.</p>
${drawing(
  450,
  400,
  Array.from({ length: 11 }, (_, i) => line(40, 20 + i * 34, 440, 20 + i * 34, "#dcd2f5", 2)).join(""),
  Array.from({ length: 13 }, (_, i) => line(40 + i * 33.3, 20, 40 + i * 33.3, 360, "#dcd2f5", 2)).join(""),
  path("M40 20 V360 H440", { stroke: colour.brand, "stroke-width": 4 }),
)}
<h2>What does it tell you?</h2><p>Write one sentence about your chart that would surprise your class.</p><table>${rows(2, 1)}</table>`,
  ],
  water: [
    `${title("A water cycle in a jar", "An experiment for your window sill")}
<h2>You need</h2><ul><li>a large glass jar with a lid</li><li>warm water from the tap</li><li>a few ice cubes</li></ul>
<h2>How to do it</h2>
<ol><li>Fill the jar one third with warm water.</li><li>Turn the lid upside down and lay it on the jar.</li><li>Put the ice cubes on the lid.</li><li>Wait ten minutes, and watch the glass closely.</li></ol>
${drawing(450, 190, path("M150 40 V170 Q150 184 164 184 H286 Q300 184 300 170 V40", { stroke: colour.brand, "stroke-width": 5 }), box(153, 130, 144, 51, "#5ba8e0", { rx: 8 }), box(140, 28, 170, 12, colour.brand, { rx: 4 }), [170, 212, 254].map((x) => box(x, 4, 26, 24, colour.accent, { rx: 4 })).join(""), [180, 215, 262].map((x, i) => circle(x, 56 + i * 9, 5, "#5ba8e0")).join(""), text(380, 24, "ice", 18), text(380, 160, "warm water", 18))}`,
    `<h2>What do you see?</h2>
<table><tr><th>After</th><th>On the glass</th><th>Under the lid</th></tr><tr><td>2 minutes</td><td></td><td></td></tr><tr><td>5 minutes</td><td></td><td></td></tr><tr><td>10 minutes</td><td></td><td></td></tr></table>
<h2>What happens in the jar?</h2>
<p>Join each thing in the jar with its partner outside.</p>
<table><tr><td>the warm water</td><td>a cloud</td></tr><tr><td>the mist in the jar</td><td>the rain</td></tr><tr><td>the drops that fall from the lid</td><td>the sea in the sun</td></tr></table>
<h2>Think further</h2><p>What would happen without the ice? Make a guess, then try it.</p>
${answers("warm water: sea; mist: cloud; drops: rain. Without ice it takes longer, for the lid must be cold.")}`,
  ],
};

/**
 * One entry of the word list. Without a picture the default "" makes the && yield "" as well, so
 * no empty svg appears and no stray word such as "undefined" is printed. Pictures are drawn for a
 * space of 150 by 90, which the helpers below rely on.
 */
const word = (name, meaning, picture = "") =>
  `<h2>${name}</h2><div class="word"><p>${meaning}</p>${picture && `<svg viewBox="0 0 150 90">${picture}</svg>`}</div>`;
/**
 * A small angle for the word list, with its corner at (60, 76) and both arms 70 long. It is one
 * path through the corner, from the level arm's end at 130 back to 60 and out again, so that the
 * two arms are properly joined there. The pair from polar becomes "x,y" in the template, which a
 * path accepts. Only 14 units are left below the corner, so the angle has to open upwards.
 */
const arms = (degrees) =>
  slice(60, 76, 24, 0, degrees, colour.accent) +
  path(`M130 76 H60 L${polar(60, 76, 70, degrees)}`, { stroke: colour.brand, "stroke-width": 5 });
/**
 * A plain rectangle without inner lines, centred at (75, 45) in the picture space of 150 by 90.
 * The same shape explains two words: filled and without an outline it shows the area, outlined and
 * without a filling the perimeter.
 */
const grid = (fill, stroke) => box(35, 20, 80, 50, fill, { stroke, "stroke-width": 5 });

// Added after the object is made, because these pages call word, arms and grid, which are
// constants declared below it; inside the literal they would be used before they exist and loading
// would fail. The words run in alphabetical order across the pages, so a new one may push others
// to the next page. The picture for "Fraction" is a sector of 270 degrees out of 360, three
// quarters of the circle.
worksheets.words = [
  `${title("Maths words", "A little book to look things up")}
${word("Acute angle", "An angle smaller than a right angle.", arms(40))}
${word("Angle", "How far something turns around a point. We measure it in degrees.", arms(65))}
${word("Area", "How much surface a shape covers. We count it in squares, such as square metres.", grid(colour.good, "none"))}
${word("Bar chart", "A picture of numbers: the longer the bar, the larger the number.")}`,
  `${word("Decimal number", "A number with a point. The first place after the point counts tenths, the second one hundredths.")}
${word("Degree", "The measure for angles. A full turn has 360 degrees, written 360°.")}
${word("Fraction", "A part of a whole. The number below the line tells how many equal parts there are, the number above how many we take.", slice(75, 45, 38, 0, 270, colour.accent) + circle(75, 45, 38, "none", { stroke: colour.brand, "stroke-width": 5 }))}
${word("Line of symmetry", "Fold a shape along it, and both halves lie exactly on each other.", path("M75 12 L112 76 H38 Z", { stroke: colour.brand, "stroke-width": 5 }) + line(75, 4, 75, 86, colour.warn, 3, { "stroke-dasharray": "2 7" }))}`,
  `${word("Obtuse angle", "An angle larger than a right angle and smaller than a straight one.", arms(130))}
${word("Perimeter", "The way once around a shape. Think of a fence around a garden.", grid("none", colour.warn))}
${word("Protractor", "A tool to measure angles. Put its middle on the corner and its zero line on one arm.")}
${word("Right angle", "A quarter turn: 90 degrees. You find it at the corner of every sheet of paper.", arms(90))}`,
  `${word("Straight angle", "Half a turn: 180 degrees. Both arms lie on one line.")}
${word("Survey", "Asking many people the same question and counting the answers.")}
${word("Triangle", "A shape with three sides. Its angles always make 180 degrees together.", path("M20 78 L55 14 L130 78 Z", { stroke: colour.brand, "stroke-width": 5 }))}
${word("Vertex", "Another word for the corner of a shape, where two sides meet.")}`,
];
