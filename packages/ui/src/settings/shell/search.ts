import { describedTexts } from "../kit/texts.ts";

export interface SettingsSearchEntry {
  panel: string;
  label: string;
  desc: string;
}

/** Which panel shows the settings of each group of texts. */
const SETTINGS_SEARCH_SECTIONS: readonly (readonly [group: string, panel: string])[] = [
  ["company", "company"],
  ["users", "users"],
  ["billing", "billing"],
  ["sharing", "sharing"],
  ["share", "sharing"],
  ["loyalty", "loyalty"],
  ["notifications", "notifications"],
  ["inventory", "inventory"],
  ["modules", "modules"],
  ["numbering", "numbering"],
  ["display", "display"],
  ["printer", "printer"],
  ["priceTiers", "price-tiers"],
  ["devices", "devices"],
  ["accounting", "accounting"],
];

let index: readonly SettingsSearchEntry[] | undefined;

const settingsSearchIndex = () =>
  (index ??= SETTINGS_SEARCH_SECTIONS.flatMap(([group, panel]) =>
    describedTexts(`settings.${group}`).map((texts) => ({ panel, ...texts })),
  ));

/** The settings whose label and description hold every word; those whose label alone does come first. */
export function searchSettings(
  query: string,
  panels: ReadonlySet<string>,
  limit = 12,
): SettingsSearchEntry[] {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  if (words.length === 0) return [];
  const holdsAll = (text: string) => words.every((word) => text.toLowerCase().includes(word));
  const found = settingsSearchIndex().filter(
    ({ panel, label, desc }) => panels.has(panel) && holdsAll(`${label} ${desc}`),
  );
  const byLabel = found.filter(({ label }) => holdsAll(label));
  return [...new Set([...byLabel, ...found])].slice(0, limit);
}
