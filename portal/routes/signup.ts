import { randomUUID } from "node:crypto";
import type { PortalReply } from "../../src/host/exchange";
import { md5 } from "../accounts";
import { FILES } from "../catalog";
import { type Call, json, leadTo, type OpenRoutes, type Portal, status } from "../route";
import { classes, FIRM_DOMAIN, GROUPS_FOR_ALL, programmes } from "../school/intake";
import type { User } from "../school/types";
import { schoolFile } from "./files";
import { escaped, page } from "./pages";
import { provenUser } from "./session";

const images = classes.flatMap((choice) => [choice, ...choice.streams]).map(({ image }) => image);

/** Ways in for those who have no session yet. */
export const signupRoutes: OpenRoutes = {
  "/mobiledata/class.json": () => json({ classes }),
  ...Object.fromEntries(
    images.map((image) => [
      `/mobiledata/${image}`,
      (call: Call) => schoolFile({ ...call, path: `${FILES}pictures/${image}` }),
    ]),
  ),
  "/login/quorvel": firmSignIn,
};

/** Sub-skills at the start of a path that are open before a teacher has opened any. */
const OPEN_AT_FIRST = 3;

/** What comes with these groups: a batch, a product, subscriptions and a learning path for each programme. */
export function enrolment({ school, catalog }: Portal, wanted: string[]) {
  const paths = school.users.flatMap(({ learningPaths }) => learningPaths);
  const taken = programmes.filter(({ group }) => wanted.includes(group));
  const learningPaths = taken.flatMap(({ program }) => paths.find((path) => path.program === program) ?? []);
  const groups = [...new Set([...wanted, ...taken.flatMap(({ batch }) => [...GROUPS_FOR_ALL, batch])])];
  const given = {
    groups,
    learningPaths,
    products: taken.map(({ group, program }) => ({
      nid: `1701${group}`,
      title: program,
      type: "subscription",
      model: "online",
      groups: [group],
      skill: catalog.skillsOf(group),
    })),
    subscriptions: groups.flatMap((group_id) =>
      catalog.skillsOf(group_id).flatMap((category_id) => {
        const subskills = catalog.subskillsOf(category_id, [group_id]);
        return subskills.map((collection_id) => ({ collection_id, group_id, category_id }));
      }),
    ),
    subskillStatus: learningPaths.flatMap(({ chapter_nid }) =>
      chapter_nid.slice(0, OPEN_AT_FIRST).map((nid) => ({ nid, status: "1" as const })),
    ),
  } satisfies Partial<User>;
  return { given, user_programs: Object.fromEntries(taken.map(({ batch, program }) => [batch, program])) };
}

/** Milliseconds within which the app must show its proof. */
const PROOF_LIFE = 120_000;

/** The firm's page: it asks for the password, and leads back to the app with a proof of that. */
function firmSignIn(call: Call): PortalReply {
  const { origin, query, body, portal } = call;
  const back = URL.canParse(query("redirect")) ? new URL(query("redirect")) : undefined;
  if (back?.origin !== origin) return status(400);
  const account = provenUser(call);
  if (typeof account === "object" && account.email.toLowerCase().endsWith(FIRM_DOMAIN)) {
    const proof = randomUUID();
    account.proof = { digest: md5(proof), expires: portal.now() + PROOF_LIFE };
    back.searchParams.set("email", account.email);
    back.searchParams.set("proof", proof);
    return leadTo(back.href);
  }
  return page(
    "Quorvel",
    `<h1>Sign in with Quorvel</h1>
<form class="card" method="post">${body.email ? `<output role="alert">The email and password do not match.</output>` : ""}
<label>Email<input name="email" inputmode="email" autocomplete="username" value="${escaped(String(body.email ?? ""))}" required></label>
<label>Password<input name="password" type="password" autocomplete="current-password" required></label>
<button>Sign in</button></form>
<p class="files"><a href="${escaped(back.href)}">Back to the app</a></p>`,
  );
}
