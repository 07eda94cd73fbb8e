import { vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { all } from "../src/core/dom";
import { isStarting } from "../src/core/progress";
import { tap } from "./page";
import { phone } from "./phone";

/** Waits until this screen stands and the phone shows no progress. */
export async function settled(viewname = CONTROLLER.activeViewName): Promise<void> {
  await vi.waitUntil(() => CONTROLLER.activeViewName === viewname && !isStarting() && !phone.shown.progress);
}

/** The bodies that went to this path of the portal, oldest first. */
export function sent(path: string): Record<string, string>[] {
  const requests = phone.requests.filter(({ address }) => address.split("?")[0] === path);
  return requests.map(({ body }) => JSON.parse(decodeURIComponent(body)));
}

/** Types into a field, or chooses in a list. */
export function enter(selector: string, value: string): void {
  const [field] = all<HTMLInputElement>(selector);
  if (field.hasAttribute("contenteditable")) field.innerHTML = value;
  else field.value = value;
  field.dispatchEvent(new Event("change", { bubbles: true }));
}

/** Attaches a picture to the form by this choice of its sheet. */
export async function attach(form: string, choice: string): Promise<void> {
  tap(`${form} .attach_picture`);
  tap(choice);
  await vi.waitUntil(() => document.querySelector(`${form} .attachment img`));
}

/** A post that tries everything; "harmless" is all that may be left of it. */
export const HOSTILE = `<p style="position:fixed" class="page" onclick="steal()">harmless</p><script>steal()</script>
<style>body{display:none}</style><form><input type="password"></form><iframe src="https://evil.test"></iframe>
<a href="javascript:steal()"></a><img src="https://evil.test/spy.png" onerror="steal()"><img src="//evil.test/spy.png">`;

/** Whatever of it has got into the posts on the page. */
export function harm(): string[] {
  const posts = all(".post_text").map(({ innerHTML }) => innerHTML);
  if (!posts.some((post) => post.includes("harmless"))) throw new Error("the post is not on the page");
  return posts.join().match(/steal|evil|style|class="page|<form|<input|<iframe/g) ?? [];
}
