import { posix } from "node:path";
import { strToU8, zipSync } from "fflate";
import type { PortalReply } from "../../src/host/exchange";
import { md5 } from "../accounts";
import { FILES, filePath } from "../catalog";
import { POSTED, postedPicture } from "../posts";
import {
  type Call,
  content,
  json,
  leadTo,
  type OpenRoutes,
  type Routes,
  type SignedInCall,
  signedAddress,
  status,
  withAddresses,
} from "../route";
import type { Workout } from "../school/types";
import { collectionState } from "./collections";
import { reaches } from "./content";
import { documentFiles, isPackage, PACKAGES, packageAddress, packageFiles, pageAddress } from "./packages";

/** Downloads, streams and pictures. */
export const fileRoutes: Routes = {
  "/api/downloadworkout": downloadWorkout,
  "/api/downloadworkout/zip": downloadWorkout,
  "/api/downloadactivity": downloadActivity,
  "/api/getplaylistm3u8": getPlaylist,
  "/api/gettsm3u8": getSegments,
};

export const openFileRoutes: OpenRoutes = {
  // Pages show posters as plain pictures, without a session.
  "/api/downloadposter": getPoster,
  // The player tells of every jump in a video; nothing is made of it.
  "/getvideoseek.ts": () => json([]),
};

type Rendition = "240" | "480" | "720";

const RENDITIONS: Record<Rendition, { bandwidth: number; size: string }> = {
  "240": { bandwidth: 400_000, size: "426x240" },
  "480": { bandwidth: 1_000_000, size: "854x480" },
  "720": { bandwidth: 2_200_000, size: "1280x720" },
};

/** Files that open only within a session; the rest is pictures, captions, pages, leaflets and whatever is in a package. */
const GUARDED = /(?<!-leaflet)\.(mp4|mpegts|pdf|docx|page)\W*$/i;

/** A file of the school by its own address. */
export function schoolFile(call: Call): PortalReply {
  // The guard sees the very path that is read.
  const path = posix.normalize(`/${decodeURIComponent(call.path.slice(FILES.length)).replaceAll("\\", "/")}`).slice(1);
  if (path.startsWith(POSTED)) return postedPicture(call.portal, path);
  const packages = call.portal.packageOrigin(call.origin);
  const isPacked = path.toLowerCase().startsWith(PACKAGES);
  if (isPacked && call.origin !== packages) return leadTo(packages + call.path);
  return isPacked || call.account || !GUARDED.test(path) ? file(call, path) : status(403);
}

function file({ portal }: Call, path: string): PortalReply {
  const data = portal.read(path);
  return data ? content(data, path) : status(404);
}

/**
 * An item's file. "redirect" gives the file or leads to its stream; without it the reply says whether the user may
 * open the item and under which addresses.
 */
function downloadWorkout(call: SignedInCall): PortalReply {
  const { portal, query, path } = call;
  const nid = query("nid");
  const item = portal.catalog.workout(nid);
  if (!item && !portal.catalog.activity(nid)) return status(404);
  if (!isSubscribed(call, nid)) return status(401);
  if (item?.series) return json([{ ...collectionState(call, item), videourl: {} }]);
  if (query("redirect") !== "true") return json([{ videourl: item ? addresses(call, item) : {} }]);
  if (item?.type === "html") return zip({ "index.html": strToU8(item.description) });
  if (item?.converted) return zip(documentFiles(call, item));
  const packed = item && isPackage(item) && packageFiles(call, item);
  if (packed) return zip(packed);
  if (!item || item.source === "Link" || item.type === "Assessment") return status(404);
  if (query("stream")) return leadTo(signed(call, "/api/getplaylistm3u8", query("format")));
  const found = file(call, filePath(item));
  return path.endsWith("/zip") && typeof found.data !== "string"
    ? zip({ [filePath(item).split("/").at(-1) ?? nid]: found.data })
    : found;
}

/** Whether one of the item's sub-skills is free or among the user's subscriptions. A series is open to its groups. */
export function isSubscribed(call: SignedInCall, nid: string): boolean {
  const {
    portal: { catalog, school },
    account,
  } = call;
  if (school.series.some(({ tests }) => tests.includes(nid))) return reaches(call, nid);
  return catalog.records("subskill", catalog.subskillsWith(nid)).some(
    (subskill) =>
      subskill.price === "free" ||
      account.subscriptions.some(({ collection_id, group_id, category_id }) => {
        if (collection_id) return collection_id === subskill.nid;
        if (group_id) return subskill.group.includes(group_id);
        return subskill.skill?.includes(category_id);
      }),
  );
}

/** The addresses under which an item can be opened, by rendition. */
function addresses(call: SignedInCall, item: Workout): Record<string, string> {
  if (item.type === "Assessment") return {};
  if (item.converted) return { ebook: pageAddress(call, item) };
  if (isPackage(item) && item.url.includes(PACKAGES)) return { "480": packageAddress(call, item) };
  if (item.source === "Link") {
    const link = new URL(item.url, call.origin).href;
    return item.type === "Video" ? { "240,480,720": link } : { original: link, "480": link };
  }
  const stored = signedAddress(call, FILES + filePath(item));
  if (item.type !== "Video") return { original: stored, "480": stored };
  if (!call.query("stream")) return { "480": stored, original: stored };
  return Object.fromEntries(
    renditions(call, item).map((rendition) => [rendition, signed(call, "/api/getplaylistm3u8", rendition)]),
  );
}

/** The renditions that are both there and asked for. */
function renditions({ query }: Call, item: Workout): Rendition[] {
  const wanted = query("format").split(",");
  return (item.renditions ?? ["240", "480", "720"]).filter((rendition) => wanted.includes(rendition));
}

/** An address of the same item that needs no session header. */
function signed(call: SignedInCall, path: string, format: string, more: Record<string, string> = {}): string {
  return signedAddress(call, `${path}?${new URLSearchParams({ nid: call.query("nid"), format, ...more })}`);
}

/** The list of a stream's renditions. */
function getPlaylist(call: SignedInCall): PortalReply {
  const item = call.portal.catalog.workout(call.query("nid"));
  if (!item) return status(404);
  if (!isSubscribed(call, item.nid)) return status(401);
  const lines = renditions(call, item).flatMap((rendition) => [
    `#EXT-X-STREAM-INF:BANDWIDTH=${RENDITIONS[rendition].bandwidth},RESOLUTION=${RENDITIONS[rendition].size}`,
    signed(call, "/api/gettsm3u8", rendition),
  ]);
  return playlist(["#EXTM3U", "#EXT-X-VERSION:3", ...lines]);
}

/** The list of a rendition's segments, or one "segment" of it. Both ask for the stream's own signature. */
function getSegments(call: SignedInCall): PortalReply {
  const { portal, query, address, streamAuth } = call;
  if (!isStreamSignature(streamAuth, address)) return status(403);
  const item = portal.catalog.workout(query("nid"));
  const rendition = item && renditions(call, item)[0];
  if (!rendition) return status(404);
  if (!isSubscribed(call, item.nid)) return status(401);
  const name = `${item.url}/${item.url.split("/").at(-1)}_${rendition}`;
  const segment = query("segment");
  if (segment) return /^\d+$/.test(segment) ? file(call, `${name}_${segment}.mpegts`) : status(404);
  const list = portal.read(`${name}.m3u8`);
  if (!list) return status(404);
  let count = 0;
  const lines = new TextDecoder().decode(list).trim().split("\n");
  return playlist(
    lines.map((line) =>
      line.startsWith("#") ? line : signed(call, "/api/gettsm3u8", rendition, { segment: String(count++) }),
    ),
  );
}

function playlist(lines: string[]): PortalReply {
  return content(`${lines.join("\n")}\n`, "m3u8");
}

/** The signature is the sender's time in seconds, "-", and a digest of the address and that time. */
function isStreamSignature(signature: string, address: string): boolean {
  const [time = "", digest] = signature.split("-");
  return /^\d+$/.test(time) && digest === md5(encodeURIComponent(address) + time);
}

/** A quiz as a package: its questions and their pictures. The phone unpacks it into the quiz's folder. */
function downloadActivity(call: SignedInCall): PortalReply {
  const { portal, query, origin } = call;
  const activity = portal.catalog.activity(query("quizid"));
  if (!activity) return status(404);
  if (!isSubscribed(call, activity.nid)) return status(401);
  const questions = JSON.stringify(activity.questions);
  const files: Record<string, Uint8Array> = {
    // The list's text stands in the file as a JSON string.
    [`${activity.nid}_${activity.changed}.quiz`]: strToU8(JSON.stringify(withAddresses(questions, origin))),
  };
  for (const [address] of questions.matchAll(new RegExp(`${FILES}[^"'\\\\)?]+`, "g"))) {
    const data = portal.read(decodeURI(address.slice(FILES.length)));
    if (data) files[decodeURI(address.slice(1))] = data;
  }
  return zip(files);
}

/** The same bytes each time, so that a broken download can go on. */
function zip(files: Record<string, Uint8Array>): PortalReply {
  return content(zipSync(files, { mtime: "2026-01-01" }), "zip");
}

function getPoster(call: Call): PortalReply {
  const { school, accounts } = call.portal;
  const nid = call.query("nid");
  const owner = [
    ...school.skills,
    ...school.subskills,
    ...school.workouts,
    ...school.supportdocs,
    ...school.books,
    ...accounts.all.flatMap(({ notifications }) => notifications),
  ].find((record) => record.nid === nid);
  return owner ? file(call, owner.thumbnail_filename) : status(404);
}
