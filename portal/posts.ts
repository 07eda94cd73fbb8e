import { randomUUID } from "node:crypto";
import type { PortalReply } from "../src/host/exchange";
import { FILES, schoolPicture } from "./catalog";
import { isTeachersId } from "./reviews";
import { json, type Portal, type SignedInCall, secondsNow, status } from "./route";
import type { Post } from "./school/posts";

// What the forum and the blogs have in common.

/** The posts of the user's groups; where the request names groups, only of those. */
export function visible<P extends Post>(posts: P[], { account, body }: SignedInCall): P[] {
  return posts.filter(({ group }) => account.groups.includes(group) && isAmong(group, body.group));
}

/** A list of ids joined by commas admits those; an empty one admits all. */
export function isAmong(id: string, list: unknown): boolean {
  return !list || String(list).split(",").includes(id);
}

/** The page that the request names. Each record tells how many there are on all pages. */
export function pageOf<T>(items: T[], call: SignedInCall, limit: unknown, deliver: (item: T) => object): object[] {
  const size = Number(limit) > 0 ? Number(limit) : 10;
  const first = (Number(call.query("page")) || 0) * size;
  return items.slice(first, first + size).map((item) => ({ ...deliver(item), total_items: String(items.length) }));
}

/** The post with the names and pictures of those who wrote it; what a trainer says is an expert's answer. */
export function withAuthors(portal: Portal, { group, comments, ...post }: Post): object {
  const author = (uid: string): object => {
    const profile = portal.accounts.all.find((account) => account.uid === uid)?.profile;
    if (!profile) return {};
    const { first_name, last_name, profile_image: image } = profile;
    const profile_photo = schoolPicture(image);
    return { username: `${first_name} ${last_name}`.trim(), profile_photo };
  };
  return {
    ...post,
    ...author(post.uid),
    groups: group,
    comments: comments.map((comment) => ({
      ...comment,
      ...author(comment.uid),
      answeredbyexpert: isTeachersId(portal, comment.uid) ? "true" : undefined,
    })),
  };
}

/** What a user wrote, as it is kept: the portal's files without the address under which it was reached. */
export function written({ origin }: SignedInCall, markup: unknown): string {
  return typeof markup === "string" ? markup.replaceAll(origin + FILES, FILES).trim() : "";
}

/** A new post of the session's user, in the first group named that he belongs to. */
export function newPost(call: SignedInCall, groups: string[], markup: unknown): Post | undefined {
  const { portal, account } = call;
  const group = groups.find((id) => account.groups.includes(id));
  const body = written(call, markup);
  if (!group || !body) return undefined;
  return {
    nid: portal.accounts.newId(),
    uid: account.uid,
    group,
    created_date: secondsNow(portal),
    body,
    comments: [],
  };
}

export const POSTS_A_DAY = 2;

export function isAtDaysLimit(posts: Post[], { portal, account }: SignedInCall): boolean {
  const midnight = new Date(portal.now()).setHours(0, 0, 0, 0) / 1000;
  const today = posts.filter(({ uid, created_date }) => uid === account.uid && created_date >= midnight);
  return today.length >= POSTS_A_DAY;
}

export function addComment(posts: Post[], call: SignedInCall): PortalReply {
  const { portal, account, body } = call;
  const post = visible(posts, call).find(({ nid }) => nid === String(body.nid));
  if (!post) return status(404);
  const pid = body.op === "reply" ? post.comments.find(({ cid }) => cid === String(body.cid))?.cid : "0";
  const text = written(call, body.comment);
  if (!pid || !text) return status(400);
  post.comments.push({ cid: portal.accounts.newId(), pid, uid: account.uid, date: secondsNow(portal), body: text });
  return json([true]);
}

/** Folder of the pictures in posts. */
export const POSTED = "posted/";

/** Data addresses of the pictures in posts, by their paths among the school's files. */
function pictures(portal: Portal): Record<string, string> {
  return portal.kept("pictures", () => ({}));
}

/** Gives the picture an address that nobody can guess. */
export function keepPicture(portal: Portal, picture: string): string {
  const path = POSTED + randomUUID();
  pictures(portal)[path] = picture;
  return FILES + path;
}

export function postedPicture(portal: Portal, path: string): PortalReply {
  const [, type, bytes] = /^data:(.+?);base64,(.*)/.exec(pictures(portal)[path] ?? "") ?? [];
  return type ? { status: 200, type, data: Buffer.from(bytes, "base64") } : status(404);
}
