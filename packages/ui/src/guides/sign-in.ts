import type { GuideRow } from "./registry.ts";

export const signInGuides: GuideRow[] = [];
