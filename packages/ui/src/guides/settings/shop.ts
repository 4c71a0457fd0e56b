import { type GuideRow, guide, guidesOf } from "../registry.ts";

/** The settings screen itself, and who the shop is. */
export const shopSettingsGuides: GuideRow[] = [
  ...guidesOf("settings.shell", [
    ["back-btn", "button", "Back", "Returns to the previous screen from Settings."],
    ["search-results", "panel", "Matching settings", "Single settings that hold the searched words. Picking one opens its panel and shows the setting."],
    ["stay-btn", "button", "Stay", "Keeps the panel open, with the changes that are not saved."],
  ]),
  guide("settings.company.gst-from", "input", "GST applies from", "Bills dated before this day carry no GST. Empty means that all bills do."),
];
