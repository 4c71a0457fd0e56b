/*
 * Derives a placeholder value from a schema: objects are filled field by field, wrappers and
 * choices are settled by their kind, and plain strings and numbers by trying candidates until one
 * parses.
 */
import { z } from "zod";

/**
 * Order matters, as the first that parses is taken: a schema for plain dates passes over "0.00"
 * and the full timestamp and ends at "2026-04-01".
 */
const TEXTS = [
  "",
  "0.00",
  "0",
  "-",
  "2026-04-01T00:00:00.000Z",
  "2026-04-01",
  "0000000000",
  "1.0.0",
  "https://shop.example",
];
const NUMBERS = [0, 1, 4];
const NO_ID = "00000000-0000-4000-8000-000000000000";

/** The emptiest value that a record allows: what a reply holds where the practice shop knows nothing better. */
export function blankOf(schema: z.core.$ZodType): unknown {
  const { def } = schema as z.ZodType;
  // Gives undefined if no candidate fits.
  const tried = (values: unknown[]) => values.find((value) => z.safeParse(schema, value).success);
  if (schema instanceof z.ZodNullable) return null;
  if (schema instanceof z.ZodOptional) return undefined;
  if (schema instanceof z.ZodDefault || schema instanceof z.ZodPrefault) return z.parse(schema, undefined);
  if (schema instanceof z.ZodObject) {
    return Object.fromEntries(Object.entries(schema.shape).map(([name, field]) => [name, blankOf(field)]));
  }
  if (schema instanceof z.ZodArray) return [];
  if (schema instanceof z.ZodRecord) return {};
  if (schema instanceof z.ZodEnum) return schema.options[0];
  if (schema instanceof z.ZodLiteral) return schema.value;
  if (schema instanceof z.ZodUnion && schema.options[0]) return blankOf(schema.options[0]);
  // A pipe gets a value for its input side, before any transformation.
  if (schema instanceof z.ZodPipe) return blankOf(schema.in);
  if (def.type === "boolean") return false;
  if (def.type === "number") return tried(NUMBERS);
  if (def.type === "string") return tried([...TEXTS, NO_ID]);
  return null;
}
