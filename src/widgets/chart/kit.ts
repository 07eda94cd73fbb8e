// The only file that knows the chart library. It loads with the first chart.
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  type ChartConfiguration,
  type ChartDataset,
  type ChartOptions,
  DoughnutController,
  LinearScale,
  LineController,
  LineElement,
  PieController,
  PointElement,
  Tooltip,
} from "chart.js";
import type { ChartData, ChartType, Dataset } from "./colours";

Chart.register(PieController, DoughnutController, LineController, BarController);
Chart.register(ArcElement, LineElement, PointElement, BarElement, CategoryScale, LinearScale, Tooltip);

const token = (name: string) => getComputedStyle(document.documentElement).getPropertyValue(name);
Object.assign(Chart.defaults, { responsive: true, maintainAspectRatio: false, color: token("--ink-soft") });
Object.assign(Chart.defaults.font, { family: token("--font"), weight: 700 });
Object.assign(Chart.defaults.scales.linear, { beginAtZero: true });
Object.assign(Chart.defaults.datasets.bar, { borderWidth: 1, borderRadius: 6, maxBarThickness: 48 });
// The library puts off a new size while a chart moves, and can forget it.
Chart.defaults.animation = false;

const KINDS = { pie_2d: "pie", dough_2d: "doughnut", line_2d: "line", bar_2d: "bar" } as const;

/** Draws on the canvas, in place of what it showed. The chart lives as long as the canvas is in the page. */
export function draw(canvas: HTMLCanvasElement, type: ChartType, data: ChartData, options: ChartOptions): void {
  if (!canvas.isConnected) return;
  Chart.getChart(canvas)?.destroy();
  new Chart(canvas, configuration(type, data, options));
  const watch = new MutationObserver(() => {
    if (canvas.isConnected) return;
    watch.disconnect();
    Chart.getChart(canvas)?.destroy();
  });
  watch.observe(document.body, { childList: true, subtree: true });
}

function configuration(type: ChartType, data: ChartData, options: ChartOptions): ChartConfiguration {
  if (!Array.isArray(data)) {
    const datasets = data.datasets.map(libraryDataset);
    // The library writes into the options, and the default ones serve every chart.
    return { type: KINDS[type], data: { labels: data.labels, datasets }, options: { ...options } };
  }
  const slices = { data: data.map(({ value }) => Number(value)), backgroundColor: data.map(({ color }) => color) };
  return {
    type: KINDS[type],
    data: { labels: data.map(({ label }) => label), datasets: [slices] },
    options: { ...options, scales: {} },
  };
}

function libraryDataset(dataset: Dataset): ChartDataset {
  return {
    label: dataset.label,
    data: dataset.data.map(Number),
    backgroundColor: dataset.fillColor,
    borderColor: dataset.strokeColor,
    hoverBackgroundColor: dataset.highlightFill,
    hoverBorderColor: dataset.highlightStroke,
    pointRadius: 5,
    pointBackgroundColor: dataset.pointColor,
    pointBorderColor: dataset.pointStrokeColor,
    pointHoverBackgroundColor: dataset.pointHighlightFill,
    pointHoverBorderColor: dataset.pointHighlightStroke,
  };
}
