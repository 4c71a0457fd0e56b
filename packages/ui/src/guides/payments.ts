import type { GuideRow } from "./registry.ts";

export const paymentsGuides: GuideRow[] = [];
