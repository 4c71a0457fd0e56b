/*
 * Finds settings by the words in their label and description. The index is put together from the
 * translated texts on the first search that has words, and kept from then on. Each search goes
 * through it and the shop's own entries, keeps those in the given panels and puts label hits
 * first.
 */
import { translateAny } from "#ui/i18n/translate-any.ts";
import { CONFIGURABLE_FORMS, fieldTexts } from "../form-fields/forms.ts";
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

/** Rows whose name says it all, so that they have no description. */
const BARE_ROWS: Readonly<Record<string, readonly string[]>> = {
  company: [
    "primaryPhone",
    "businessEmail",
    "gstRegistrationType",
    "financialYearStart",
    "area",
    "cityStatePin",
    "udyamNumber",
  ],
  users: ["login.pinLength"],
  billing: ["enableRoundOff", "cartDiscountDefaultType", "defaultGstMode", "cartColumns"],
  sharing: ["expiry", "showExpiry"],
  share: ["printFlow", "printFormat"],
  loyalty: ["earningMethod", "earnRate", "minRedeemPoints"],
  notifications: ["channel"],
  inventory: [
    "defaultItemType",
    "defaultPriceType",
    "defaultCostPriceType",
    "defaultUom",
    "warnBelowPurchasePrice",
  ],
  display: ["size"],
};

/**
 * Filled once by `settingsSearchIndex`. The shop's own names stay out of it and are passed in with
 * each search, as they can change.
 */
let index: readonly SettingsSearchEntry[] | undefined;

/**
 * The order here is the order of the hits: section by section, described rows before bare ones,
 * and form fields last.
 */
const settingsSearchIndex = () =>
  (index ??= [
    ...SETTINGS_SEARCH_SECTIONS.flatMap(([group, panel]) => [
      ...describedTexts(`settings.${group}`).map((texts) => ({ panel, ...texts })),
      ...(BARE_ROWS[group] ?? []).map((row) => ({
        panel,
        label: translateAny(`settings.${group}.${row}`),
        desc: "",
      })),
    ]),
    ...CONFIGURABLE_FORMS.flatMap((form) =>
      form.fields.map((field) => ({ panel: form.panel, ...fieldTexts(form, field) })),
    ),
  ]);

const MOST_FOUND = 12;

/** The settings whose label and description hold every word; those whose label alone does come first. */
export function searchSettings(
  query: string,
  panels: ReadonlySet<string>,
  /** What the shop has named itself. */
  own: readonly SettingsSearchEntry[] = [],
): SettingsSearchEntry[] {
  // Splitting a text with spaces at its ends leaves empty strings, which the filter drops.
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  // Needed because `every` is true for an empty list, so a blank query would find everything.
  if (words.length === 0) return [];
  // A word may be any part of the text: `rack loc` finds `Rack location`.
  const holdsAll = (text: string) => words.every((word) => text.toLowerCase().includes(word));
  // Label and description are tested as one text, so one word may come from each.
  const found = [...settingsSearchIndex(), ...own].filter(
    ({ panel, label, desc }) => panels.has(panel) && holdsAll(`${label} ${desc}`),
  );
  const byLabel = found.filter(({ label }) => holdsAll(label));
  // The label hits are in both lists. A `Set` keeps the first place of each object, so they stay
  // in front and do not appear twice. Cutting comes last, so that a late label hit is not lost to
  // earlier description hits.
  return [...new Set([...byLabel, ...found])].slice(0, MOST_FOUND);
}
