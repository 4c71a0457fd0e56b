import type { TrendGrain } from "#shared/reports/dashboards.ts";
import { addDays } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import type { BillRow } from "../store.ts";
import { billsBetween, grouped, hourOf } from "./sales-figures.ts";
import { daysBetween, type Window } from "./windows.ts";

const DAY = 86_400_000;

export interface Sales {
  window: Window;
  bills: BillRow[];
  /** Of the period that this one is compared with, as far as this one has come. */
  before: BillRow[];
  wholeBefore: BillRow[];
}

/** A day that is not over is held against the same hours of the day before. */
export function salesIn(call: Call, window: Window): Sales {
  const wholeBefore = billsBetween(call, window.previousFrom, window.previousTo);
  const isUntilNow = window.partial && window.from === window.to;
  const until = call.now.getTime() - DAY;
  return {
    window,
    bills: billsBetween(call, window.from, window.to),
    wholeBefore,
    before: isUntilNow
      ? wholeBefore.filter((bill) => Date.parse(bill.finalizedAt ?? bill.createdAt) <= until)
      : wholeBefore,
  };
}

/** More days than this are too many points: they are shown by the month. */
const MOST_DAYS = 62;

export const daysIn = (from: string, to: string) => daysBetween(from, to) + 1;

export function grainOf({ from, to }: Window): TrendGrain {
  if (from === to) return "hour";
  return daysIn(from, to) > MOST_DAYS ? "month" : "day";
}

const hourLabel = (day: string, hour: number) => `${day}T${String(hour).padStart(2, "0")}`;

function labelOf(bill: BillRow, grain: TrendGrain): string {
  const day = bill.invoiceDate ?? "";
  if (grain === "hour") return hourLabel(day, hourOf(bill));
  return grain === "day" ? day : day.slice(0, 7);
}

function labelsOf(from: string, to: string, grain: TrendGrain): string[] {
  if (grain === "hour") return Array.from({ length: 24 }, (_, hour) => hourLabel(from, hour));
  const days = Array.from({ length: daysIn(from, to) }, (_, day) => addDays(from, day));
  return grain === "day" ? days : [...new Set(days.map((day) => day.slice(0, 7)))];
}

export interface Bucket {
  label: string;
  bills: BillRow[];
}

/** The bills of each hour, day or month, and those at the same places of the period before. */
export function bucketsOf({ window, bills, wholeBefore }: Sales): { now: Bucket[]; previous: Bucket[] } {
  const grain = grainOf(window);
  const fill = (rows: BillRow[], from: string, to: string) => {
    const found = new Map(
      grouped(rows, (bill) => labelOf(bill, grain)).map((group) => [group.key, group.bills]),
    );
    return labelsOf(from, to, grain).map((label) => ({ label, bills: found.get(label) ?? [] }));
  };
  const now = fill(bills, window.from, window.to);
  return { now, previous: fill(wholeBefore, window.previousFrom, window.previousTo).slice(0, now.length) };
}
