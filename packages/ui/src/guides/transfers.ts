import type { GuideRow } from "./registry.ts";

export const transfersGuides: GuideRow[] = [];
