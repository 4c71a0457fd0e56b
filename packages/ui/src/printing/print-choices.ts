import { MAX_PRINT_COPIES } from "#shared/printing/payloads.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import type { PrintDocKind } from "./keys.ts";

export const MIN_PRINT_COPIES = 1;

export const PRINT_TITLE_KEYS: Readonly<Record<PrintDocKind, TextKey>> = {
  invoice: "printing.docInvoice",
  estimate: "printing.docEstimate",
  purchase_order: "printing.docPurchaseOrder",
};

export const clampCopies = (copies: number) => Math.min(MAX_PRINT_COPIES, Math.max(MIN_PRINT_COPIES, copies));

export function parseCopies(typed: string): number {
  const copies = Number.parseInt(typed, 10);
  return Number.isNaN(copies) ? MIN_PRINT_COPIES : clampCopies(copies);
}
