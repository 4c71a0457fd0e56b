import type { GuideRow } from "./registry.ts";

export const dashboardsGuides: GuideRow[] = [];
