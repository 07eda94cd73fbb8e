// A SCORM 2004 lesson: it keeps its bookmark only as its page goes.
const PATTERNS = [
  [3, 6, 9, 12, 15],
  [1, 2, 4, 8, 16],
  [1, 4, 9, 16, 25],
];

const api = window.parent.API_1484_11;
const [form, input] = [document.forms[0], document.querySelector("input")];
const opened = performance.now();

api.Initialize("");
/**
 * The remainder keeps the bookmark inside the list.
 */
let step = Number(api.GetValue("cmi.location")) % PATTERNS.length;

function show(text) {
  document.querySelector("#place").textContent = `Pattern ${step + 1} of ${PATTERNS.length}`;
  // The last number is left out, because it is the answer: 3, 6, 9 and 12 are shown, 15 is asked.
  document.querySelector("#row").innerHTML = `<b>${PATTERNS[step].slice(0, -1).join("</b><b>")}</b>`;
  document.querySelector("#said").textContent = text;
  input.value = "";
}

form.onsubmit = (event) => {
  event.preventDefault();
  if (Number(input.value) !== PATTERNS[step].at(-1)) return show("Look at the steps between the numbers.");
  // Taken before the step moves on: the first pattern gives 1/3, the last gives 1.
  api.SetValue("cmi.score.scaled", (step + 1) / PATTERNS.length);
  step = (step + 1) % PATTERNS.length;
  // Back at 0, the last pattern has been solved, and only then is the lesson completed.
  if (step > 0) return show("Right!");
  api.SetValue("cmi.completion_status", "completed");
  api.SetValue("cmi.success_status", "passed");
  show("You found them all. Well done!");
};

window.onbeforeunload = () => {
  api.SetValue("cmi.location", step);
  // An ISO 8601 duration, such as PT75S.
  api.SetValue("cmi.session_time", `PT${Math.round((performance.now() - opened) / 1000)}S`);
  api.SetValue("cmi.exit", "suspend");
  // Ends the session, so the values are set before it.
  api.Terminate("");
};
show(api.GetValue("cmi.entry") === "resume" ? "Welcome back!" : "");
