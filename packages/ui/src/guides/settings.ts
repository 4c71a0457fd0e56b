import type { GuideRow } from "./registry.ts";

export const settingsGuides: GuideRow[] = [];
