import { gstinCheckCharacter } from "#shared/commerce/gstin.ts";

const kinds = new Map<string, string>();

/** The same id at every start, so that a counter which kept its copy of the shop still fits it. */
export function seededId(kind: string, index: number): string {
  let start = kinds.get(kind);
  if (start === undefined) {
    start = hex(
      [...kind].reduce((hash, letter) => (Math.imul(hash, 31) + letter.charCodeAt(0)) >>> 0, 7),
      8,
    );
    kinds.set(kind, start);
  }
  // A joined text takes a third of the memory of a template's, and a large shop has half a million ids.
  return [start, "0000-4000-8000", hex(index, 12)].join("-");
}

const hex = (value: number, length: number) => value.toString(16).padStart(length, "0");

export const seededGstin = (start: string) => start + gstinCheckCharacter(start);

/** Repeatable chance: the same shop every time. */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return state / 2 ** 32;
  };
}
