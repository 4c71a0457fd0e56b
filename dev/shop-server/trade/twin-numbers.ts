/*
 * Gathers the invoice prefix, branches, series and till codes in force, has newTwinNumbers hold
 * the change against them, and throws a conflict when that names a twin.
 */
import { type InvoiceNumbering, newTwinNumbers } from "#shared/rules/twin-numbers.ts";
import type { Call } from "../call.ts";
import { conflict } from "../refusal.ts";

/** Refuses what would give two invoices of one GSTIN the same number. */
export function refuseTwinNumbers({ shop, settings }: Call, change: Partial<InvoiceNumbering>): void {
  const now: InvoiceNumbering = {
    prefix: settings.numbering.formats.invoice.prefix,
    branches: shop.branches.all(),
    series: shop.invoiceSeries.all(),
    counterCodes: shop.devices.all().flatMap(({ seriesCode }) => seriesCode || []),
  };
  // Belongs before the change is stored, as now is read from the shop.
  const twins = newTwinNumbers(now, change);
  if (twins)
    throw conflict(
      `Invoices that begin with ${twins} are there already, at a till, a branch or in a series. Choose another code or prefix.`,
    );
}
