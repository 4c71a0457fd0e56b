/*
 * Exports an empty list; spreading it leaves the registry unchanged.
 */
import type { GuideRow } from "./registry.ts";

export const expensesGuides: GuideRow[] = [];
