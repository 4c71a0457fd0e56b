/** Path data on a grid of 16 units, drawn with one round stroke; "filled" drawings are closed areas. */
export type IconDrawing = string | { filled: string };

/** A circle as path data, to be joined with the rest of a drawing. */
export function circle(x: number, y: number, radius: number): string {
  const width = 2 * radius;
  return `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${width} 0a${radius} ${radius} 0 1 0 ${-width} 0`;
}
