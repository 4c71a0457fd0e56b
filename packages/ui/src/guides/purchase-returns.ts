import type { GuideRow } from "./registry.ts";

export const purchaseReturnsGuides: GuideRow[] = [];
