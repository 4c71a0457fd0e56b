const pageStart = Date.now().toString(36) + Math.random().toString(36).slice(2, 8);
let last = 0;

/**
 * The identity of a line or charge, unlike any other: lines that were kept over a restart have theirs still,
 * and a bill that is sent twice is known by those of its lines.
 */
export function newUid(kind: "l" | "c"): string {
  last += 1;
  return `${kind}${pageStart}-${last}`;
}
