import {
  assignPrinterRole,
  type PrinterConfig,
  type PrinterEntry,
  PrinterEntrySchema,
  type ThermalWidth,
  upsertPrinterEntry,
} from "#shared/printing/config.ts";

/** A network printer as it is typed. */
export interface NetworkPrinterForm {
  label: string;
  host: string;
  port: string;
  paper: ThermalWidth;
}

/** Null while something is missing or wrong. */
export function networkPrinterFrom(form: NetworkPrinterForm, id: string): PrinterEntry | null {
  const port = /^\s*\d+\s*$/.test(form.port) ? Number(form.port) : 0;
  const read = PrinterEntrySchema.safeParse({ ...form, id, connection: "network", device: null, port });
  return read.success && read.data.host ? read.data : null;
}

/** The first network printer of a counter prints its receipts. */
export function withNetworkPrinter(config: PrinterConfig, entry: PrinterEntry): PrinterConfig {
  const changed = upsertPrinterEntry(config, entry);
  return changed.receiptsPrinterId ? changed : assignPrinterRole(changed, entry, "receipts");
}
