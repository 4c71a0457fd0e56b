/** A size drawn at 100 % interface scale, as a length that follows the scale. */
export function rem(pixels: number): string {
  return `${pixels / 16}rem`;
}
