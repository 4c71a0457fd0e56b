import type { z } from "zod";
import type { OfflineReckoning } from "#shared/sync/offline-documents.ts";

/** A bill, estimate or draft that this counter does not make. The cashier reads the message as it is. */
export class OfflineFinalizeError extends Error {
  override readonly name = "OfflineFinalizeError";
}

/** The bill comes to another sum than the customer was asked for: the page has the cashier agree to it first. */
export class OtherTotalError extends OfflineFinalizeError {
  readonly reckoning: OfflineReckoning;

  constructor(reckoning: OfflineReckoning, agreedTotal: string) {
    super(`This bill comes to ₹${reckoning.totals.total} on this counter, not ₹${agreedTotal}`);
    this.reckoning = reckoning;
  }
}

/** "Too big: expected string to have <=1000 characters": nobody at a counter can do anything with it. */
const CHECKERS_WORDS = /^(?:Invalid|Too big|Too small|Unrecognized)\b/;

/** Checks a value against its record; `otherwise` is said when the record has no words of its own. */
export function accept<Schema extends z.ZodType>(
  schema: Schema,
  payload: unknown,
  otherwise: string,
  Refusal: new (reason: string) => Error = OfflineFinalizeError,
): z.output<Schema> {
  const accepted = schema.safeParse(payload);
  if (accepted.success) return accepted.data;
  const own = accepted.error.issues.find(({ message }) => !CHECKERS_WORDS.test(message));
  throw new Refusal(own?.message ?? otherwise);
}
