/*
 * Stores the printer configuration as JSON under one meta key, checked against the schema both on
 * writing and on reading.
 */
import type { Database } from "better-sqlite3";
import { readMeta, writeMeta } from "#main/mirror/meta.ts";
import { DEFAULT_PRINTER_CONFIG, type PrinterConfig, PrinterConfigSchema } from "#shared/printing/config.ts";

export const PRINTER_META_KEY = "printer_config";

/** A damaged configuration reads as none, so that the counter can be set up again. */
export function readPrinterConfig(db: Database): PrinterConfig {
  const stored = readMeta(db, PRINTER_META_KEY);
  if (stored === null) return DEFAULT_PRINTER_CONFIG;
  try {
    // Broken JSON and a schema mismatch both end in the catch below.
    return PrinterConfigSchema.parse(JSON.parse(stored));
  } catch {
    return DEFAULT_PRINTER_CONFIG;
  }
}

export function writePrinterConfig(db: Database, config: unknown): PrinterConfig {
  // Throws before `writeMeta`, so a refused configuration leaves the stored one in place.
  const accepted = PrinterConfigSchema.parse(config);
  writeMeta(db, PRINTER_META_KEY, JSON.stringify(accepted));
  return accepted;
}
