import type { GuideRow } from "./registry.ts";

export const customersGuides: GuideRow[] = [];
