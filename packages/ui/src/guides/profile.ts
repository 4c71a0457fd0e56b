import type { GuideRow } from "./registry.ts";

export const profileGuides: GuideRow[] = [];
