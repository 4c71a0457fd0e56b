import { niceMax, pointX } from "./scale.ts";

const at = (x: number, y: number) => `${x.toFixed(2)},${y.toFixed(2)}`;

/** Null where there is nothing, as in the hours to come. */
type Values = readonly (number | null)[];

export function linePath(values: Values, max: number, width: number, height: number): string {
  const top = niceMax(max);
  const points = values.flatMap((value, index) =>
    value === null ? [] : at(pointX(index, values.length, width), height - (value / top) * height),
  );
  // One point alone is a dot.
  return points.length > 0 ? `M${points.join("L")}${points.length === 1 ? "h0" : ""}` : "";
}

/** What lies between the line and the bottom. */
export function areaPath(values: Values, max: number, width: number, height: number): string {
  const line = linePath(values, max, width, height);
  const last = pointX(
    values.findLastIndex((value) => value !== null),
    values.length,
    width,
  );
  return line && `${line}L${at(last, height)}L${at(0, height)}Z`;
}

/** A bar that lies, with its far end rounded. */
export function rightRoundedBarPath(x: number, y: number, width: number, height: number, corner = 4): string {
  const radius = Math.min(corner, width, height / 2);
  if (radius <= 0) return "";
  const arc = `a${radius},${radius} 0 0 1`;
  return `M${x},${y}h${width - radius}${arc} ${radius},${radius}v${height - 2 * radius}${arc} ${-radius},${radius}H${x}Z`;
}

/** A bar that stands, with its top rounded. */
export function topRoundedBarPath(
  x: number,
  base: number,
  width: number,
  height: number,
  corner = 4,
): string {
  const radius = Math.min(corner, height, width / 2);
  if (radius <= 0) return "";
  const arc = `a${radius},${radius} 0 0 1`;
  return `M${x},${base}v${radius - height}${arc} ${radius},${-radius}h${width - 2 * radius}${arc} ${radius},${radius}V${base}Z`;
}
