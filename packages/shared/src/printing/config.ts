import { z } from "zod";

export const PRINTER_CONNECTIONS = ["system", "network"] as const;
export const THERMAL_WIDTHS = ["58mm", "80mm"] as const;
export const SHEET_PAPERS = ["a4", "a5"] as const;
export const PRINTER_PAPERS = [...THERMAL_WIDTHS, ...SHEET_PAPERS] as const;
export type ThermalWidth = (typeof THERMAL_WIDTHS)[number];
export type PrinterPaper = (typeof PRINTER_PAPERS)[number];

export const DEFAULT_PRINTER_PORT = 9100;
export const MAX_PRINTERS = 20;
const MAX_LABEL = 80;

export const PrinterEntrySchema = z.object({
  /** "sys:" and the queue's name, or "net:" and a random UUID. */
  id: z.string().trim().min(1).max(240),
  connection: z.enum(PRINTER_CONNECTIONS),
  label: z.string().trim().min(1).max(MAX_LABEL),
  /** The system's print queue. */
  device: z.string().trim().max(200).nullable(),
  /** A network printer's name or address. */
  host: z.string().trim().max(255).nullable(),
  port: z.int().min(1).max(65535),
  paper: z.enum(PRINTER_PAPERS),
});
export type PrinterEntry = z.infer<typeof PrinterEntrySchema>;

/** The printers of one counter. A role counts only while its id names a printer that fits it. */
export const PrinterConfigSchema = z.object({
  printers: z.array(PrinterEntrySchema).max(MAX_PRINTERS),
  receiptsPrinterId: z.string().nullable(),
  documentsPrinterId: z.string().nullable(),
  /** Kept for the shop; no print opens the drawer by itself. */
  openDrawerOnFinalize: z.boolean(),
  autoPrintOnFinalize: z.boolean(),
  /** False: the counter asks for the printer on every sheet document. */
  pageSilent: z.boolean(),
});
export type PrinterConfig = z.infer<typeof PrinterConfigSchema>;

export const DEFAULT_PRINTER_CONFIG: PrinterConfig = {
  printers: [],
  receiptsPrinterId: null,
  documentsPrinterId: null,
  openDrawerOnFinalize: false,
  autoPrintOnFinalize: true,
  pageSilent: true,
};

export type PrinterRole = "receipts" | "documents";

export function isRollPaper(paper: PrinterPaper): paper is ThermalWidth {
  return paper === "58mm" || paper === "80mm";
}

export function isEntryReady({ connection, host, device }: PrinterEntry): boolean {
  return Boolean(connection === "network" ? host : device);
}

/** The role a printer can take. A sheet printer gets its jobs through the system's queue only. */
export function printerRoleFor({ paper, connection }: PrinterEntry): PrinterRole | null {
  if (isRollPaper(paper)) return "receipts";
  return connection === "system" ? "documents" : null;
}

export function findPrinter(config: PrinterConfig, id: string | null): PrinterEntry | null {
  return (id && config.printers.find((entry) => entry.id === id)) || null;
}

export function receiptPrinter(config: PrinterConfig): PrinterEntry | null {
  const entry = findPrinter(config, config.receiptsPrinterId);
  return entry && printerRoleFor(entry) === "receipts" ? entry : null;
}

export function receiptWidth(config: PrinterConfig): ThermalWidth {
  const paper = receiptPrinter(config)?.paper;
  return paper && isRollPaper(paper) ? paper : "80mm";
}

export function documentsDevice(config: PrinterConfig): string | null {
  const entry = findPrinter(config, config.documentsPrinterId);
  return entry && printerRoleFor(entry) === "documents" ? entry.device : null;
}

/** A receipt can go out. */
export function isPrintable(config: PrinterConfig): boolean {
  const entry = receiptPrinter(config);
  return entry !== null && isEntryReady(entry);
}

export function printerRoleOf(config: PrinterConfig, id: string): PrinterRole | null {
  if (config.receiptsPrinterId === id) return "receipts";
  return config.documentsPrinterId === id ? "documents" : null;
}

function putPrinter(config: PrinterConfig, entry: PrinterEntry): PrinterConfig {
  const printers = findPrinter(config, entry.id)
    ? config.printers.map((known) => (known.id === entry.id ? entry : known))
    : [...config.printers, entry];
  return { ...config, printers };
}

/** Takes every role from the printer but the one it may keep. */
function keepOnlyRole(config: PrinterConfig, id: string, role: PrinterRole | null): PrinterConfig {
  const { receiptsPrinterId, documentsPrinterId } = config;
  return {
    ...config,
    receiptsPrinterId: receiptsPrinterId === id && role !== "receipts" ? null : receiptsPrinterId,
    documentsPrinterId: documentsPrinterId === id && role !== "documents" ? null : documentsPrinterId,
  };
}

export function upsertPrinterEntry(config: PrinterConfig, entry: PrinterEntry): PrinterConfig {
  return keepOnlyRole(putPrinter(config, entry), entry.id, printerRoleFor(entry));
}

export function assignPrinterRole(
  config: PrinterConfig,
  entry: PrinterEntry,
  role: PrinterRole | null,
): PrinterConfig {
  const changed = keepOnlyRole(upsertPrinterEntry(config, entry), entry.id, role);
  if (role === "receipts") return { ...changed, receiptsPrinterId: entry.id };
  if (role === "documents") return { ...changed, documentsPrinterId: entry.id };
  return changed;
}

export function removePrinterEntry(config: PrinterConfig, id: string): PrinterConfig {
  const printers = config.printers.filter((entry) => entry.id !== id);
  return keepOnlyRole({ ...config, printers }, id, null);
}

export const systemPrinterId = (name: string) => `sys:${name}`;

function systemPrinterEntry(name: string, displayName: string, paper: PrinterPaper): PrinterEntry {
  return {
    id: systemPrinterId(name),
    connection: "system",
    // The system allows longer names than a label; a printer must not be refused for that.
    label: (displayName.trim() || name).slice(0, MAX_LABEL),
    device: name,
    host: null,
    port: DEFAULT_PRINTER_PORT,
    paper,
  };
}

/** A counter's first roll printer, known by its name: what it prints are receipts. Null for any other. */
export function firstRollPrinter(config: PrinterConfig, name: string, label = name): PrinterEntry | null {
  const entry =
    findPrinter(config, systemPrinterId(name)) ??
    systemPrinterEntry(name, label, guessPaperFromName(`${name} ${label}`));
  return isRollPaper(entry.paper) && !receiptPrinter(config) ? entry : null;
}

/** The answer of a printer picker whose choice is to be remembered. */
export function rememberDocumentsPrinter(config: PrinterConfig, name: string, label = name): PrinterConfig {
  const roll = firstRollPrinter(config, name, label);
  if (roll) return assignPrinterRole(config, roll, "receipts");
  const known = findPrinter(config, systemPrinterId(name)) ?? systemPrinterEntry(name, label, "a4");
  const entry: PrinterEntry = isRollPaper(known.paper) ? { ...known, paper: "a4" } : known;
  return { ...putPrinter(config, entry), documentsPrinterId: entry.id, pageSilent: true };
}

export function guessPaperFromName(text: string): PrinterPaper {
  // Queue names hold underscores where people write blanks.
  const words = text.toLowerCase().replaceAll("_", " ");
  if (/\b58( ?mm)?\b/.test(words)) return "58mm";
  return /thermal|receipt|\bpos\b|tm-?[a-z]?\d|\b80 ?mm\b|xprinter|tvs|epson tm/.test(words) ? "80mm" : "a4";
}

/** A print queue of the computer. */
export interface SystemPrinter {
  name: string;
  displayName: string;
  isDefault: boolean;
}

export interface PrinterRow {
  entry: PrinterEntry;
  /** The shop has set it up. */
  saved: boolean;
  /** The computer lists it. */
  installed: boolean;
  osDefault: boolean;
}

/** The computer's printers, then those that only the counter knows. */
export function mergeInstalledPrinters(
  config: PrinterConfig,
  printers: readonly SystemPrinter[],
): PrinterRow[] {
  const installed = printers.map(({ name, displayName, isDefault }): PrinterRow => {
    const known = findPrinter(config, systemPrinterId(name));
    const paper = guessPaperFromName(`${name} ${displayName}`);
    return {
      entry: known ?? systemPrinterEntry(name, displayName, paper),
      saved: known !== null,
      installed: true,
      osDefault: isDefault,
    };
  });
  const listed = new Set(installed.map(({ entry }) => entry.id));
  const others = config.printers.filter(({ id }) => !listed.has(id));
  return [
    ...installed,
    ...others.map((entry) => ({ entry, saved: true, installed: false, osDefault: false })),
  ];
}
