import type { PortalReply } from "../../src/host/exchange";
import { leadTo, type Routes, type SignedInCall, signedAddress, status } from "../route";
import { editUser } from "./account";
import { escaped, page } from "./pages";

/** Pages for a frame that show the user's own things. */
export const ownPageRoutes: Routes = {
  "/user/profile/settings": profileSettings,
  "/api/gantrel/loginredirect": (call) =>
    call.query("redirect_path") === "dadiz" ? leadTo(signedAddress(call, "/dadiz")) : status(404),
  "/dadiz": courses,
};

const SETTINGS = [
  ["first_name", "First Name"],
  ["last_name", "Last Name"],
  ["schoolname", "School Name"],
  ["address", "Address"],
] as const;

/** Shows the profile, and takes the changes that its form posts. */
function profileSettings(call: SignedInCall): PortalReply {
  const isSaved = "first_name" in call.body && editUser(call).status === 200;
  const fields = SETTINGS.map(
    ([name, label]) =>
      `<label>${label}<input name="${name}" value="${escaped(call.account.profile[name])}" ${name === "first_name" ? "required" : ""}></label>`,
  );
  return page(
    "Profile settings",
    `<span class="label">${escaped(call.account.email)}</span><h1>About you</h1>
<form class="card" action="${escaped(signedAddress(call, call.path, "POST"))}">${fields.join("")}
${isSaved ? "<output>Changes saved successfully.</output>" : ""}<button>Save</button></form>`,
  );
}

/** The skills of the user's groups with their sub-skills. */
function courses({ portal: { school, catalog }, account }: SignedInCall): PortalReply {
  const skills = school.skills.flatMap(({ nid, title }) => {
    const subskills = catalog.records("subskill", catalog.subskillsOf(nid, account.groups));
    const titles = subskills.map((subskill) => escaped(String(subskill.title))).join("<br>");
    return titles ? `<details><summary>${escaped(title)}</summary><p>${titles}</p></details>` : [];
  });
  return page("Courses", `<h1>Your courses</h1>${skills.join("")}`);
}
