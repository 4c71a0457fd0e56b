import { retiredGuideIds } from "./retired.ts";

export type GuideType = "button" | "input" | "select" | "menu" | "modal" | "panel" | "table" | "nav";

/** What guide texts, support and tests know of one control. */
export interface GuideRow {
  /** "module.screen.control", each in lower case with hyphens. */
  readonly id: string;
  readonly label: string;
  readonly module: string;
  readonly screen: string;
  readonly description: string;
  readonly type: GuideType;
}

/** Marks an element: `<button {...guideId("auth.login.sign-in-btn")}>`. Without an id it stays unmarked. */
export const guideId = (id: string | undefined) => (id === undefined ? {} : { "data-guide-id": id });

/** A control by the last part of its id. */
export type Control = readonly [control: string, type: GuideType, label: string, description: string];

/** Of a table whose columns can be chosen. */
export const columnControls: readonly Control[] = [
  ["columns-btn", "button", "Columns", "Opens the choice of columns."],
  ["columns-panel", "menu", "Columns", "Shows, hides and moves the columns."],
  ["columns-reset", "button", "Reset columns", "Brings the usual columns back."],
];

/** What its ids begin with: "billing.pos". These are also module and screen, unless those are named. */
export type GuidePlace = string | { id: string; module?: string; screen?: string };

/** The rows of one place. */
export function guidesOf(place: GuidePlace, controls: readonly Control[]): GuideRow[] {
  const { id, ...named } = typeof place === "string" ? { id: place } : place;
  return controls.map(([control, ...texts]) => guide(`${id}.${control}`, ...texts, named));
}

/** A single row. */
export function guide(id: string, type: GuideType, label: string, description: string, place: { module?: string; screen?: string } = {}): GuideRow {
  const [module = "", screen = ""] = id.split(".");
  return { id, type, label, description, module, screen, ...place };
}

/** All rows by their id. An id that is given twice, or was given up, must not reach a build. */
export function buildGuideRegistry(rows: Iterable<GuideRow>): ReadonlyMap<string, GuideRow> {
  const registry = new Map<string, GuideRow>();
  for (const row of rows) {
    if (registry.has(row.id)) throw new Error(`Duplicate guide id: ${row.id}`);
    if (retiredGuideIds.has(row.id)) throw new Error(`Retired guide id reused: ${row.id}`);
    registry.set(row.id, row);
  }
  return registry;
}
