// A SCORM 1.2 lesson: it commits after every answer, and finishes as its page goes.
const SHAPES = [
  ["a butterfly", 1],
  ["a square", 4],
  ["a flag", 0],
];

/**
 * The page must run in a frame whose parent offers the SCORM API.
 */
const lms = window.parent.API;
const started = Date.now();
const part = (id) => document.getElementById(id);

lms.LMSInitialize("");
/**
 * The system reports "resume" if the last session ended with the exit "suspend"; otherwise the
 * lesson starts afresh.
 */
const isResumed = lms.LMSGetValue("cmi.core.entry") === "resume";
let place = isResumed ? Number(lms.LMSGetValue("cmi.core.lesson_location")) : 0;
let right = isResumed ? Number(lms.LMSGetValue("cmi.suspend_data")) : 0;
part("said").textContent = isResumed ? "Welcome back!" : "";

function offer(...choices) {
  const buttons = choices.map(([textContent, onclick]) =>
    Object.assign(document.createElement("button"), { textContent, onclick }),
  );
  part("answers").replaceChildren(...buttons);
}

function draw() {
  // After the last answer `place` is 3 and names no shape, so the first picture is shown.
  const [name] = SHAPES[place] ?? SHAPES[0];
  const isOver = place === SHAPES.length;
  Object.assign(part("shape"), { src: `shapes/${name}.svg`, alt: name });
  part("place").textContent = isOver ? "Finished" : `Shape ${place + 1} of ${SHAPES.length}`;
  part("question").textContent = isOver ? `You got ${right} of ${place}.` : `How many mirror lines has ${name}?`;
  if (isOver) offer(["Play again", () => goTo(0, 0, "")]);
  else offer(...[0, 1, 2, 4].map((lines) => [lines, () => answer(lines)]));
}

function answer(given) {
  const [name, lines] = SHAPES[place];
  goTo(place + 1, right + Number(given === lines), given === lines ? "Right!" : `Not quite: ${name} has ${lines}.`);
}

/**
 * Every move passes here, so that the page and the stored bookmark stay the same.
 */
function goTo(newPlace, newRight, said) {
  [place, right] = [newPlace, newRight];
  lms.LMSSetValue("cmi.core.lesson_location", place);
  lms.LMSSetValue("cmi.suspend_data", right);
  // Two right of three give 67.
  lms.LMSSetValue("cmi.core.score.raw", Math.round((100 * right) / SHAPES.length));
  lms.LMSSetValue("cmi.core.exit", "suspend");
  // Set only at the end; two right answers pass. Playing again leaves the status until the next
  // end.
  if (place === SHAPES.length) lms.LMSSetValue("cmi.core.lesson_status", right >= 2 ? "passed" : "failed");
  lms.LMSCommit("");
  part("said").textContent = said;
  draw();
}

window.addEventListener("unload", () => {
  // The clock part of a date counted from zero is the duration: 75 seconds give "00:01:15".
  lms.LMSSetValue("cmi.core.session_time", new Date(Date.now() - started).toISOString().slice(11, 19));
  lms.LMSSetValue("cmi.core.exit", "suspend");
  // Must come last, as no value can be set after it.
  lms.LMSFinish("");
});
draw();
