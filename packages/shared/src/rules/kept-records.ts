import type { z } from "zod";

// What a counter has on its disk was written by an earlier version one day: a bill that stands open, a paper, half a
// delivery. What the record has gained since is taken from an empty one, however deep it stands.

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** The record with what it lacks of an empty one, in which the only element of a list stands for all of them. */
export function completed<Value>(kept: unknown, blank: Value): Value;
export function completed(kept: unknown, blank: unknown): unknown {
  if (Array.isArray(blank)) {
    if (!Array.isArray(kept)) return kept === undefined ? [] : kept;
    return blank.length === 1 ? kept.map((element) => completed(element, blank[0])) : kept;
  }
  if (kept === undefined && !isRecord(blank)) return blank;
  if (!isRecord(blank) || !(kept === undefined || isRecord(kept))) return kept;
  const gained = Object.entries(blank).map(([name, value]) => [name, completed(kept?.[name], value)]);
  return { ...kept, ...Object.fromEntries(gained) };
}

/** An empty record of this kind. A sum or a choice has no empty form: without it the record cannot be read. */
function blankOf(schema: z.core.$ZodType): unknown {
  const { def } = (schema as z.core.$ZodTypes)._zod;
  switch (def.type) {
    case "object":
      return Object.fromEntries(Object.entries(def.shape).map(([name, field]) => [name, blankOf(field)]));
    case "array":
      return [blankOf(def.element)];
    case "nullable":
      return null;
    case "boolean":
      return false;
    default:
      return undefined;
  }
}

/** Null for what is no such record. */
export const readKept = <Schema extends z.ZodType>(schema: Schema, kept: unknown): z.output<Schema> | null =>
  schema.safeParse(completed(kept, blankOf(schema))).data ?? null;
