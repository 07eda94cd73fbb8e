/*
 * Runs validateEmail over a list of accepted texts and a list of refused ones.
 */
import { expect, test } from "vitest";
import { validateEmail } from "./credentials";

test.each([
  [true, ["ben@riverside.school", "ben+maths@school.test", "josé.o'neil@a.b-c.in"]],
  [
    false,
    ["ben", "ben@school", "ben@school.t", "ben@school.test.", "@school.test", "a b@school.test", "a@b@school.test"],
  ],
])("is an address: %s", (isAddress, texts) => {
  // Comparing pairs makes a failure name the text.
  for (const text of texts) expect([text, validateEmail(text)]).toEqual([text, isAddress]);
});
