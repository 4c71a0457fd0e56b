/*
 * Exports an empty list of guide rows, typed like the filled ones.
 */
import type { GuideRow } from "./registry.ts";

export const reportsGuides: GuideRow[] = [];
