import { paiseOrZero } from "#shared/money/paise.ts";

/** What an amount field takes of the keys pressed in it. */
export const decimalTyped = (text: string) => text.replace(/[^\d.]/g, "");

/** "1.2.3" or "12.345": such an amount would count as nothing. */
export const isWrongAmount = (typed: string) => paiseOrZero(typed) === 0n && /[1-9]/.test(typed);
