import { expect, test, vi } from "vitest";
import { OBJECT_SERVER_DOMAIN } from "../edition/addresses";
import { cleanMarkup, cleanStrictly } from "./markup";

const HOSTILE = `<p class="hidden" style="color:red">a</p><style>*{display:none}</style><form action="//x.test"><input type="password"></form><iframe src="https://x.test/"></iframe>`;

test("authors keep frames and inline styles, other users only formatting; neither a style sheet or a form", () => {
  expect(cleanMarkup(HOSTILE)).toMatch(
    /^<p class="hidden" style="color:red">a<\/p><input type="password"><iframe src="https:\/\/x.test\/" sandbox="[^"]*"><\/iframe>$/,
  );
  expect(cleanStrictly(HOSTILE)).toBe("<p>a</p>");
});

test.each([" JavaScript:alert(1)", "data:text/html,x", "ftp://x.test/"])("a frame doesn't take %s", (address) => {
  expect(cleanMarkup(`<iframe src="${address}" srcdoc="x"></iframe>`)).toBe("<iframe></iframe>");
});

test.each([
  ["https://x.test/a?b=.pdf", true],
  [`${OBJECT_SERVER_DOMAIN}/files/html5conversion/a.html`, true],
  [`${OBJECT_SERVER_DOMAIN}/faq`, false],
  ["https://x.test/a.pdf?b=1", false],
])("a frame with %s can't put another page in the app's place: %s", (address, isRestrained) => {
  document.body.innerHTML = cleanMarkup(`<iframe src="${address}" sandbox="allow-top-navigation"></iframe>`);
  const rights = document.querySelector("iframe")?.getAttribute("sandbox");
  expect(rights?.includes("allow-top-navigation") ?? "free").toBe(isRestrained ? false : "free");
});

test("no link replaces the app: it opens outside, and a path means the portal", () => {
  const openBrowser = vi.spyOn(Platform, "openBrowser");
  document.body.innerHTML = cleanMarkup(
    `<a href="/faq"><b>1</b></a><a href="#top"><b>2</b></a><a href=""><b>3</b></a>`,
  );
  for (const text of document.querySelectorAll("b"))
    expect(text.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true }))).toBe(false);
  expect(openBrowser.mock.calls).toEqual([[`${OBJECT_SERVER_DOMAIN}/faq`]]);
});
