import nunito from "@fontsource-variable/nunito/files/nunito-latin-wght-normal.woff2?inline";
import type { PortalReply } from "../../src/host/exchange";
import type { Call, OpenRoutes } from "../route";
import { content } from "../route";
import styles from "./pages.css?raw";

/** Pages that the app shows in a frame. They hold nothing personal, so they open without a session. */
export const pageRoutes: OpenRoutes = {
  "/faq": faq,
  "/static/html/load": thingToMake,
  "/pages.css": () => content(PAGE_STYLES, "css"),
};

export const PAGE_STYLES = `@font-face {
  font-family: "Nunito Variable";
  font-weight: 200 1000;
  src: url(${nunito}) format("woff2");
}

${styles}`;

/** The section of the FAQ that holds things to do at home. */
const AT_HOME = "15286";

function faq({ portal, query }: Call): PortalReply {
  if (query("cat_id") === AT_HOME) {
    const things = portal.school.handsOn.map(
      ({ title, steps }) => `<details><summary>${escaped(title)}</summary><ol>${list(steps)}</ol></details>`,
    );
    return page("At home", `<h1>Things to try at home</h1>${things.join("")}`);
  }
  const entries = portal.school.faq.map(
    ({ question, answer }) => `<details><summary>${escaped(question)}</summary><p>${escaped(answer)}</p></details>`,
  );
  return page("Questions and answers", `<h1>How can we help?</h1>${entries.join("")}`);
}

/** Something to make away from the screen: another one every day. */
function thingToMake({ portal }: Call): PortalReply {
  const things = portal.school.handsOn;
  const thing = things[Math.floor(portal.now() / 86_400_000) % things.length];
  if (!thing) return page("Today", "<h1>Nothing to make today</h1><p>Come back tomorrow.</p>");
  return page(
    thing.title,
    `<span class="label">Today’s activity · ${escaped(thing.time)}</span>
<h1>${escaped(thing.title)}</h1>
<div class="card"><h2>You need</h2><ul>${list(thing.needs)}</ul></div>
<div class="card"><h2>How to do it</h2><ol>${list(thing.steps)}</ol></div>
<div class="card"><h2>What to look for</h2><p>${escaped(thing.why)}</p></div>
<button type="button" onclick="print()">Print</button>`,
  );
}

/** Shown in place of a page that can't be. In a frame without a session it has the app open the sign-in. */
export function faultPage(status: number): PortalReply {
  const text =
    status === 403
      ? `Please sign in again.<script>parent.postMessage({ message: "logout" }, "*")</script>`
      : "Please go back and try again.";
  return { ...page("Sorry", `<h1>This page can’t be shown</h1><p>${text}</p>`), status };
}

/** Sends a form once, however often its button is tapped, and shows the reply. Without one, what was written stays. */
const SEND = `onsubmit = async (event) => {
  event.preventDefault();
  const form = event.target;
  const button = form.querySelector("button");
  button.disabled = true;
  form.querySelector("output")?.remove();
  const body = new URLSearchParams(new FormData(form));
  const reply = await fetch(form.action, { method: "POST", body }).catch(() => undefined);
  const next = reply?.ok ? await reply.text().catch(() => undefined) : undefined;
  if (next === undefined) {
    const notice = reply?.status === 403 ? 'Please <a href="">sign in again</a>.' : "That did not work. Please try again.";
    button.insertAdjacentHTML("beforebegin", '<output role="alert">' + notice + "</output>");
    button.disabled = false;
  } else if (reply.redirected) location = reply.url;
  else {
    document.write(next);
    document.close();
  }
}`;

export function page(title: string, body: string): PortalReply {
  const data = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escaped(title)}</title>
<link rel="stylesheet" href="/pages.css">
</head>
<body>
${body}
<script>${SEND}</script>
</body>
</html>
`;
  return content(data, "html");
}

function list(items: readonly string[]): string {
  return items.map((item) => `<li>${escaped(item)}</li>`).join("");
}

export function escaped(text: string): string {
  return text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);
}
