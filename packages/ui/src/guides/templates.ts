import type { GuideRow } from "./registry.ts";

export const templatesGuides: GuideRow[] = [];
