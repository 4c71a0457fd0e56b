import { fillBrandTokens } from "#ui/lib/brand.ts";
import { formatCount } from "#ui/lib/money-format.ts";
import { messageCatalog, type TextGroup, type TextKey } from "./catalog.ts";

/**
 * Refuses a literal key without a text. A pattern such as `accounting.source.${code}` passes when some key
 * fits it, and a plain string always: its text is looked for when it is shown.
 */
type ExistingKey<Key extends string> = string extends Key
  ? Key
  : Key extends TextKey
    ? Key
    : [Extract<TextKey, Key>] extends [never]
      ? never
      : Key;

/** The text under a dotted key. A key without a text is shown itself. */
export function translate<const Key extends string>(key: Key & ExistingKey<Key>): string {
  const text = lookUp(messageCatalog, key);
  if (typeof text === "string") return fillBrandTokens(text);
  console.warn(`[i18n] missing key: ${key}`);
  return key;
}

function lookUp(catalog: TextGroup, key: string): string | TextGroup | undefined {
  let found: string | TextGroup | undefined = catalog;
  for (const name of key.split(".")) {
    // Own members only: every object has a "constructor".
    if (typeof found !== "object" || !Object.hasOwn(found, name)) return undefined;
    found = found[name];
  }
  return found;
}

/** Fills "{name}" for each name in `values`; what is filled in is not read again. */
export function fillPlaceholders(text: string, values: Readonly<Record<string, string | number>>): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : placeholder,
  );
}

/** "1 item", "0 items", "16,691 items". */
export function pluralize(count: number, singular: string, plural: string): string {
  return `${formatCount(count)} ${count === 1 ? singular : plural}`;
}
