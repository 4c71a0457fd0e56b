import type { GuideRow } from "./registry.ts";

export const setupGuides: GuideRow[] = [];
