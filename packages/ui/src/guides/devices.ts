import type { GuideRow } from "./registry.ts";

export const devicesGuides: GuideRow[] = [];
