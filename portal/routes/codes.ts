/*
 * Confirms a mobile number in two calls and serves two small public lists. `sendCode` puts code,
 * number and expiry into the account's `otp` and the code into a notification. `checkCode` uses
 * that entry up and moves its number into the profile.
 */
import { randomInt } from "node:crypto";
import type { PortalReply } from "../../src/host/exchange";
import { FILES } from "../catalog";
import { json, type OpenRoutes, type Routes, type SignedInCall, status } from "../route";

/** One-time codes prove a mobile number. This portal sends no text messages: the code comes as a notification. */
export const codeRoutes: Routes = {
  "/api/generate/otp": sendCode,
  "/api/validate/otp": checkCode,
};

/** Documents beside the API. */
export const documentRoutes: OpenRoutes = {
  "/banners.json": ({ portal: { school } }) =>
    json(school.skills.map(({ title, thumbnail_filename }) => ({ title, image: FILES + thumbnail_filename }))),
  "/solutions.json": ({ portal: { school } }) => json(school.supportdocs.map(({ nid, title }) => ({ nid, title }))),
};

/**
 * Milliseconds, like `portal.now()`: ten minutes.
 */
const CODE_LIFE = 10 * 60_000;

function sendCode({ portal, account, body }: SignedInCall): PortalReply {
  const mobile = String(body.mobile ?? "");
  // Digits only, 7 to 15 of them; a leading "+" or blanks are refused.
  if (!/^\d{7,15}$/.test(mobile)) return status(411);
  // The user's own account is left out, so a number can be confirmed again.
  if (portal.accounts.all.some((other) => other !== account && other.profile.mobile === mobile)) return status(406);
  // The upper bound is exclusive, so there are always six digits.
  const code = String(randomInt(100_000, 1_000_000));
  // Replaces any earlier code.
  account.otp = { code, mobile, expires: portal.now() + CODE_LIFE };
  account.notifications.push({
    nid: portal.accounts.newId(),
    created: String(Math.ceil(portal.now() / 1000)),
    title: "Your code",
    description: `Enter ${code} to confirm your mobile number.`,
    thumbnail_filename: "pictures/quiz.svg",
    c_type: "user",
  });
  return json({ mobile });
}

/** A code is good for one try. */
function checkCode({ portal, account, body }: SignedInCall): PortalReply {
  const { otp } = account;
  // Cleared before the checks, so a wrong or late code uses it up too.
  account.otp = undefined;
  if (!otp || otp.expires < portal.now()) return status(403);
  if (otp.code !== String(body.otp)) return status(401);
  // The number comes from `otp`, not from this call's body.
  Object.assign(account.profile, { mobile: otp.mobile, mobile_verified: "true" });
  return json([true]);
}
