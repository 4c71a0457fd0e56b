const SHARED_ROW: readonly string[] = ["city", "state", "pincode"];

/** The parts of an address as its rows: city, state and PIN stand side by side where the first of them is. */
export function addressRows(parts: readonly string[]): string[][] {
  const shared = parts.filter((part) => SHARED_ROW.includes(part));
  return parts.flatMap((part) => {
    if (!SHARED_ROW.includes(part)) return [[part]];
    return part === shared[0] ? [shared] : [];
  });
}
