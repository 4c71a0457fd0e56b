/*
 * Joins the five groups of reports into one lookup by id; if two groups used the same id, the
 * later would win.
 */
import { bookReports } from "./books.ts";
import { profitReports } from "./profit.ts";
import { purchaseReports } from "./purchases.ts";
import type { Report } from "./report.ts";
import { salesReports } from "./sales.ts";
import { stockReports } from "./stock.ts";

export const reportById: ReadonlyMap<string, Report> = new Map(
  Object.entries({ ...salesReports, ...profitReports, ...stockReports, ...purchaseReports, ...bookReports }),
);
