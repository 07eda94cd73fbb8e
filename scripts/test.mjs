import { readFileSync, rmSync } from "node:fs";
import { installChromium, installPackages, run } from "./prepare.mjs";

installPackages();
installChromium();

const checked = run("npm run -s check");

const unit = "test-results/unit.json";
rmSync(unit, { force: true });
const unitPassed = run(`npm run -s unit -- --reporter=default --reporter=json --outputFile.json=${unit}`);
const unitCount = count(unit, unitPassed, (report) => [report.numPassedTests, report.numFailedTests]);

const journeys = "test-results/journeys.json";
rmSync(journeys, { force: true });
const journeysPassed = run("npm run -s e2e -- --reporter=list,json,./e2e/every-screen.ts", {
  PLAYWRIGHT_JSON_OUTPUT_NAME: journeys,
});
const journeyCount = count(journeys, journeysPassed, ({ stats }) => [stats.expected + stats.flaky, stats.unexpected]);

if (!checked) console.log("\nTypes or lint have errors: see the top.");
console.log(`\n${unitCount[0] + journeyCount[0]} passed, ${unitCount[1] + journeyCount[1]} failed`);
process.exit(checked && unitPassed && journeysPassed ? 0 : 1);

/** Passed and failed tests of a report. A run that fails outside its tests, or leaves no report, is one failure. */
function count(file, runPassed, read) {
  let passed = 0;
  let failed = 0;
  try {
    [passed, failed] = read(JSON.parse(readFileSync(file, "utf8")));
  } catch {
    runPassed = false;
  }
  return [passed, runPassed ? failed : Math.max(failed, 1)];
}
