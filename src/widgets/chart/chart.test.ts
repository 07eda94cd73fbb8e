import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { text } from "../../../test/page";
import { all } from "../../core/dom";
import { ERROR_MESSAGE } from "../../edition/messages";
import { corvathBarChart, corvathDoughnutChart, corvathLineChart, corvathPieChart, corvathReport } from "./chart";

const slices = () => ["A", "<b>B</b>", "C"].map((label, value) => ({ label, value }));
const series = () => ({ labels: ["May", "June"], datasets: [{ label: "You", data: [3, 4] }] });
const legend = () =>
  all(".color-block").map((block) => `${block.style.backgroundColor}${block.nextSibling?.textContent}`);
const figures = () => document.querySelector("canvas")?.getAttribute("aria-label");

beforeEach(() => {
  document.body.innerHTML = `<div id="holder"></div>`;
});
afterEach(() => vi.unstubAllGlobals());

test("slices take the scheme's colours in turn, and their labels stay text", () => {
  corvathPieChart("#holder", slices(), "", [["red", "green"], ["#00f"]]);
  expect(legend()).toEqual(["red A", "rgb(0, 0, 255) <b>B</b>", "red C"]);
  expect(figures()).toBe("A 0, <b>B</b> 1, C 2");
});

test("bars are half transparent, lines are not, and both need six digits", () => {
  corvathBarChart("#holder", series(), true, [["00a3E8"]]);
  expect(legend()).toEqual(["rgba(0, 163, 232, 0.5) You"]);
  expect(figures()).toBe("You: May 3, June 4");
  corvathLineChart("#holder", series());
  expect(legend()).toEqual(["rgb(247, 70, 74) You", "rgb(247, 70, 74) You"]);
  expect(() => corvathBarChart("#holder", series(), true, [["#00f"]])).toThrow("#00f");
});

test("without data nothing is added, and the legend can be left out", () => {
  corvathPieChart("#holder", []);
  expect(all("#holder *")).toEqual([]);
  corvathDoughnutChart("#holder", slices(), false);
  expect([all("canvas").length, legend()]).toEqual([1, []]);
});

test.each([
  ["a report", 200, { error: "", type: "pie_2d", data: slices() }, { entries: 3, finished: 1, refused: 0 }],
  ["an unknown kind", 200, { type: "radar", data: slices() }, { entries: 0, finished: 1, refused: 0 }],
  ["an error", 200, { error: null }, { entries: 0, finished: 0, refused: 1 }],
  ["a failed request", 500, {}, { entries: 0, finished: 0, refused: 0 }],
])("a fetched chart stops loading after %s", async (_, status, reply, expected) => {
  const fetch = vi.fn(async (_url: string, _request: RequestInit) => ({ ok: status === 200, json: async () => reply }));
  vi.stubGlobal("fetch", fetch);
  const [onFinish, onAjaxErrorCallback] = [vi.fn(), vi.fn()];
  corvathReport("#holder", { nid: 7, url: "/report", onFinish, onAjaxErrorCallback });
  expect(all(".loading")).toHaveLength(1);
  expect(String(fetch.mock.lastCall?.[1].body)).toBe("nid=0&reportnid=7");
  await vi.waitUntil(() => !all(".loading").length);
  const [finished, refused] = [onFinish, onAjaxErrorCallback].map(({ mock }) => mock.calls.length);
  expect({ entries: legend().length, finished, refused }).toEqual(expected);
  expect(text("#holder").includes(ERROR_MESSAGE)).toBe(status === 500);
});
