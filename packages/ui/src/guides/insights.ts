import { analyticsGuides } from "./analytics.ts";
import { type GuideRow, type GuideType, guide } from "./registry.ts";

const home = (control: string, type: GuideType, label: string, description: string) =>
  guide(`insights.home.${control}`, type, label, description);

export const insightsGuides: GuideRow[] = [
  home("range-btn", "button", "Period", "Chooses the days that the insights cover."),
  home("range-panel", "menu", "Period picker", "The usual periods, and a calendar for any other."),
  home("comparison", "panel", "Compared with", "The period before, with which the figures are compared."),
  home("customise", "button", "Customise", "Chooses which cards your dashboard shows."),
  home("customise-panel", "menu", "Cards", "Every card with its switch. The choice is kept for you alone."),
  home("advice", "panel", "Insights", "What the figures suggest doing, the most urgent first."),
  home("card-advice", "button", "Details", "Opens all insights."),
  home("advice-view-all", "button", "View all", "Opens all insights."),
  ...analyticsGuides,
];
