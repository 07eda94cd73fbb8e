import { arc, type PieArcDatum, pie } from "d3-shape";
import type { ReportCounts } from "./counts";

type Share = [outcome: "correct" | "wrong" | "skip", count: number];

/** A slice of the round chart, in units of a hundredth of its radius. */
interface Slice {
  outcome: Share[0];
  /** Path of its outline. */
  shape: string;
  /** Per cent of all questions, and the place of this number. */
  share: number;
  x: number;
  y: number;
}

const RADIUS = 100;

/** The shares of right, wrong and missing answers. */
export function drawPieGraph({ correct, wrong, skip, total }: ReportCounts): Slice[] {
  const shares: Share[] = [
    ["correct", correct],
    ["wrong", wrong],
    ["skip", skip],
  ];
  const slices = pie<Share>()
    .sort(null)
    .value(([, count]) => count)(shares.filter(([, count]) => count > 0));
  const area = arc<PieArcDatum<Share>>().innerRadius(0).outerRadius(RADIUS);
  // A single slice has its number in the middle.
  const place = slices.length > 1 ? RADIUS * 0.75 : 0;
  const number = arc<PieArcDatum<Share>>().innerRadius(place).outerRadius(place);
  return slices.map((slice) => {
    const [x, y] = number.centroid(slice);
    return { outcome: slice.data[0], shape: area(slice) ?? "", share: Math.round((slice.value * 100) / total), x, y };
  });
}
