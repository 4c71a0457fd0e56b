import type { CartLine } from "./line.ts";

/** Works out something of a line once: a long bill is checked with every key, and a changed line is another object. */
export function oncePerLine<Result extends object | string | number | bigint | null>(
  work: (line: CartLine) => Result,
) {
  const known = new WeakMap<CartLine, Result>();
  return (line: CartLine): Result => {
    const before = known.get(line);
    if (before !== undefined) return before;
    const result = work(line);
    known.set(line, result);
    return result;
  };
}
