import type { GuideRow } from "./registry.ts";

export const searchGuides: GuideRow[] = [];
