/*
 * Exports an empty list, which contributes nothing to the registry.
 */
import type { GuideRow } from "./registry.ts";

export const itemsGuides: GuideRow[] = [];
