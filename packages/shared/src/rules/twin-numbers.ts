import type { Branch } from "#shared/commerce/branches.ts";
import type { InvoiceSeries } from "#shared/commerce/invoice-series.ts";

/** All that stands in the invoice numbers of a shop before the year. */
export interface InvoiceNumbering {
  /** Of the standard series. */
  prefix: string;
  branches: readonly Pick<Branch, "id" | "registrationId" | "invoiceCode">[];
  series: readonly Pick<InvoiceSeries, "branchId" | "prefix">[];
  /** Of counters that are switched off, too: their invoices stay in the books. */
  counterCodes: readonly string[];
}

/**
 * What invoices begin with that would carry the same numbers under one GSTIN. A branch coded A numbers as the counter A of a
 * branch without a code does: "I-A".
 */
export function twinNumbers({ prefix, branches, series, counterCodes }: InvoiceNumbering): string[] {
  const known = new Set<string>();
  const twins = new Set<string>();
  for (const { id, registrationId, invoiceCode } of branches) {
    const own = series.filter(({ branchId }) => branchId === id).map((one) => one.prefix);
    for (const first of [prefix, ...own]) {
      for (const counter of ["", ...counterCodes]) {
        const start = [first, invoiceCode, counter].filter(Boolean).join("-");
        const underGstin = `${registrationId} ${start}`;
        if (known.has(underGstin)) twins.add(start);
        known.add(underGstin);
      }
    }
  }
  return [...twins];
}

/** The first twins that a change would bring. Those that a shop has already keep nobody from another change. */
export function newTwinNumbers(now: InvoiceNumbering, change: Partial<InvoiceNumbering>): string | null {
  const before = twinNumbers(now);
  return twinNumbers({ ...now, ...change }).find((start) => !before.includes(start)) ?? null;
}
