import type { GuideRow } from "./registry.ts";

export const insightsGuides: GuideRow[] = [];
