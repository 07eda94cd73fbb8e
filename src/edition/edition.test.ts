import { readFileSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { HOMEPAGEDATA, HOMEPAGEHEADERDATA, WEEKS_ACTIVITY_IMAGE } from "./home";
import * as messages from "./messages";
import { iconclass, picture } from "./pictures";

test("texts that callers tell apart differ, and none reads as success", () => {
  const alike = ["NO_INTERNET_AND_FILE_NOT_AVAILABLE", "TEST_COLLECTION_ATTEMPTS_CROSSED"];
  const texts = Object.entries(messages).filter(([name]) => !alike.includes(name));
  const seen = new Map<string, string>();
  for (const [name, text] of texts) {
    expect(seen.get(text), name).toBeUndefined();
    expect(["", "true", "success"], name).not.toContain(text);
    seen.set(text, name);
  }
});

test("every picture and icon that the home tables name is drawn", () => {
  const icons = readFileSync("src/core/styles/icons.css", "utf8");
  for (const { icon } of HOMEPAGEHEADERDATA.data) expect(icons).toContain(`.${iconclass(icon)}`);
  for (const address of [HOMEPAGEDATA.image, WEEKS_ACTIVITY_IMAGE, "../platform/images/user_default.png"])
    expect(picture(address)).toMatch(/\.svg/);
  expect(picture("https://www.school.test/files/home.png")).toBe("https://www.school.test/files/home.png");
});

test("a staging portal and an old phone change what is asked for", async () => {
  vi.resetModules();
  vi.spyOn(Platform, "getPortalDomain").mockReturnValue("https://www.school.test/staging");
  vi.stubGlobal("getAndroidVersion", () => "4.4.2");
  expect((await import("./addresses")).FAQ_APP_USAGE_CATEGORY_ID).toBe("15018");
  expect((await import("./words")).RESOURCE_ONLINE_FORMAT).toBe("480");
});
