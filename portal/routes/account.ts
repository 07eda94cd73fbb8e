/*
 * Answers requests about a user's own data, from sign-up and profile to rewards and pictures. The
 * open routes take calls that may have no account, so their handlers look one up by what the
 * request names; the others work on the account of the session. Changes are made directly on that
 * account object. A profile picture takes two calls: the upload stores it and hands out an id, and
 * a later edit names that id to put the picture into the profile.
 */
import type { PortalReply } from "../../src/host/exchange";
import { type Account, digestOf, isPassword } from "../accounts";
import { FILES, schoolPicture } from "../catalog";
import { once } from "../once";
import { keepPicture } from "../posts";
import { type Call, json, type OpenRoutes, type Routes, type SignedInCall, status } from "../route";
import type { Profile } from "../school/types";
import { totalMarks } from "../scores";
import { wantedGroups } from "./enrolment";
import { enrolment } from "./signup";

/** A user's own data: profile, password, groups, products, badges, rewards. */
export const openAccountRoutes: OpenRoutes = {
  "/api/getuserinfo": getUserInfo,
  "/api/forgot/password": forgotPassword,
  "/api/isuserexist": isUserExist,
  "/api/createuser": createUser,
};

/**
 * Redeeming is wrapped in once because each run takes points off; a request repeated for want of a
 * reply gets the first reply and costs nothing more.
 */
export const accountRoutes: Routes = {
  "/api/edituser": editUser,
  "/api/setuser/attributes": setAttributes,
  "/api/chgpwd": changePassword,
  "/api/getgroupsforuser": (call) => json(groupsOf(call)),
  "/api/getallgroups": (call) => json(groupsOf(call)),
  "/api/getuserproducts": ({ account }) => json(account.products),
  "/api/getuserbadge": ({ account }) =>
    json(account.badges.map((badge) => ({ ...badge, img_src: FILES + badge.img_src }))),
  "/api/getredemptiondetails": ({ portal }) =>
    json(
      portal.school.rewards.map((reward, at) => ({
        ...reward,
        file: FILES.slice(1) + reward.file,
        rank: String(at + 1),
      })),
    ),
  "/api/redempoints": once(redeemPoints),
  "/api/getallnotifications": getNotifications,
  "/api/isfunctionalityexist": () => json({ status: "true", message: "" }),
  "/api/forumupload": uploadPicture,
};

/** The whole profile to its owner, the public part to others, and the masked parent's address to everybody else. */
function getUserInfo({ portal, account, query }: Call): PortalReply {
  const asked = portal.accounts.find(query("email") || query("username"));
  const parent_mail = asked?.profile.parent_mail ? masked(asked.profile.parent_mail) : "";
  // Without a session the reply is the same for an unknown user as for one without a parent's
  // address: an empty string, not a 404.
  if (!account) return json([{ parent_mail }]);
  if (!asked) return status(404);
  return json([
    asked === account
      ? { ...profileOf(asked), ...totalMarks(portal, asked) }
      : { ...publicProfile(asked), parent_mail },
  ]);
}

function profileOf(account: Account): Record<string, unknown> {
  // The public part comes last so that its resolved profile_image replaces the stored one.
  return { ...account.profile, ...publicProfile(account) };
}

/** What others may know of a user. */
export function publicProfile({ uid, username, email, profile }: Account): Record<string, unknown> {
  const { first_name, last_name, profile_image } = profile;
  const picture = schoolPicture(profile_image) ?? profile_image;
  return { uid, name: username, mail: email, first_name, last_name, profile_image: picture };
}

/**
 * Keeps two characters at each end of a name longer than four: "robert" becomes "ro**rt", while
 * "anna" is starred throughout. The domain stays readable.
 */
function masked(address: string): string {
  const [name = "", domain = ""] = address.split("@");
  const shown = name.length > 4 ? 2 : 0;
  return `${name.slice(0, shown)}${"*".repeat(name.length - 2 * shown)}${name.slice(name.length - shown)}@${domain}`;
}

function forgotPassword({ portal, body }: Call): PortalReply {
  const account = portal.accounts.find(body.email);
  if (!account) return status(404);
  if (account.blocked) return status(401);
  // Nothing is sent or changed here; the status alone tells whether the account has a parent's
  // address.
  return account.profile.parent_mail ? json([true]) : status(405);
}

function isUserExist({ portal, body }: Call): PortalReply {
  if (portal.accounts.find(body.username)) return json([{ status: true }]);
  // A match by email carries the code 409 in the body, which a match by username lacks; the reply
  // itself has status 200 either way.
  return json([portal.accounts.find(body.email) ? { status: true, status_code: 409 } : { status: false }]);
}

function createUser(call: Call): PortalReply {
  const { portal, body } = call;
  const email = String(body.email ?? "");
  const password = String(body.password ?? "");
  if (!email || !password) return status(400);
  // This check must come before the account is added, because the email also serves as the
  // username.
  if (portal.accounts.find(email)) return status(409);
  const { given, user_programs } = enrolment(portal, wantedGroups(call));
  const { uid } = portal.accounts.add(
    {
      uid: portal.accounts.newId(),
      username: email,
      email,
      roles: { "12": "Student" },
      ...given,
      profile: {
        first_name: String(body.firstname ?? ""),
        last_name: "",
        points: "0",
        user_programs,
        profile_image: "",
        parent_name: String(body.parentname ?? ""),
        parent_mail: String(body.parentemail ?? ""),
        mobile: String(body.parentnumber ?? ""),
        mobile_verified: "false",
        grade: String(body.grade ?? ""),
        birthday: "",
        gender: "",
        schoolname: "",
        centername: "",
        apartmentname: "",
        address: "",
        pincode: "",
      },
      badges: [],
      notifications: [],
      history: [],
      attempts: [],
      notes: [],
    },
    password,
  );
  return json([{ uid, groups: given.groups }], 201);
}

/** The form's names of profile fields, where they differ. */
const FORM_FIELDS: Record<string, keyof Profile> = {
  parentname: "parent_name",
  parentemail: "parent_mail",
  parentnumber: "mobile",
};
/**
 * The fields that a request may set under their own names. Others, such as points, are ignored
 * when sent, and the parent's data and the picture take separate paths in editUser.
 */
const EDITABLE: (keyof Profile)[] = [
  "first_name",
  "last_name",
  "mobile",
  "address",
  "gender",
  "birthday",
  "schoolname",
  "pincode",
  "centername",
  "apartmentname",
  "grade",
];

/**
 * Collects all changes first and assigns them at the end, so a birthday that can't be parsed
 * leaves the profile untouched.
 */
export function editUser({ account, body }: SignedInCall): PortalReply {
  const changes: Partial<Record<keyof Profile, string>> = {};
  for (const field of EDITABLE) if (typeof body[field] === "string") changes[field] = body[field];
  for (const [name, field] of Object.entries(FORM_FIELDS)) {
    const value = body[name];
    // An empty form value counts as not filled in, except for the parent's email, which can be
    // cleared this way. As this loop runs second, a filled parentnumber wins over mobile.
    if (typeof value === "string" && (value || name === "parentemail")) changes[field] = value;
  }
  if (changes.birthday) {
    const time = Date.parse(changes.birthday);
    if (Number.isNaN(time)) return status(400);
    // Date.parse gives milliseconds and the profile holds seconds: "2010-01-01" is stored as
    // "1262304000". An empty birthday skips this block and clears the field.
    changes.birthday = String(Math.floor(time / 1000));
  }
  // Only ids from this account's own uploads are found; an unknown one leaves the picture as it
  // was.
  const picture = account.uploads[`picture ${body.profile_image_fid}`];
  if (picture) changes.profile_image = picture;
  Object.assign(account.profile, changes);
  return json([{ uid: account.uid }]);
}

function setAttributes({ portal, account, body }: SignedInCall): PortalReply {
  const mail = String(body.mail ?? "");
  const holder = portal.accounts.find(mail);
  // Sending one's own present address passes, since the holder is then the caller.
  if (holder && holder !== account) return status(205);
  if (mail) account.email = mail;
  account.profile.mobile = String(body.field_mobile ?? account.profile.mobile);
  return json([true]);
}

/** All sessions end with the old password; the caller gets a new one. */
function changePassword({ portal, account, body }: SignedInCall): PortalReply {
  if (!isPassword(account, body.currentpassword)) return status(422);
  if (!body.newpassword) return status(400);
  // The digest takes in the uid, so it has to be made with the id of this very account.
  account.password = digestOf(account.uid, String(body.newpassword));
  return { ...json([true]), session: portal.accounts.signIn(account) };
}

function groupsOf({ portal, account }: SignedInCall): unknown[] {
  return portal.school.groups.filter(({ nid }) => account.groups.includes(nid));
}

function redeemPoints({ portal, account, query }: SignedInCall): PortalReply {
  const reward = portal.school.rewards.find(({ nid }) => nid === query("nid"));
  const left = Number(account.profile.points) - Number(reward?.points);
  // For an unknown reward left is NaN, which is not below 0, so the reward needs its own test.
  // With 100 points a reward of 40 leaves 60, and spending down to exactly 0 is allowed.
  if (!reward || left < 0) return status(409);
  account.profile.points = String(left);
  return json([true]);
}

/** Notifications after the time that the phone names, oldest first. */
function getNotifications({ account, query }: SignedInCall): PortalReply {
  // An absent timestamp reads as "" and so as 0, which lets through every notification with a
  // positive time. One created exactly at the named time is left out.
  const news = account.notifications.filter(({ created }) => Number(created) > Number(query("timestamp")));
  return json(
    news.map((entry) => ({
      ...entry,
      thumbnail_filename: entry.thumbnail_filename && FILES + entry.thumbnail_filename,
    })),
  );
}

function uploadPicture({ portal, account, body }: SignedInCall): PortalReply {
  const picture = String(body.file ?? "");
  if (!/^data:image\/(png|jpeg|gif|webp);base64,/.test(picture)) return status(400);
  const fid = portal.accounts.newId();
  const filepath = keepPicture(portal, picture);
  // The path is kept without the FILES prefix, as profile images are, while the reply has it in
  // full. The word "picture" in the key keeps these entries apart from the attempt ids that share
  // the uploads record.
  account.uploads[`picture ${fid}`] = filepath.slice(FILES.length);
  return json([{ fid, filepath }]);
}
