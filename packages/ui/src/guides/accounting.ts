import type { GuideRow } from "./registry.ts";

export const accountingGuides: GuideRow[] = [];
