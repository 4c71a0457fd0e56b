import type { GuideRow } from "./registry.ts";

export const loyaltyGuides: GuideRow[] = [];
