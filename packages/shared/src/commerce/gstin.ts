/**
 * Recognises the form of a GSTIN and finds typing errors by its check character. Text of any other
 * form is not reported as mistyped.
 */
export const GSTIN_PATTERN = /^[0-9]{2}[A-Z0-9]{10}[A-Z0-9]Z[A-Z0-9]$/;

const GSTIN_DIGITS = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";

/** A GSTIN's last character, reckoned from those before it. */
export function gstinCheckCharacter(start: string): string {
  const sum = [...start].reduce((sofar, digit, index) => {
    const product = GSTIN_DIGITS.indexOf(digit) * (index % 2 === 0 ? 1 : 2);
    return sofar + Math.floor(product / 36) + (product % 36);
  }, 0);
  // When the sum divides by 36, the outer remainder turns 36 into 0.
  return GSTIN_DIGITS.charAt((36 - (sum % 36)) % 36);
}

export const isGstinMistyped = (gstin: string): boolean =>
  GSTIN_PATTERN.test(gstin) && gstin.at(-1) !== gstinCheckCharacter(gstin.slice(0, -1));
