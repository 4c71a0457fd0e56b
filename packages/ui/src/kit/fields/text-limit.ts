import { z } from "zod";

/** How many letters a record takes in a field: there its input ends, so that no save is refused for them. */
export function textLimit(record: z.ZodObject, name: string): number | undefined {
  let field: unknown = record.shape[name];
  while (field instanceof z.ZodOptional || field instanceof z.ZodNullable) field = field.unwrap();
  return field instanceof z.ZodString ? (field.maxLength ?? undefined) : undefined;
}

/**
 * A text for the correction of a record. One that was not touched and is longer than corrections may be is left out,
 * and stays as it is.
 */
export function correctedText<Name extends string>(
  correction: z.ZodObject,
  name: Name,
  before: string | null,
  now: string,
): { [Field in Name]?: string | null } {
  const isKept = now === before && now.length > (textLimit(correction, name) ?? Number.POSITIVE_INFINITY);
  const changed: { [Field in Name]?: string | null } = {};
  if (!isKept) changed[name] = now.trim() || null;
  return changed;
}
