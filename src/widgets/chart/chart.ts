import type { ChartOptions } from "chart.js";
import { all } from "../../core/dom";
import { logFailure } from "../../core/log";
import { orSignIn } from "../../core/session";
import { renderMarkup } from "../../core/templates";
import { ERROR_MESSAGE } from "../../edition/messages";
import { type ChartData, type ChartType, type ColorScheme, prepData, type Series, type Slice } from "./colours";
import "./chart.css";
import "./templates/reports_legend.hbs";

interface ReportReply {
  /** Anything but "" means that there is no report. */
  error?: string | null;
  type: string;
  data: ChartData | null;
}

interface ReportOptions {
  /** The portal's report to fetch; with the number 0 `data` is drawn. */
  nid: number | string;
  /** Form fields of the request. */
  postData: Record<string, string | number>;
  url: string;
  data: ChartData;
  type: ChartType | "";
  legend: boolean;
  colorScheme: ColorScheme;
  /** For the chart library. */
  options: ChartOptions;
  onAjaxErrorCallback: ((reply: ReportReply) => void) | null;
  onFinish: ((data: ChartData | null) => void) | null;
}

/** A selector, or the elements themselves. */
type Holders = string | HTMLElement[];

const defaults: ReportOptions = {
  nid: 0,
  postData: { nid: 0 },
  url: "",
  data: [],
  type: "",
  legend: true,
  colorScheme: "#F7464A #46BFBD #FDB45C #4D4D4D #5DA5DA #AA43AA #60BD68 #F17CB0 #B2912F #B276B2 #DECF3F #F15854"
    .split(" ")
    .map((colour) => [colour]),
  options: { scales: { x: { grid: { display: false } }, y: { grid: { display: false } } } },
  onAjaxErrorCallback: null,
  onFinish: null,
};

/** Adds a chart with its legend to each holder: of the given data, or of a report that it fetches from the portal. */
export function corvathReport(
  holders: Holders,
  options: { [Name in keyof ReportOptions]?: ReportOptions[Name] | "" | null },
): HTMLElement[] {
  const elements = typeof holders === "string" ? all(holders) : holders;
  const given = Object.entries(options).filter(([, value]) => value !== undefined && value !== null && value !== "");
  const settings: ReportOptions = { ...corvathReport.defaults, ...Object.fromEntries(given) };
  if (settings.nid === 0 && !Object.keys(settings.data).length) console.log("Both nid and data cannot be empty.");
  else for (const element of elements) init(element, settings);
  return elements;
}
corvathReport.defaults = defaults;

function shorthand<Data extends ChartData>(type: ChartType) {
  return (holders: Holders, data: Data, legend?: boolean | "", colorScheme?: ColorScheme) =>
    corvathReport(holders, { data, type, legend, colorScheme });
}

export const corvathPieChart = shorthand<Slice[]>("pie_2d");
export const corvathDoughnutChart = shorthand<Slice[]>("dough_2d");
export const corvathLineChart = shorthand<Series>("line_2d");
export const corvathBarChart = shorthand<Series>("bar_2d");

function init(element: HTMLElement, settings: ReportOptions): void {
  // The library sizes a canvas by its parent, which therefore holds nothing else.
  const parts = `<div class="reports_chart"><canvas></canvas></div><div class="reports_legend"></div>`;
  element.insertAdjacentHTML("beforeend", parts);
  if (settings.nid === 0) drawChart(element, settings.data, settings.type, settings);
  else getData(element, settings).catch((failure) => tellFailure(element, failure));
}

function tellFailure(element: HTMLElement, failure: unknown): void {
  logFailure("getData", failure);
  element.replaceChildren(ERROR_MESSAGE);
}

function isChartType(type: string): type is ChartType {
  return ["pie_2d", "dough_2d", "line_2d", "bar_2d"].includes(type);
}

function drawChart(element: HTMLElement, data: ChartData | null, type: string, settings: ReportOptions): void {
  const canvas = element.querySelector("canvas");
  if (!canvas || !data || !isChartType(type)) return;
  prepData(data, type, settings.colorScheme);
  canvas.setAttribute("role", "img");
  canvas.setAttribute("aria-label", figures(data));
  canvas.classList.toggle("no_slices", Array.isArray(data) && !data.some(({ value }) => Number(value)));
  if (settings.legend) for (const area of all(".reports_legend", element)) area.innerHTML = legend(data);
  if (!canvas.getContext("2d")) return;
  import("./kit")
    .then(({ draw }) => draw(canvas, type, data, settings.options))
    .catch((failure) => logFailure("drawChart", failure));
}

/** What the chart shows, for those who can't see it. */
function figures(data: ChartData): string {
  if (Array.isArray(data)) return data.map(({ label, value }) => `${label} ${value}`).join(", ");
  const line = (values: unknown[]) => values.map((value, index) => `${data.labels[index]} ${value}`).join(", ");
  return data.datasets.map((dataset) => `${dataset.label}: ${line(dataset.data)}`).join("; ");
}

function legend(data: ChartData): string {
  const entries = Array.isArray(data)
    ? data
    : data.datasets.map(({ label, fillColor }) => ({ label, color: fillColor }));
  return renderMarkup("reports_legend", entries);
}

async function getData(element: HTMLElement, settings: ReportOptions): Promise<void> {
  element.classList.add("loading");
  const response = await requestReport(settings).finally(() => element.classList.remove("loading"));
  if (element.isConnected) orSignIn(response);
  if (!response.ok) throw new Error(`the report was answered with status ${response.status}`);
  const reply: ReportReply = await response.json();
  if (reply.error !== undefined && reply.error !== "") {
    settings.onAjaxErrorCallback?.(reply);
    return;
  }
  drawChart(element, reply.data, reply.type, settings);
  settings.onFinish?.(reply.data);
}

async function requestReport({ nid, postData, url }: ReportOptions): Promise<Response> {
  const address = url || `${location.protocol}//${location.hostname}/report/${encodeURIComponent(nid)}/graph/ajax`;
  const fields = Object.entries({ ...postData, reportnid: nid }).map(([name, value]) => [name, String(value)]);
  return fetch(address, { method: "POST", body: new URLSearchParams(fields) });
}
