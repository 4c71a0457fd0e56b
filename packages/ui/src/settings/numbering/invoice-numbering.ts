import { useBranches } from "#ui/data/branches.ts";
import { useInvoiceSeries } from "#ui/data/invoice-series.ts";
import { useSettings } from "#ui/data/settings.ts";
import { useCounterCodes } from "../devices/queries.ts";

/** How the shop's invoices are numbered now, as far as this person may know. */
export const useInvoiceNumbering = () => ({
  prefix: useSettings().numbering.formats.invoice.prefix,
  branches: useBranches().data?.branches ?? [],
  series: useInvoiceSeries().data ?? [],
  counterCodes: useCounterCodes(),
});
