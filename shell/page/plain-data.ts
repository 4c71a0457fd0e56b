/** Marks what JSON cannot hold: bytes as base64, and null for "undefined" in a list. No record has this key. */
const MARK = "\0";
const MARK_IN_TEXT = JSON.stringify(MARK);

export function writePlainData(value: unknown, toBase64: (bytes: Uint8Array) => string): string {
  return JSON.stringify(value, function (this: Record<string, unknown>, key, converted) {
    // The holder's own value: a Buffer has turned itself into a list by now.
    const original = this[key];
    if (original instanceof Uint8Array) return { [MARK]: toBase64(original) };
    if (original === undefined && Array.isArray(this)) return { [MARK]: null };
    return converted;
  });
}

export function readPlainData(text: string, fromBase64: (text: string) => Uint8Array): unknown {
  const data: unknown = JSON.parse(text);
  return text.includes(MARK_IN_TEXT) ? restore(data, fromBase64) : data;
}

function restore(value: unknown, fromBase64: (text: string) => Uint8Array): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map((entry) => restore(entry, fromBase64));
  const entries = Object.entries(value);
  const [first] = entries;
  if (entries.length === 1 && first?.[0] === MARK) {
    return typeof first[1] === "string" ? fromBase64(first[1]) : undefined;
  }
  return Object.fromEntries(entries.map(([key, entry]) => [key, restore(entry, fromBase64)]));
}
