import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { windowOf } from "./windows.ts";

interface GstPeriod {
  period: string;
  kind: "month" | "quarter" | "fy";
  from: string;
  to: string;
}

/** A month "2026-09", a quarter "2026-Q2" or a financial year "FY2026-27". */
export function gstPeriod(period: string): GstPeriod {
  const year = Number(/\d{4}/.exec(period)?.[0]);
  const quarter = Number(/-Q(\d)/.exec(period)?.[1]);
  if (period.startsWith("FY")) return { period, kind: "fy", ...months(year, 4, 12) };
  if (quarter) return { period, kind: "quarter", ...months(year, quarter * 3 + 1, 3) };
  return { period, kind: "month", ...months(year, Number(period.slice(5)), 1) };
}

/** A month past December runs on into the next year. */
function months(year: number, month: number, count: number) {
  const day = (shift: number) => new Date(Date.UTC(year, month - 1 + shift, 1)).toISOString().slice(0, 10);
  return { from: day(0), to: addDays(day(count), -1) };
}

/** The month before this one, which is being filed, unless another is asked for. */
export const monthAsked = ({ now, query }: Call) =>
  gstPeriod(query.period ?? windowOf(businessDate(now), { period: "last-month" }, "").from.slice(0, 7));

export function registrationOf({ shop, query }: Call) {
  const registrations = shop.registrations.all().map(({ id, gstin, state, scheme }) => ({
    id,
    gstin,
    state,
    scheme,
  }));
  const registration = registrations.find(({ id }) => id === query.registrationId) ?? registrations[0];
  return { registration, registrations };
}
