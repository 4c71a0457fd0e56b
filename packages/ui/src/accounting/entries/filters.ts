/*
 * Gives the shape of the journal entry filters and their defaults, in which the invoice series has
 * its own marker for "all".
 */
import type { JournalOrigin } from "#shared/accounting/journal-sources.ts";
import type { VoucherType } from "#shared/accounting/vouchers.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";

/** Empty for any. */
export interface JournalEntryFilters {
  origin: JournalOrigin | "";
  voucherType: VoucherType | "";
  invoiceSeries: string;
}

export const JOURNAL_ENTRY_FILTER_DEFAULTS: JournalEntryFilters = {
  origin: "",
  voucherType: "",
  invoiceSeries: ALL_INVOICE_SERIES,
};
