import type { GuideRow } from "./registry.ts";

export const suppliersGuides: GuideRow[] = [];
