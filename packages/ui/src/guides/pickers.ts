import type { GuideRow } from "./registry.ts";

export const pickersGuides: GuideRow[] = [];
