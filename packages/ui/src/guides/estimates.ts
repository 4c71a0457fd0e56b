/*
 * Exports an empty list, so the catalog's spread adds no rows.
 */
import type { GuideRow } from "./registry.ts";

export const estimatesGuides: GuideRow[] = [];
