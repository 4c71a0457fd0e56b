import type { GuideRow } from "./registry.ts";

export const commissionGuides: GuideRow[] = [];
