/** Drawing for the lesson videos: SVG markup on a stage of 1280 by 720, in the app's colours. */
export const colour = {
  brand: "#422b73",
  bright: "#6b48c4",
  soft: "#dcd2f5",
  accent: "#51d4db",
  accentInk: "#0b6f77",
  good: "#61bc47",
  warn: "#f98f39",
  sun: "#ffc542",
  ink: "#241b3a",
  ground: "#f7f5fc",
  white: "#ffffff",
};

/** How far something is that happens between the parts `from` and `to` of a scene: 0 to 1, slow at both ends. */
export function ease(progress, from = 0, to = 1) {
  const part = Math.min(1, Math.max(0, (progress - from) / (to - from)));
  return part * part * (3 - 2 * part);
}

export const mix = (a, b, part) => a + (b - a) * part;

/** The point at a distance and an angle in degrees, counted like a protractor does. */
export function polar(x, y, radius, degrees) {
  const turn = (degrees * Math.PI) / 180;
  return [x + radius * Math.cos(turn), y - radius * Math.sin(turn)];
}

const attributes = (values) =>
  Object.entries(values)
    .map(([name, value]) => ` ${name}="${value}"`)
    .join("");

const shape = (name, values, inside = "") => `<${name}${attributes(values)}>${inside}</${name}>`;
export const group = (values, ...inside) => shape("g", values, inside.join(""));
export const circle = (cx, cy, r, fill, more = {}) => shape("circle", { cx, cy, r, fill, ...more });
export const box = (x, y, width, height, fill, more = {}) => shape("rect", { x, y, width, height, fill, ...more });
export const line = (x1, y1, x2, y2, stroke, width = 12, more = {}) =>
  shape("line", { x1, y1, x2, y2, stroke, "stroke-width": width, "stroke-linecap": "round", ...more });
export const path = (d, more = {}) =>
  shape("path", { d, fill: "none", "stroke-linecap": "round", "stroke-linejoin": "round", ...more });
export const text = (x, y, words, size = 56, fill = colour.ink, more = {}) =>
  shape("text", { x, y, "font-size": size, fill, "text-anchor": "middle", "font-weight": 800, ...more }, words);

/** A slice of a circle between two angles. */
export function slice(x, y, radius, from, to, fill, more = {}) {
  if (to - from >= 360) return circle(x, y, radius, fill, more);
  const [x1, y1] = polar(x, y, radius, from);
  const [x2, y2] = polar(x, y, radius, to);
  const large = to - from > 180 ? 1 : 0;
  return path(`M${x} ${y} L${x1} ${y1} A${radius} ${radius} 0 ${large} 0 ${x2} ${y2} Z`, { fill, ...more });
}

/** An arrow along a curve whose last point is (x, y), pointing at an angle. */
export function arrow(d, x, y, degrees, stroke, width = 14, more = {}) {
  const [ax, ay] = polar(x, y, 34, degrees + 145);
  const [bx, by] = polar(x, y, 34, degrees - 145);
  const pen = { stroke, "stroke-width": width };
  return group(more, path(d, pen), path(`M${ax} ${ay} L${x} ${y} L${bx} ${by}`, pen));
}
