import { type GuideRow, type GuideType, guide } from "./registry.ts";

/** Rows of one report: the middle of their ids, and the screen that they stand on. */
export const reportRows = (
  part: string,
  screen: string,
  rows: readonly (readonly [control: string, type: GuideType, label: string, description: string])[],
): GuideRow[] =>
  rows.map(([control, type, label, description]) =>
    guide(`reports.${part}.${control}`, type, label, description, { screen }),
  );
