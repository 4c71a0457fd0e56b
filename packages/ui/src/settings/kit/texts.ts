import type { TextGroup } from "#ui/i18n/catalog.ts";
import { settings } from "#ui/i18n/settings.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";

const DESCRIPTION = "Desc";

function* keysOf(group: TextGroup, path: string): Generator<string> {
  for (const [name, member] of Object.entries(group)) {
    if (typeof member === "string") yield `${path}.${name}`;
    else yield* keysOf(member, `${path}.${name}`);
  }
}

const settingsKeys = new Set(keysOf(settings, "settings"));

/** The description beside a label in the catalog: `businessNameDesc` belongs to `businessName`. */
export function describedBy(label: string): string | undefined {
  const key = label + DESCRIPTION;
  return settingsKeys.has(key) ? translateAny(key) : undefined;
}

/** Every setting that has a description, in the catalog's order; `group` is "settings.billing". */
export function describedTexts(group: string): { label: string; desc: string }[] {
  return [...settingsKeys].flatMap((key) => {
    const desc = key.startsWith(`${group}.`) && !key.endsWith(DESCRIPTION) && describedBy(key);
    return desc ? [{ label: translateAny(key), desc }] : [];
  });
}

/** The choices of a setting, each under its own text: "settings.billing.screen_" and "pos". */
export const textOptions = <Value extends string>(values: readonly Value[], texts: string) =>
  values.map((value) => ({ value, label: translateAny(texts + value) }));
