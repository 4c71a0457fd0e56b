import type { GuideRow } from "./registry.ts";

export const navigationGuides: GuideRow[] = [];
