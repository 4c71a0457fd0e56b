/*
 * Supplies the rows of the insights home and appends the analytics rows, so that the catalog
 * receives both with one spread.
 */
import { analyticsGuides } from "./analytics.ts";
import { type GuideRow, guidesOf } from "./registry.ts";

/**
 * The catalog does not import analyticsGuides itself; spreading it there too would hand the
 * registry the same rows twice.
 */
export const insightsGuides: GuideRow[] = [
  ...guidesOf("insights.home", [
    ["range-btn", "button", "Period", "Chooses the days that the insights cover."],
    ["range-panel", "menu", "Period picker", "The usual periods, and a calendar for any other."],
    ["comparison", "panel", "Compared with", "The period before, with which the figures are compared."],
    ["customise", "button", "Customise", "Chooses which cards your dashboard shows."],
    ["customise-panel", "menu", "Cards", "Every card with its switch. The choice is kept for you alone."],
    ["advice", "panel", "Insights", "What the figures suggest doing, the most urgent first."],
    ["card-advice", "button", "Details", "Opens all insights."],
    ["advice-view-all", "button", "View all", "Opens all insights."],
  ]),
  ...analyticsGuides,
];
