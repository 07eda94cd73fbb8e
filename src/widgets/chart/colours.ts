export type ChartType = "pie_2d" | "dough_2d" | "line_2d" | "bar_2d";

export interface Slice {
  label: string;
  value: number | string;
  color?: string;
}

export interface Dataset {
  label: string;
  /** One value for each label of the axis. */
  data: (number | string)[];
  fillColor?: string;
  strokeColor?: string;
  pointColor?: string;
  pointStrokeColor?: string;
  pointHighlightFill?: string;
  pointHighlightStroke?: string;
  highlightFill?: string;
  highlightStroke?: string;
}

export interface Series {
  labels: string[];
  datasets: Dataset[];
}

/** Slices for a pie or doughnut, series for lines or bars. */
export type ChartData = Slice[] | Series;

/** Handed out in turn; of each entry only the first colour counts. */
export type ColorScheme = string[][];

/** "#00A3E8" as "0,163,232". */
function hex2rgb(hex: string): string {
  const pairs = /^#?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(hex);
  if (!pairs) throw new Error(`"${hex}" is no colour of six hexadecimal digits`);
  return pairs
    .slice(1)
    .map((pair) => Number.parseInt(pair, 16))
    .join(",");
}

function lineColours(rgb: string): Partial<Dataset> {
  const colour = `rgb(${rgb})`;
  return {
    fillColor: colour,
    strokeColor: colour,
    pointColor: colour,
    pointHighlightStroke: colour,
    pointStrokeColor: "#fff",
    pointHighlightFill: "#fff",
  };
}

function barColours(rgb: string): Partial<Dataset> {
  return {
    fillColor: `rgba(${rgb},0.5)`,
    strokeColor: `rgba(${rgb},0.8)`,
    highlightFill: `rgba(${rgb},0.75)`,
    highlightStroke: `rgba(${rgb},1)`,
  };
}

/** Writes the scheme's colours into the data. An empty scheme leaves the data its own. */
export function prepData(data: ChartData, type: ChartType, scheme: ColorScheme): void {
  if (!scheme.length) return;
  const colour = (index: number) => scheme[index % scheme.length]?.[0] ?? "";
  if (Array.isArray(data)) {
    for (const [index, slice] of data.entries()) slice.color = colour(index);
    return;
  }
  const colours = type === "line_2d" ? lineColours : barColours;
  for (const [index, dataset] of data.datasets.entries()) Object.assign(dataset, colours(hex2rgb(colour(index))));
}
