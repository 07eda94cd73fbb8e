import { type Asked, type Help, question, SPANISH } from "./lesson";
import type { MatchQuestion, TextQuestion } from "./types";

/** How the lessons write down questions that are no choice among options. */

function matching(kind: MatchQuestion["match_type"], body: string, rows: [string, string][], help: Help) {
  return (nid: string): MatchQuestion => ({
    ...question(nid, body, help),
    type: "matching",
    match_type: kind,
    choice_boolean: "0",
    partial_positive_score: "1",
    match: rows.map(([left, right], index) => ({ match_id: `${nid}${index + 1}`, question: left, answer: right })),
  });
}

/** Each pair that is found brings a mark. */
export function pairs(body: string, rows: Record<string, string>, help: Help = {}): Asked {
  return matching("matching", body, Object.entries(rows), { marks: Object.keys(rows).length, ...help });
}

/** The items in their right order; each one in its place brings a mark. */
export function sequence(body: string, items: string[], help: Help = {}): Asked {
  const rows = items.map((item): [string, string] => [item, ""]);
  return matching("sequence", body, rows, { marks: items.length, ...help });
}

/** Each line with the columns that belong to it; each right line brings a mark. */
export function grid(
  kind: "matrix" | "multimatching",
  body: string,
  lines: Record<string, string[]>,
  help: Help = {},
): Asked {
  const heads = Object.keys(lines);
  const columns = [...new Set(Object.values(lines).flat())].sort();
  const length = Math.max(heads.length, columns.length);
  const rows = Array.from({ length }, (_, at): [string, string] => [heads[at] ?? "", columns[at] ?? ""]);
  return (nid) => ({
    ...matching(kind, body, rows, { marks: heads.length, ...help })(nid),
    matrix_answers: Object.values(lines).flatMap((ticked, line) =>
      ticked.map((text) => `${nid}${line + 1}|${nid}${columns.indexOf(text) + 1}`),
    ),
  });
}

/** The ways in which a short answer is given and checked. */
const CHECKS = { exact: "0", anyCase: "1", byHand: "3", range: "4", list: "5", digits: "6", keypad: "7" };

type TextRules = Pick<TextQuestion, "answer_range_start" | "answer_range_end" | "answer_list" | "max_characters">;

export function short(
  check: keyof typeof CHECKS,
  body: string,
  answer: string,
  help: Help = {},
  rules: TextRules = {},
): Asked {
  return (nid) => ({
    ...question(nid, body, help),
    type: "short_answer",
    correct_answer_evaluation: CHECKS[check],
    correct_answer: answer,
    ...rules,
  });
}

/** A short answer from a drop-down list, which a translation has in the same order. */
export function fromList(body: string, answer: string, answer_list: string[], help: Help = {}): Asked {
  return (nid) => {
    const asked = short("list", body, answer, help, { answer_list })(nid);
    const [copy, list] = [asked.locale[SPANISH], help.spanish?.answers];
    if (copy && list) {
      const { alternatives: _none, ...texts } = copy;
      asked.locale[SPANISH] = { ...texts, answer_list: list, correct_answer: list[answer_list.indexOf(answer)] };
    }
    return asked;
  };
}

/** A text of at least so many characters, which a teacher marks. */
export function essay(body: string, least: number, help: Help = {}): Asked {
  return (nid) => ({ ...question(nid, body, help), type: "long_answer", min_characters: String(least) });
}
