import type { GuideRow } from "./registry.ts";

export const billingGuides: GuideRow[] = [];
