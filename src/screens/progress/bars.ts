import { corvathReport } from "../../widgets/chart/chart";

/** One row of bars on a scale from 0 to `max`. */
export function drawBars(
  holder: string,
  label: string,
  bars: { label: string; value: number }[],
  { max, stepSize }: { max: number; stepSize: number },
): void {
  const fillColor = getComputedStyle(document.documentElement).getPropertyValue("--brand-bright");
  const dataset = { label, data: bars.map(({ value }) => value), fillColor, strokeColor: fillColor };
  corvathReport(holder, {
    type: "bar_2d",
    data: { labels: bars.map((bar) => bar.label), datasets: [dataset] },
    legend: false,
    colorScheme: [],
    options: { scales: { x: { grid: { display: false } }, y: { max, ticks: { stepSize } } } },
  });
}
