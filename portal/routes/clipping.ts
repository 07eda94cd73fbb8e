/*
 * Serves a video page: its description, signed playlists, the player's script, and the forms by
 * which teachers add breaks and items. The portal keeps one `Clipping` object that the handlers
 * read and change in place, so a teacher's change shows in the next description for everyone. Each
 * form page carries a signed address to post to, and the page after saving reloads the one around
 * it. Playlists are rewritten on request, with a signed address for each segment.
 */
import type { PortalReply } from "../../src/host/exchange";
import { FILES } from "../catalog";
import { isTeacher } from "../reviews";
import {
  type Call,
  content,
  json,
  type OpenRoutes,
  type Routes,
  type SignedInCall,
  signedAddress,
  status,
} from "../route";
import {
  CATEGORIES,
  CLIPPING,
  CLIPPING_INDEX,
  CLIPPINGS,
  type Clipping,
  clippingBreak,
  firstClipping,
  type IndexItem,
  OTHER_CLIPPING,
} from "../school/clipping";
import { escaped, page } from "./pages";

/** The portal's own video page: its video, and the breaks and items that teachers give it. */
export const clippingRoutes: Routes = {
  "/video/sample": describe,
  "/video/stream.m3u8": stream,
  "/get/stream/url": (call) => plain(streamAddress(call, call.query("nid"), call.query("format"))),
  "/load/video": playerMarkup,
  "/node/add/clipping-breaks": forTeachers(breakForm),
  "/node/save/clipping-breaks": forTeachers(addBreak),
  "/update/break": forTeachers(updateBreak),
  "/node/add/video-index-item": forTeachers(itemForm),
  "/node/save/video-index-item": forTeachers(addItem),
  "/reviewer/transcriptitem/import": forTeachers(importForm),
  "/reviewer/transcriptitem/save": forTeachers(importItems),
  "/vrex/content/delete": forTeachers(deleteContent),
};

/**
 * Needs no account, since the items belong to the portal as a whole. An unknown index gives an
 * empty list, not 404.
 */
export const openClippingRoutes: OpenRoutes = {
  "/get/all/indexitems": (call) => json(call.query("nid") === CLIPPING_INDEX ? itemsOf(call, "index") : []),
};

export const kept = ({ portal }: Call): Clipping => portal.kept("clipping", firstClipping);
/**
 * Breaks and items draw from this one counter, so an id names just one of them; `deleteContent`
 * relies on that.
 */
export const newId = (call: Call): string => String(++kept(call).lastId);
/**
 * `hasOwn` keeps a `nid` such as "constructor" from finding an inherited property.
 */
export const clippingOf = (nid: string) => (Object.hasOwn(CLIPPINGS, nid) ? CLIPPINGS[nid] : undefined);

const plain = (data: string): PortalReply => content(data, "txt");
const listed = (nid: string) => ({ nid, title: clippingOf(nid)?.title });

/**
 * The role is checked on every call, before the route runs, on the form pages as well as on the
 * posts.
 */
function forTeachers(route: Routes[string]): Routes[string] {
  return (call) => (isTeacher(call.account) ? route(call) : status(401));
}

/**
 * The filter makes a new array, so sorting by start doesn't reorder the kept items.
 */
function itemsOf(call: Call, type: IndexItem["type"]): IndexItem[] {
  return kept(call)
    .items.filter((item) => item.type === type)
    .sort((a, b) => a.startduration - b.startduration);
}

function streamAddress(call: SignedInCall, nid: string, format: string, times = "1"): string {
  return signedAddress(call, `/video/stream.m3u8?${new URLSearchParams({ nid, format, times })}`);
}

function describe(call: SignedInCall): PortalReply {
  const { breaks, playlists, filed } = kept(call);
  const { uid } = call.account;
  const schedule: Record<string, Record<string, null>> = {};
  // Breaks of the same moment share one entry: ids 5 and 6 at 12000 give `{12000: {5: null, 6:
  // null}}`. Plain assignment would keep only the last.
  for (const { duration, breakId } of breaks) schedule[duration] = { ...schedule[duration], [breakId]: null };
  return json({
    ...listed(CLIPPING),
    poster: `${FILES}pictures/video-angles.svg`,
    streams: Object.fromEntries(["240", "480", "720"].map((format) => [format, streamAddress(call, CLIPPING, format)])),
    longStream: streamAddress(call, CLIPPING, "240", "3"),
    siteId: "lesson",
    advertId: "advert",
    other: listed(OTHER_CLIPPING),
    breaks: schedule,
    data: Object.fromEntries(breaks.map((record) => [record.breakId, record])),
    indexid: CLIPPING_INDEX,
    indexItems: itemsOf(call, "index"),
    transcriptItems: itemsOf(call, "transcript"),
    categories: CATEGORIES.map((category) => ({
      ...category,
      isChosen: filed.some((entry) => entry.uid === uid && entry.songid === CLIPPING && entry.catid === category.nid),
    })),
    playlists: playlists
      .filter((playlist) => playlist.uid === uid)
      .map(({ nid, title, videos }) => ({ nid, title, videos: videos.map(listed) })),
  });
}

/** A rendition's segments, once or three times over. A video that lacks the rendition has "480". */
function stream(call: SignedInCall): PortalReply {
  const { portal, query } = call;
  const name = clippingOf(query("nid"))?.name;
  // `Number` lets only a number into the file name; other text becomes NaN. If there is no such
  // file, the next line falls back to "480".
  const listOf = (format: string) => portal.read(`videos/${name}/${name}_${Number(format)}.m3u8`);
  const list = name && (listOf(query("format")) ?? listOf("480"));
  if (!list) return status(404);
  // In a playlist the lines that begin with a word character are file names, while tags begin with
  // "#". Only the names are replaced by signed addresses.
  const text = new TextDecoder()
    .decode(list)
    .replace(/^\w.*$/gm, (file) => signedAddress(call, `${FILES}videos/${name}/${file}`));
  // What lies between the header and the end tag, so that both stay single when the segments are
  // repeated.
  const segments = text.slice(text.indexOf("#EXTINF"), text.indexOf("#EXT-X-ENDLIST"));
  // Three passes give segments, discontinuity, segments, discontinuity, segments. The tag tells
  // the player that timestamps start over. The replacement is a function because a "$" in a plain
  // string could be read as a pattern.
  const passes = Array(query("times") === "3" ? 3 : 1).fill(segments);
  return content(
    text.replace(segments, () => passes.join("#EXT-X-DISCONTINUITY\n")),
    "m3u8",
  );
}

/** The script that starts a video in the page's player. */
function playerMarkup(call: SignedInCall): PortalReply {
  const nid = call.query("vid");
  // Comes first because `nid` is written into the script: only a key of `CLIPPINGS` gets that far.
  if (!clippingOf(nid)) return status(404);
  const playerUrl = { 240: streamAddress(call, nid, "240") };
  const params = { nid, playerId: "_player", playerUrl, playVideo: call.query("autoplay") === "1" };
  return plain(
    `<script>PlayerManager.embedVideo("_player", ""); PlayerManager.load(${JSON.stringify(params)})</script>`,
  );
}

/**
 * `fields` goes into the page as markup, so callers must escape the values in it. The address is
 * escaped here, after signing, since it stands in an attribute.
 */
function form(call: SignedInCall, action: string, fields: string): PortalReply {
  const address = escaped(signedAddress(call, action, "POST"));
  return page("Video", `<form method="post" action="${address}">${fields}<button>Save</button></form>`);
}

/** A field that holds more than blanks. */
const textField = (label: string, name: string): string =>
  `<label>${label}<input name="${name}" required pattern=".*\\S.*"></label>`;

/**
 * A field that starts with a value is required, one without may stay blank, as "To second" does.
 * The browser takes one decimal, 12.5 but not 12.25; `secondOf` accepts more.
 */
function secondField(label: string, name: string, value = ""): string {
  const rule = `inputmode="decimal" pattern="\\d+(\\.\\d)?"${value ? " required" : ""}`;
  return `<label>${label}<input name="${name}" value="${escaped(value)}" ${rule}></label>`;
}

/** The page around the form shows what was added. */
const saved = (): PortalReply => page("Saved", "<p>Saved.</p><script>parent.location.reload()</script>");

/**
 * Null means not a number of seconds: "", "-1" and "1e3" all give it. 0 is a valid second, so
 * callers must compare with null and not test for truth.
 */
const secondOf = (value: unknown): number | null => (/^\d+(\.\d+)?$/.test(String(value)) ? Number(value) : null);
const textOf = (value: unknown): string => String(value ?? "").trim();

function breakForm(call: SignedInCall): PortalReply {
  if (call.query("clip_id") !== CLIPPING) return status(404);
  const fields = textField("Text", "text") + secondField("At second", "start", call.query("videoDuration"));
  return form(call, "/node/save/clipping-breaks", fields);
}

function addBreak(call: SignedInCall): PortalReply {
  const [start, text] = [secondOf(call.body.start), textOf(call.body.text)];
  if (start === null || !text) return status(400);
  // Breaks are timed in whole milliseconds: 12.5 seconds become 12500.
  kept(call).breaks.push(clippingBreak(newId(call), Math.round(start * 1000), escaped(text)));
  return saved();
}

function updateBreak(call: SignedInCall): PortalReply {
  const { query } = call;
  const record = kept(call).breaks.find(({ breakId }) => breakId === query("breakId"));
  if (!record) return status(404);
  const place = { leftPos: query("left"), topPos: query("top"), width: query("width"), height: query("height") };
  // Accepts "40", "-3.5" and "12.5%", but not "12px". All four must pass before the record is
  // touched, so a refused call changes nothing.
  if (!Object.values(place).every((value) => /^-?\d+(\.\d+)?%?$/.test(value))) return status(400);
  Object.assign(record, place, {
    modal: query("modal"),
    enableResize: query("enableResize"),
    enableClose: query("enableClose"),
  });
  return json([true]);
}

function itemForm(call: SignedInCall): PortalReply {
  if (call.query("indexid") !== CLIPPING_INDEX) return status(404);
  const fields = [
    textField("Title", "title"),
    `<div class="pair">${secondField("From second", "start", call.query("videoDuration"))}`,
    `${secondField("To second", "end")}</div>`,
  ];
  // The type travels in the address and not as a field, because `addItem` reads it from the query.
  return form(call, `/node/save/video-index-item?type=${encodeURIComponent(call.query("type"))}`, fields.join(""));
}

/** Keeps all of them, or none when one lacks its start or title. */
function keepItems(call: SignedInCall, type: IndexItem["type"], given: Record<string, unknown>[]): PortalReply {
  // The whole batch is checked before the first item is added, which is what makes it all or none.
  if (!given.length || given.some(({ start, title }) => secondOf(start) === null || !textOf(title))) return status(400);
  for (const { start, end, title } of given) {
    // `start` passed the check above, so `Number` can't fail here. `endduration` becomes null when
    // the end is blank or unreadable.
    const times = { startduration: Number(start), endduration: secondOf(end) };
    kept(call).items.push({ nid: newId(call), type, title: textOf(title), description: "", poster: null, ...times });
  }
  return saved();
}

function addItem(call: SignedInCall): PortalReply {
  // Any type other than "transcript" counts as "index".
  return keepItems(call, call.query("type") === "transcript" ? "transcript" : "index", [call.body]);
}

function importForm(call: SignedInCall): PortalReply {
  return call.query("id") === CLIPPING_INDEX ? linesForm(call) : status(404);
}

/** `fault`: the line that keeps these from being imported. */
function linesForm(call: SignedInCall, lines = "", fault?: string): PortalReply {
  const field = `<textarea name="lines" rows="4" required placeholder="1.5 4 Hello!">${escaped(lines)}</textarea>`;
  // Compared with undefined because an empty line can be the fault too, and must still bring up
  // the notice.
  const notice = fault === undefined ? "" : `<p role="alert">Please correct this line: “${escaped(fault)}”</p>`;
  const label = `<label>One a line: first second, last second, text${field}</label>`;
  return form(call, "/reviewer/transcriptitem/save", notice + label);
}

function importItems(call: SignedInCall): PortalReply {
  const text = textOf(call.body.lines);
  // The pattern also swallows blank lines and the blanks around each line, so neither turns into
  // an item.
  const lines = text.split(/\s*\n\s*/);
  // "1.5 4 Hello there!" gives start "1.5", end "4" and title "Hello there!". Several blanks
  // between words shrink to one.
  const given = lines
    .map((line) => line.split(/\s+/))
    .map(([start, end, ...words]) => ({ start, end, title: words.join(" ") }));
  // Here the end is required, unlike in the form for one item. Only the first faulty line is
  // reported; nothing is kept then, and the teacher gets the whole text back to correct.
  const fault = given.findIndex(({ start, end, title }) => [start, end].map(secondOf).includes(null) || !title);
  return fault < 0 ? keepItems(call, "transcript", given) : linesForm(call, text, lines[fault]);
}

/**
 * The `nid` may be that of a break or an item, so both lists are filtered. An unknown one also
 * answers true.
 */
function deleteContent(call: SignedInCall): PortalReply {
  const clipping = kept(call);
  const nid = call.query("nid");
  clipping.breaks = clipping.breaks.filter(({ breakId }) => breakId !== nid);
  clipping.items = clipping.items.filter((item) => item.nid !== nid);
  return json([true]);
}
