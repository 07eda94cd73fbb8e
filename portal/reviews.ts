import type { AboutAttempt, PhoneReceipt, PhoneReport } from "../src/host/exchange";
import { type Account, award } from "./accounts";
import { figure } from "./attempts";
import type { Portal } from "./route";

const POINTS_FOR_CONTEST = 15;

export function isTeacher({ roles }: Account): boolean {
  return Object.values(roles).includes("Trainer");
}

export function isTeachersId({ accounts }: Portal, uid: unknown): boolean {
  return accounts.all.some((user) => user.uid === uid && isTeacher(user));
}

/**
 * Takes over contests and teachers' reviews, and awards what they bring. Each is known by its attempt, so one that is
 * sent again gets the same id and no points.
 */
export function takeReviews(
  portal: Portal,
  account: Account,
  { contests = [], reviews = [], withdrawnContests = [] }: Partial<PhoneReport>,
): Pick<PhoneReceipt, "contests" | "reviews"> {
  const receipt: Pick<PhoneReceipt, "contests" | "reviews"> = { contests: {}, reviews: {} };
  const attemptOf = ({ resultid }: AboutAttempt): string => account.uploads[resultid] ?? resultid;
  let points = 0;

  for (const contest of withdrawnContests) {
    const id = contestId(attemptOf(contest), contest.question_nid);
    if (account.contests[id]?.status === "0") delete account.contests[id];
  }
  for (const contest of contests) {
    const resultid = attemptOf(contest);
    const id = contestId(resultid, contest.question_nid);
    receipt.contests[contest.id] = id;
    const isDecided = (account.contests[id]?.status ?? "0") !== "0";
    if (isDecided || (contest.status !== "0" && !isTeachersId(portal, contest.trainer_uid))) continue;
    account.contests[id] = { ...contest, id, resultid };
    if (contest.status === "1") points += POINTS_FOR_CONTEST;
  }
  for (const review of reviews) {
    const id = attemptOf(review);
    receipt.reviews[review.id] = id;
    if (!isTeachersId(portal, review.reviewer_uid)) continue;
    points += figure(review.points) - figure(account.reviews[id]?.points);
    account.reviews[id] = { ...review, id, resultid: id };
  }
  // A teacher's points are spread over the attempts in equal shares.
  award(account, Math.round(points));
  return receipt;
}

/** The open contests and the remarks that the school tells of. The account has its past attempts already. */
export function recallReviews(account: Account): void {
  for (const { nid: quiz_nid, time_start, contested = [] } of account.attempts) {
    const resultid = account.results.find((made) => made.nid === quiz_nid && made.time_start === time_start)?.result_id;
    if (!resultid) continue;
    for (const question_nid of contested) {
      const id = contestId(resultid, question_nid);
      account.contests[id] = { id, quiz_nid, question_nid, resultid, uid: account.uid, trainer_uid: "", status: "0" };
    }
  }
  for (const { subskill, ...remark } of account.pastRemarks ?? []) account.remarks[escape(subskill)] = [remark];
}

function contestId(attempt: string, question: unknown): string {
  return `${attempt}_${question}`;
}
