const kinds = new Map<string, number>();

/** The same id at every start, so that a counter which kept its copy of the shop still fits it. */
export function seededId(kind: string, index: number): string {
  let number = kinds.get(kind);
  if (number === undefined) {
    number = [...kind].reduce((hash, letter) => (Math.imul(hash, 31) + letter.charCodeAt(0)) >>> 0, 7);
    kinds.set(kind, number);
  }
  return `${hex(number, 8)}-0000-4000-8000-${hex(index, 12)}`;
}

const hex = (value: number, length: number) => value.toString(16).padStart(length, "0");

/** Repeatable chance: the same shop every time. */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
}
