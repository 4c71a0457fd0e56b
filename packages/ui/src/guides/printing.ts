import type { GuideRow } from "./registry.ts";

export const printingGuides: GuideRow[] = [];
