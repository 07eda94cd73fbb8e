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
/** Distances from the middle at which a number may stand, the best first. */
const PLACES = [75, 48, 20];
/** The room that a number takes. */
const [LABEL_WIDTH, LABEL_HEIGHT] = [46, 22];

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
  const drawn: Slice[] = [];
  const isFree = ([x, y]: [number, number]): boolean =>
    drawn.every((other) => Math.abs(other.x - x) >= LABEL_WIDTH || Math.abs(other.y - y) >= LABEL_HEIGHT);
  for (const slice of slices) {
    // A single slice has its number in the middle.
    const places = (slices.length > 1 ? PLACES : [0]).map((distance) =>
      arc().centroid({ ...slice, innerRadius: distance, outerRadius: distance }),
    );
    const [x, y] = places.find(isFree) ?? places[0];
    drawn.push({
      outcome: slice.data[0],
      shape: area(slice) ?? "",
      share: Math.round((slice.value * 100) / total),
      x,
      y,
    });
  }
  return drawn;
}
