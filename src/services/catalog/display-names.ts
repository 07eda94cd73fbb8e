/** How the programme's screens call the assessments among its sub-skills: the first part that a title holds decides. */
const ASSESSMENTS: [part: string, shown: string][] = [
  ["Pre-Assessment", "Level Mapping Test"],
  ["Integration Test", "Integration"],
  ["Post-Assessment", "Integration Test"],
];

/** The title of a sub-skill as students read it: "Level Mapping Test 2" for "Pre-Assessment 2". */
export function displayName(title: string): string {
  const shown = ASSESSMENTS.find(([part]) => title.includes(part))?.[1];
  if (!shown) return title;
  const number = title.match(/\d+/)?.[0];
  return number ? `${shown} ${number}` : shown;
}

/** The title on the sub-skill's own screen, where the tests before and after a module keep theirs. */
export function courseTitle(title: string): string {
  return title.includes("Integration Test") ? displayName(title) : title;
}

/** The title of a workout above its quiz: an integration test keeps its other words. */
export function assessmentTitle(title: string): string {
  const isIntegration = title.includes("Integration Test") && !title.includes("Pre-Assessment");
  return isIntegration ? title.replace("Integration Test", "Integration") : displayName(title);
}
