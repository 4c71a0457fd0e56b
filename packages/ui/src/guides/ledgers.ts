import type { GuideRow } from "./registry.ts";

export const ledgersGuides: GuideRow[] = [];
