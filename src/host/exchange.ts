import type {
  Id,
  LearningPathRecord,
  NoteRecord,
  SubscriptionRecord,
  SubskillStatusEntry,
  VideoViewHistoryRecord,
} from "./contract";

/**
 * What the phone and the portal say to each other.
 *
 * The phone sends every request with the header "portal-envelope: 1", and "authorization: Bearer <session>" once
 * somebody has signed in. The portal's server then answers with HTTP 200 and the `PortalReply` as JSON, since a browser
 * hides some statuses (103, redirects) from a script. Without that header it answers as an ordinary web server:
 * frames, pictures, streams and downloads come that way, signed by the query key "token". A session is a name, a dot and a
 * secret; the name begins with the user's id and a dot. A token is that name, a dot and the HMAC-MD5 in hex, keyed by
 * the session, of "<method> <path>?<query>", the query as `URLSearchParams` writes it. So an address that gets around opens nothing but itself.
 */
export interface PortalRequest {
  method: "GET" | "POST";
  /** Path and query, such as "/api/gettime?auth=true". */
  address: string;
  /** The request's body as text; "" when there is none. An uploaded picture goes as a data address ("data:image/png;…"). */
  body: string;
  /** The session that the portal issued at a sign-in; "" before one. */
  session: string;
  /** The address under which the portal was reached, such as "http://localhost:8080"; file addresses begin with it. */
  origin: string;
  /** The header "corvath-auth", which a video's segments ask for. */
  streamAuth?: string;
  /** The header "device-address": the network address of the phone that asks. */
  device?: string;
  /**
   * The header "post-numbers" of a POST: a number that no other one has, and after it those of earlier ones to which no
   * reply has come. So the portal knows what it has done already, and what was overtaken on its way: a deed that is asked
   * for again gets its first reply, and a sync's report that comes after a later one gets 409.
   */
  numbers?: string[];
}

export interface PortalReply {
  /** HTTP status; 0: the portal didn't answer. */
  status: number;
  /** The body as text, mostly JSON; bytes for files. */
  data: string | Uint8Array;
  /** Media type of `data`; JSON when absent. */
  type?: string;
  /** Target of a redirect. */
  location?: string;
  /** A new session, sent once after a sign-in; "" ends the present one. */
  session?: string;
}

/** A store record as the phone keeps it. */
export interface DeliveredRecord {
  type: string;
  id: string;
  content: unknown;
}

/** Parent type, parent id, child type, child id. */
export type DeliveredLink = [string, string, string, string];

/** A student's contest of an answer, or a teacher's review of an attempt. */
export interface AboutAttempt extends Record<string, unknown> {
  id: string;
  uid: Id;
  /** The attempt. */
  resultid: string;
}

/** Everything that a user's phone needs to work without a network: GET "/api/phone/content?uid=". */
export interface UserContent {
  records: DeliveredRecord[];
  /** In display order: the order of a parent's links is the order of its children. */
  links: DeliveredLink[];
  learningPaths: LearningPathRecord[];
  subscriptions: SubscriptionRecord[];
  subskillStatus: SubskillStatusEntry[];
  /** Attempts that the portal knows, oldest first. */
  quizResults: Record<string, unknown>[];
  contests?: AboutAttempt[];
  reviews?: AboutAttempt[];
  viewHistory: VideoViewHistoryRecord[];
  notes: NoteRecord[];
}

/** An entry of GET "/api/getobjectsmodified?timestamp=", which lists them oldest first. */
export interface ModifiedObjectItem {
  /** "category_properties" (a skill), "subskill", "module", "workout", "quiz", "faq", "folder", "product", "command". */
  type: string;
  nid: string;
  /** Unix seconds. */
  changed: string;
  /** "created", "modified" or "delete"; any other is passed over. */
  operation: string;
  /** "0": the record is to go from the phone. */
  offline?: string;
  /** Holds "ebook" or "supporting doc" where a "workout" is one of these. */
  content_type?: string;
  /** "video_view_history_delete" resets the sub-skill `param1`. */
  command?: string;
  param1?: string;
}

/** What the phone's background sync hands over: POST "/api/phone/sync?uid=". */
export interface PhoneReport {
  viewHistory: VideoViewHistoryRecord[];
  notes: NoteRecord[];
  /** Attempts that still carry the phone's own id ("temp_quiz_…"). */
  quizResults: Record<string, unknown>[];
  /** New and changed ones, with or after their attempts. */
  contests: AboutAttempt[];
  reviews: AboutAttempt[];
  /** Those that the student has taken back, though the portal has them or may have them: a receipt can get lost. */
  withdrawnContests: AboutAttempt[];
  /** The phone's own ids of attempts that were taken back before their receipt came. */
  withdrawnAttempts: string[];
  subskillStatus: SubskillStatusEntry[];
}

/** The portal's answer to a `PhoneReport`. A repeated attempt gets the id that it was given the first time. */
export interface PhoneReceipt {
  /** Temporary attempt id to the portal's id. */
  quizResults: Record<string, string>;
  /** The same for contests and reviews; a review has the id of its attempt. */
  contests: Record<string, string>;
  reviews: Record<string, string>;
}
