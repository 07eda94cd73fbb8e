/*
 * Turns a dotted name into an object that reads or writes one value of a package's tracking. The
 * tree is built anew over the shared `Values` for each lookup, and the walk goes down part by part
 * until a step answers undefined. Leaves made by `text` and `number` work on the live owner, while
 * those made by `fixed` hold what was computed during the lookup, so an element is best used right
 * after it is found. Walking with `isWrite` can itself lengthen a list, so the flag has to match
 * what the caller does next.
 */
import { CHILDREN } from "./children";
import { requestValidity } from "./navigation";
import {
  _cmitimespan_to_seconds,
  _seconds_to_cmitimespan,
  _seconds_to_timeinterval,
  _timeinterval_to_seconds,
  _timestamp_to_date,
  _timestamp_to_time,
} from "./time";
import { Comment, Interaction, Objective, type ScormVersion, type Values } from "./values";

// The elements of both versions as one tree over the values: each step takes one part of a name such as
// "cmi.interactions.0.id". Either version answers both vocabularies.

/** Without `read` an element answers ""; without `write` it refuses. */
interface Element {
  read?(): string | number;
  /**
   * Reports nothing back: a write that keeps nothing still counts as accepted, and a refusal is
   * expressed by leaving this method out.
   */
  write?(value: string): void;
  /** The element below this one; only a write may add an entry to a list. */
  below?(part: string, isWrite: boolean): Element | undefined;
}

/**
 * Once a part is unknown, the remaining ones fall through as undefined. An element that is found
 * may still lack `read` or `write`, so the caller has to check for the one it needs.
 */
export function findElement(values: Values, version: ScormVersion, name: string, isWrite = false): Element | undefined {
  const root = group({ cmi: cmi(values, version), adl: group({ nav: navigation(values) }) });
  return name.split(".").reduce<Element | undefined>((element, part) => element?.below?.(part, isWrite), root);
}

function cmi(values: Values, version: ScormVersion): Element {
  const children = (name: string) => fixed(CHILDREN[version][name] ?? "");
  const score = (owner: Values | Objective, scaled: boolean) =>
    group({
      _children: children("score"),
      min: number(owner, "score_min"),
      max: number(owner, "score_max"),
      raw: number(owner, "score_raw"),
      scaled: scaled ? number(owner, "score_scaled") : undefined,
    });
  // Replaces the run's time instead of adding to it. Both converters answer 0 for a text they
  // can't read, so such a write sets the time to 0.
  const sessionTime = (seconds: (text: string) => number): Element => ({
    write: (value) => Object.assign(values, { session_time: seconds(value) }),
  });
  // A saved record is laid over the values without type checks, so `total_time` may be a text.
  // Without `Number`, "600" and 90 would join to "60090" instead of adding up to 690.
  const totalTime = Number(values.total_time) + values.session_time;
  // Passes on the `write` alone, so a package can set its exit but not read it back.
  const exit = { write: text(values, "exit").write };
  const [audio, speed] = [number(values, "pref_audio"), number(values, "pref_speed")];
  const caption = number(values, "pref_caption", (value) => Number.parseInt(value, 10));
  const language = text(values, "pref_lang");
  const limits = {
    max_time_allowed: fixed(values.max_time_allowed),
    time_limit_action: fixed(values.time_limit_action),
  };

  // Both vocabularies share the same fields, so what is written as `location` is read as
  // `core.lesson_location`. The two total times are one sum in two notations. Under 1.2,
  // `comments_from_lms` is a single text for whatever name follows it.
  return group({
    _version: fixed(version === "2004" ? "1.0" : "3.4"),
    _children: children("cmi"),
    learner_id: fixed(values.learner_id),
    learner_name: fixed(values.learner_name),
    launch_data: fixed(values.launch_data),
    entry: fixed(values.entry),
    credit: fixed(values.credit),
    mode: fixed(values.mode),
    ...limits,
    completion_threshold: fixed(values.completion_threshold),
    scaled_passing_score: fixed(values.scaled_passing_score),
    total_time: fixed(_seconds_to_timeinterval(totalTime)),
    location: text(values, "location"),
    suspend_data: text(values, "suspend_data"),
    completion_status: text(values, "completion_status"),
    success_status: text(values, "success_status"),
    progress_measure: number(values, "progress_measure"),
    score: score(values, true),
    exit,
    session_time: sessionTime(_timeinterval_to_seconds),
    learner_preference: group({
      _children: children("learner_preference"),
      audio_level: audio,
      delivery_speed: speed,
      audio_captioning: caption,
      language,
    }),
    comments_from_learner: list(values.comments, Comment, comment, children("comments")),
    comments_from_lms:
      version === "2004"
        ? readOnly(list(values.lms_comments, Comment, comment, children("comments")))
        : withAllBelow(fixed(values.lms_comments[0]?.comment ?? "")),
    interactions: list(values.interactions, Interaction, (one) => interaction(one, version), children("interactions")),
    objectives: list(values.objectives, Objective, (one) => objective(one, score(one, true)), children("objectives")),

    core: group({
      _children: children("core"),
      student_id: fixed(values.learner_id),
      student_name: fixed(values.learner_name),
      entry: fixed(values.entry),
      credit: fixed(values.credit),
      lesson_mode: fixed(values.mode),
      total_time: fixed(_seconds_to_cmitimespan(totalTime)),
      lesson_location: text(values, "location"),
      lesson_status: lessonStatus(values),
      score: score(values, false),
      exit,
      session_time: sessionTime(_cmitimespan_to_seconds),
    }),
    student_data: group({
      _children: children("student_data"),
      mastery_score: fixed(values.scaled_passing_score),
      ...limits,
    }),
    student_preference: group({ _children: children("student_preference"), audio, speed, text: caption, language }),
    comments: withAllBelow({
      read: () => values.comments[0]?.comment ?? "",
      // Replaces the first comment, or adds it when the list is empty: "one" and then "two" leave
      // one entry. Starting from a new `Comment` also resets its location and time.
      write: (comment) => values.comments.splice(0, 1, { ...new Comment(), comment }),
    }),
  });
}

/** The one status of version 1.2 stands for two; it reads as the completion. */
function lessonStatus(values: Values): Element {
  return {
    read: () => values.completion_status,
    write(status) {
      // An unknown status is accepted but changes neither field. "failed" is missing here on
      // purpose of the split: it says nothing about completion, whereas "passed" sets both fields.
      // A later "incomplete" leaves an earlier "passed" in `success_status`.
      if (["completed", "incomplete", "browsed", "not attempted", "passed"].includes(status)) {
        values.completion_status = status;
      }
      if (status === "passed" || status === "failed") values.success_status = status;
    },
  };
}

function comment(one: Comment): Element {
  return group({ comment: text(one, "comment"), location: text(one, "location"), timestamp: date(one) });
}

function interaction(one: Interaction, version: ScormVersion): Element {
  // `latency` is stored as seconds, and the version decides just the notation in which it is
  // written and read.
  const [toText, toSeconds] =
    version === "2004"
      ? [_seconds_to_timeinterval, _timeinterval_to_seconds]
      : [_seconds_to_cmitimespan, _cmitimespan_to_seconds];
  // `student_response` and `learner_response` are one field. `time` is derived from `timestamp`,
  // so writing it is accepted without effect. In `latency` the spread has to come first, or its
  // `read` would give back plain seconds.
  return group({
    id: text(one, "id"),
    type: text(one, "type"),
    result: text(one, "result"),
    description: text(one, "description"),
    learner_response: text(one, "learner_response"),
    student_response: text(one, "learner_response"),
    timestamp: date(one),
    time: { ...IGNORED, read: () => _timestamp_to_time(one.timestamp) },
    weighting: number(one, "weighting"),
    latency: { ...number(one, "latency", toSeconds), read: () => toText(one.latency) },
    correct_responses: texts(one.correct_responses),
    objectives: texts(one.objectives),
  });
}

function objective(one: Objective, score: Element): Element {
  // `status` is another name for `completion_status`. Unlike the lesson status it isn't split, so
  // "passed" is stored there as it stands.
  return group({
    id: text(one, "id"),
    success_status: text(one, "success_status"),
    completion_status: text(one, "completion_status"),
    status: text(one, "completion_status"),
    description: text(one, "description"),
    progress_measure: number(one, "progress_measure"),
    score,
  });
}

function navigation(values: Values): Element {
  const validity = (move?: string) => fixed(requestValidity(values.adl_nav_request, move));
  // `request_valid` can be read itself and also with a move behind it, as in
  // "request_valid.continue". The answer depends on the request written before this lookup.
  return group({
    request: text(values, "adl_nav_request"),
    request_valid: { ...validity(), below: (move) => withAllBelow(validity(move)) },
  });
}

function group(parts: Record<string, Element | undefined>): Element {
  // The check for own keys keeps inherited names out: "cmi.constructor" would otherwise find a
  // function of `Object.prototype`.
  return { below: (part) => (Object.hasOwn(parts, part) ? parts[part] : undefined) };
}

/** A write right behind the last entry adds one, also when the rest of its name is then refused. */
function list<Entry>(
  entries: Entry[],
  Kind: new () => Entry,
  of: (entry: Entry) => Element,
  children: Element,
): Element {
  return {
    below(part, isWrite) {
      if (part === "_children") return children;
      if (part === "_count") return fixed(entries.length);
      // A part without leading digits gives NaN, which fails both comparisons below and so ends as
      // undefined.
      const at = indexIn(part);
      // The index has to be exactly the next one. On an empty list, writing to entry 1 adds
      // nothing and is refused, so no gaps arise.
      if (isWrite && at === entries.length) entries.push(new Kind());
      return at < entries.length ? of(entries[at]) : undefined;
    },
  };
}

/** A list inside an interaction: whatever follows the index means the text itself. */
function texts(entries: string[]): Element {
  return {
    ...IGNORED,
    below(part) {
      const at = indexIn(part);
      if (part === "_count") return { ...IGNORED, ...fixed(entries.length) };
      if (Number.isNaN(at)) return withAllBelow(IGNORED);
      // The index right behind the last text is allowed, reads as "" and is filled by the write
      // itself, not by the walk. A higher one is refused because `splice` would put the text at
      // the end, under another index than the one named.
      if (at > entries.length) return undefined;
      return withAllBelow({ read: () => entries[at] ?? "", write: (value) => entries.splice(at, 1, value) });
    },
  };
}

function indexIn(part: string): number {
  // Leading digits are enough, so "2x" is 2. Without any, `Number(undefined)` gives NaN.
  return Number(/^\d+/.exec(part)?.[0]);
}

/** Accepts a write without keeping it. */
const IGNORED: Element = { write() {} };

function fixed(value: string | number): Element {
  return { read: () => value };
}

function readOnly(element: Element): Element {
  // Stopping a write at the first step suffices, since the elements further down are reached
  // through here. Passing false keeps a read from adding an entry.
  return { below: (part, isWrite) => (isWrite ? undefined : element.below?.(part, false)) };
}

function withAllBelow(element: Element): Element {
  // Each deeper level is made when it is asked for, so the recursion ends with the name.
  return { ...element, below: () => withAllBelow(element) };
}

/**
 * `NoInfer` takes `Field` from the `field` argument alone, so the compiler then checks that the
 * owner has a string of that name.
 */
function text<Field extends string>(owner: Record<NoInfer<Field>, string>, field: Field): Element {
  return {
    read: () => owner[field],
    write(value) {
      owner[field] = value;
    },
  };
}

/** A text without a number is accepted and changes nothing. */
function number<Field extends string>(
  owner: Record<NoInfer<Field>, number>,
  field: Field,
  parse: (text: string) => number = Number.parseFloat,
): Element {
  return {
    read: () => owner[field],
    write(value) {
      // "80 points" stores 80, and a following "none" leaves it at 80.
      if (Number.isFinite(parse(value))) owner[field] = parse(value);
    },
  };
}

function date(owner: { timestamp: number }): Element {
  // The later `read` replaces the one from `number`, so the date is written as text, kept as
  // seconds and read as local time.
  return { ...number(owner, "timestamp", secondsOfDate), read: () => _timestamp_to_date(owner.timestamp) };
}

/** ISO 8601, cut off after any field; local time unless it names a zone. */
const DATE = /^(\d{4})(-\d\d)?(-\d\d)?(?:(T\d\d)(:\d\d)?(:\d\d(?:\.\d+)?)?(Z|[+-]\d\d(?::?\d\d)?)?)?$/;

function secondsOfDate(value: string): number {
  // The hour is filled in even for a bare date, because `Date.parse` takes a date without a time
  // as UTC but one with a time as local. "2026-03" becomes "2026-03-01T00:00".
  const [, year, month = "-01", day = "-01", hour = "T00", minute = ":00", second = "", zone = ""] =
    DATE.exec(value) ?? [];
  // A zone of three characters, such as "+05", has no minutes and gets ":00".
  const time = Date.parse(`${year}${month}${day}${hour}${minute}${second}${zone}${zone.length === 3 ? ":00" : ""}`);
  // NaN makes `number` keep the old value. That covers a text of another form as well as times up
  // to the start of 1970, such as "1969".
  return year && time > 0 ? time / 1000 : Number.NaN;
}
