/*
 * Builds small HTML pages: a glossary and tips from fixed texts for anybody, a download list and a
 * check of the mobile number for signed-in users. The handlers put together a string and hand it
 * to `page`, and titles and texts pass through `escaped` on the way. The download links and the
 * form's target are signed addresses, because a plain link or form can't send a session header.
 */
import type { PortalReply } from "../../src/host/exchange";
import { md5 } from "../accounts";
import { type OpenRoutes, type Routes, type SignedInCall, signedAddress } from "../route";
import { glossary, tips } from "../school/guides";
import { reaches } from "./content";
import { isSubscribed } from "./files";
import { escaped, page } from "./pages";

/** Pages that the generic home shows in a frame. */
export const openGuideRoutes: OpenRoutes = {
  "/glossary": () => page("Glossary", `<h1>What does it mean?</h1>${Object.entries(glossary).map(word).join("")}`),
  "/help": () => page("Help", `<div class="tips" tabindex="0">${Object.entries(tips).map(tip).join("")}</div>`),
};

export const guideRoutes: Routes = {
  "/userdownload": downloads,
  "/mobile/verify": verifyMobile,
};

function word([term, meaning]: [string, string]): string {
  return `<details><summary>${escaped(term)}</summary><p>${escaped(meaning)}</p></details>`;
}

function tip([title, text]: [string, string], at: number, all: unknown[]): string {
  const label = `<span class="label">Tip ${at + 1} of ${all.length}</span>`;
  return `<div class="card">${label}<h2>${escaped(title)}</h2>${escaped(text)}</div>`;
}

/** The PDF files of the student's sub-skills, to keep or to print. */
function downloads(call: SignedInCall): PortalReply {
  const { school, catalog } = call.portal;
  // A file needs both tests: `reaches` looks at the user's groups, `isSubscribed` at price and
  // subscriptions. A free sub-skill of another class would pass the second alone.
  const files = [...school.workouts, ...school.supportdocs, ...school.books].filter(
    ({ nid, filetype, source }) =>
      filetype === "pdf" && source === "Upload" && reaches(call, nid) && isSubscribed(call, nid),
  );
  // A file that hangs in two sub-skills is listed under both. A sub-skill without files returns an
  // empty array, which `flatMap` drops.
  const cards = school.subskills.flatMap((subskill) => {
    const links = files
      .filter(({ nid }) => catalog.subskillsWith(nid).includes(subskill.nid))
      .map(({ nid, title }) => {
        const address = signedAddress(call, `/api/downloadworkout?nid=${nid}&redirect=true&format=original`);
        return `<a href="${escaped(address)}" download="${escaped(title)}.pdf">${escaped(title)}</a>`;
      });
    return links.length ? `<div class="card files"><h2>${escaped(subskill.title)}</h2>${links.join("")}</div>` : [];
  });
  return page("Downloads", `<h1>To keep and to print</h1>${cards.join("") || "<p>You have no files yet.</p>"}`);
}

/** This portal sends no text messages, so its page tells the code that it asks for. */
function verifyMobile(call: SignedInCall): PortalReply {
  const { profile, password } = call.account;
  // The first 8 hex digits of the digest, modulo 9000 and plus 1000, give a number from 1000 to
  // 9999, so there are four digits each time. It is worked out anew at each request from the
  // password and the mobile number, so the code that was shown still fits when the form comes
  // back, and nothing has to be stored.
  const code = String(1000 + (Number.parseInt(md5(password + profile.mobile).slice(0, 8), 16) % 9000));
  if (call.body.code === code) profile.mobile_verified = "true";
  // Also true for a user who was verified earlier: the page then tells the parent window at once,
  // without a form.
  if (profile.mobile_verified === "true") {
    const done = `<script>parent.postMessage({ message: "OTP Verification Successful" }, "*")</script>`;
    return page("Verified", `<h1>Your number is verified</h1>${done}`);
  }
  return page(
    "Verify your number",
    `<p>Is <b>${escaped(profile.mobile)}</b> your number? This sample school sends no text messages: your code is <b id="code">${code}</b>.</p>
<form method="post" action="${escaped(signedAddress(call, call.path, "POST"))}">
<label>${call.body.code ? "That was not the code. Try again" : "Code"}<input name="code" inputmode="numeric" autocomplete="one-time-code" required></label>
<button>Verify</button></form>`,
  );
}
