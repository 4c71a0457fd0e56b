import type { GuideRow } from "./registry.ts";

export const salesReturnsGuides: GuideRow[] = [];
