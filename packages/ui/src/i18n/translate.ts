import { fillBrandTokens } from "#ui/lib/brand.ts";
import { formatCount } from "#ui/lib/money-format.ts";
import type { TextKey } from "./catalog.ts";
import { texts } from "./texts.ts";

/**
 * Refuses a literal key without a text. A pattern such as `accounting.source.${code}` passes when some key
 * fits it. A plain string is refused: which texts a module needs is read from the keys that it writes out.
 */
type ExistingKey<Key extends string> = string extends Key ? never : Key extends TextKey ? Key : [Extract<TextKey, Key>] extends [never] ? never : Key;

/** The text under a dotted key, where there may be none: `reports.col.${name}`. */
export function findText<const Key extends string>(key: Key & ExistingKey<Key>): string | undefined {
  const text = Object.hasOwn(texts, key) ? texts[key] : undefined;
  return text && fillBrandTokens(text);
}

type Values = Readonly<Record<string, string | number>>;

/** The text under a dotted key, filled with `values`. A key without a text is shown itself. */
export function translate<const Key extends string>(key: Key & ExistingKey<Key>, values?: Values): string {
  const text = findText<Key>(key);
  if (text !== undefined) return values ? fillPlaceholders(text, values) : text;
  console.warn(`[i18n] missing key: ${key}`);
  return key;
}

/** Fills "{name}" for each name in `values`; what is filled in is not read again. */
export function fillPlaceholders(text: string, values: Values): string {
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => (Object.hasOwn(values, name) ? String(values[name]) : placeholder));
}

/** "1 item", "0 items", "16,691 items". */
export function pluralize(count: number, singular: string, plural: string): string {
  return `${formatCount(count)} ${count === 1 ? singular : plural}`;
}
