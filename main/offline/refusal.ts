import type { z } from "zod";

/** A bill, estimate or draft that this counter does not make. The cashier reads the message as it is. */
export class OfflineFinalizeError extends Error {
  override readonly name = "OfflineFinalizeError";
}

/** Checks a value against its record; `otherwise` is said when the record has no words of its own. */
export function accept<Schema extends z.ZodType>(
  schema: Schema,
  payload: unknown,
  otherwise: string,
  Refusal: new (reason: string) => Error = OfflineFinalizeError,
): z.output<Schema> {
  const accepted = schema.safeParse(payload);
  if (accepted.success) return accepted.data;
  throw new Refusal(accepted.error.issues[0]?.message ?? otherwise);
}
