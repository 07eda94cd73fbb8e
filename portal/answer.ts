/*
 * Builds the portal as one function that turns a request into a reply. A request becomes a `Call`
 * with its session and account, its body is parsed, and the path picks a handler: school files
 * first, then the open routes, then those that need a session. Text replies are sent only after
 * the memory has been saved. Handlers share the one `Portal` object, which holds school, catalog,
 * accounts and changes, and errors they throw become 400 or 500 here.
 */
import type { PortalReply, PortalRequest } from "../src/host/exchange";
import { Accounts } from "./accounts";
import { createCatalog, FILES } from "./catalog";
import { changeSchool, resetSubskill } from "./changes";
import { recallCopies } from "./games";
import { Memory, type Shelf } from "./memory";
import { type Call, type OpenRoutes, type Portal, type Routes, status, withAddresses, withSession } from "./route";
import { accountRoutes, openAccountRoutes } from "./routes/account";
import { assignmentRoutes } from "./routes/assignments";
import { attendanceRoutes } from "./routes/attendance";
import { blogRoutes } from "./routes/blogs";
import { challengeRoutes } from "./routes/challenge";
import { clippingRoutes, openClippingRoutes } from "./routes/clipping";
import { codeRoutes, documentRoutes } from "./routes/codes";
import { contentRoutes } from "./routes/content";
import { enrolmentRoutes, openEnrolmentRoutes } from "./routes/enrolment";
import { fileRoutes, openFileRoutes, schoolFile } from "./routes/files";
import { forumRoutes } from "./routes/forum";
import { guideRoutes, openGuideRoutes } from "./routes/guides";
import { ownPageRoutes } from "./routes/own-pages";
import { documentStyles, previewRoutes } from "./routes/packages";
import { pageRoutes } from "./routes/pages";
import { phoneRoutes, recallPast } from "./routes/phone";
import { openPlaylistRoutes, playlistRoutes } from "./routes/playlists";
import { quizRoutes } from "./routes/quiz";
import { reportRoutes } from "./routes/reports";
import { reviewRoutes } from "./routes/review";
import { seriesRoutes } from "./routes/series";
import { seriesReportRoutes } from "./routes/series-reports";
import { openSessionRoutes, sessionRoutes } from "./routes/session";
import { signupRoutes } from "./routes/signup";
import { standInRoutes } from "./routes/stand-ins";
import { taskRoutes } from "./routes/tasks";
import { webinarRoutes } from "./routes/webinars";
import type { School } from "./school/types";

/** Answered whoever asks. */
const OPEN_ROUTES: OpenRoutes = {
  ...openSessionRoutes,
  ...openAccountRoutes,
  ...openEnrolmentRoutes,
  ...documentRoutes,
  ...openGuideRoutes,
  ...signupRoutes,
  ...openFileRoutes,
  ...openClippingRoutes,
  ...openPlaylistRoutes,
  ...standInRoutes,
  ...pageRoutes,
  ...previewRoutes,
};

/** Answered only within a session; without one the status is 403. */
const ROUTES: Routes = {
  ...sessionRoutes,
  ...accountRoutes,
  ...enrolmentRoutes,
  ...contentRoutes,
  ...quizRoutes,
  ...seriesRoutes,
  ...seriesReportRoutes,
  ...taskRoutes,
  ...assignmentRoutes,
  ...attendanceRoutes,
  ...guideRoutes,
  ...challengeRoutes,
  ...reportRoutes,
  ...ownPageRoutes,
  ...reviewRoutes,
  ...codeRoutes,
  ...forumRoutes,
  ...blogRoutes,
  ...webinarRoutes,
  ...fileRoutes,
  ...clippingRoutes,
  ...playlistRoutes,
  ...phoneRoutes,
};

/**
 * `read`, `list` and `packageOrigin` may be left out; `createPortal` then puts in defaults that
 * find no files and keep the origin.
 */
interface PortalOptions extends Partial<Pick<Portal, "read" | "list" | "packageOrigin">> {
  school: School;
  /** Password of all users of the school. */
  password: string;
  /** Now, in milliseconds. */
  now?: () => number;
  /** Keeps what users have sent. Without one the portal begins afresh each time. */
  shelf?: Shelf;
}

/**
 * A function with methods attached, so a host can pass it on as a plain handler and still act on
 * the school from outside.
 */
export interface SchoolPortal {
  (request: PortalRequest): PortalReply;
  /** Ends a session from outside, as a portal may at any time. */
  endSession(session: string): void;
  /** Changes the school, as its authors would. Phones hear of it by their polls. */
  change(edit: (school: School) => void): void;
  /** Lets a student begin a sub-skill afresh. */
  resetSubskill(uid: string, subskill: string): void;
}

/** The school's portal: one function from request to reply. */
export function createPortal({ school, password, now = Date.now, shelf, ...files }: PortalOptions): SchoolPortal {
  // Comes first, since the accounts and `kept` both work on it.
  const memory = new Memory(shelf);
  const portal: Portal = {
    school,
    catalog: createCatalog(school),
    accounts: new Accounts(school, password, Math.floor(now() / 1000), memory),
    changes: [],
    kept: (name, first) => memory.kept(name, first),
    now,
    read: () => undefined,
    list: () => [],
    // The given options are spread after these defaults and so replace them.
    packageOrigin: (origin) => origin,
    ...files,
  };
  // The recalls take the finished portal, so they can't move into the object above. Accounts are
  // remembered after them.
  recallPast(portal);
  recallCopies(portal);
  for (const account of portal.accounts.all) portal.accounts.remember(account);

  const answer = (request: PortalRequest): PortalReply => {
    // `callFrom` runs outside the `try` and would throw on such an address.
    if (!URL.canParse(request.address, request.origin)) return status(400);
    const call = callFrom(portal, request);
    try {
      call.body = parseBody(call.path, request.body);
      const reply = dispatch(call);
      // Nothing is confirmed before it is kept.
      if (typeof reply.data === "string") memory.save();
      // Bytes, such as a zip, go out untouched: addresses are filled in for text alone.
      return typeof reply.data === "string" ? { ...reply, data: withAddresses(reply.data, request.origin) } : reply;
    } catch (error) {
      // Thrown by `JSON.parse` and `decodeURIComponent` on a malformed body, so the sender is told
      // 400. Other errors are logged and give 500, also when saving fails.
      if (error instanceof SyntaxError || error instanceof URIError) return status(400);
      console.error(call.path, error);
      return status(500);
    }
  };
  return Object.assign(answer, {
    endSession: (session: string) => portal.accounts.signOut(session),
    change: changeSchool.bind(null, portal),
    resetSubskill: resetSubskill.bind(null, portal),
  });
}

/**
 * Gathers what a handler may need. The body stays empty until `answer` has parsed it, because
 * parsing can throw.
 */
function callFrom(portal: Portal, request: PortalRequest): Call {
  const url = new URL(request.address, request.origin);
  const { pathname, searchParams } = url;
  // `||` and not `??`: an empty session also falls back on the token in the address.
  const session = request.session || portal.accounts.sessionOf(request.method, url);
  return {
    portal,
    address: request.address,
    path: pathname,
    // A parameter that is missing and one that is empty look the same to a handler.
    query: (key) => searchParams.get(key) ?? "",
    body: {},
    session,
    account: portal.accounts.signedIn(session),
    origin: request.origin,
    device: request.device ?? "",
    numbers: request.numbers ?? [],
    streamAuth: request.streamAuth ?? "",
  };
}

/**
 * The order decides: a path in both tables is answered without a session. An unknown path gets
 * 404, not 403, as the session is checked only once a route is found.
 */
function dispatch(call: Call): PortalReply {
  if (call.path.startsWith(FILES)) return schoolFile(call);
  const open = Object.hasOwn(OPEN_ROUTES, call.path) && OPEN_ROUTES[call.path];
  if (open) return open(call);
  // Dashboards may be asked for below a site: `/sites/a/dashboards/b` becomes `/dashboards/b`.
  // Open routes are looked up before this, by the full path.
  const path = call.path.replace(/^\/sites\/[^/]+(?=\/dashboards\/)/, "");
  const route = Object.hasOwn(ROUTES, path) && ROUTES[path];
  return route ? withSession(call, route) : (documentStyles(call) ?? status(404));
}

/** These take JSON as it is. */
const RAW_BODIES = /^\/api\/(chgpwd|login\/user|[gs]et\/userremarks|phone\/sync|2\.0\/user\/passcode\/\w+)$/;

/** Other bodies are JSON, percent-encoded as a whole; an upload is a data address, and a page posts form fields. */
function parseBody(path: string, body: string): Record<string, unknown> {
  if (!body) return {};
  // `a=1&b=2` becomes `{ a: "1", b: "2" }`, with all values as text. Encoded JSON can't match, as
  // it begins with a percent sign.
  if (/^\w+=/.test(body)) return Object.fromEntries(new URLSearchParams(body));
  if (body.startsWith("data:")) return { file: body };
  // An encoded body begins with `%7B`, `%5B` or `%22` instead. The addresses in `RAW_BODIES` take
  // either form.
  const isRaw = /^\s*[[{"]/.test(body);
  if (isRaw && !RAW_BODIES.test(path)) throw new SyntaxError("the body isn't encoded");
  const value: unknown = JSON.parse(isRaw ? body : decodeURIComponent(body));
  // Handlers can rely on an object: a number, a text or null gives an empty one, and a list gets
  // its indexes as keys.
  return typeof value === "object" && value !== null ? { ...value } : {};
}
