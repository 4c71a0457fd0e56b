import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { RenderOptions } from "#shared/printing/payloads.ts";

export type PrintDocKind = "invoice" | "estimate" | "purchase_order";

/** A document that screens hand over to be printed. */
export interface PrintDocRef {
  kind: PrintDocKind;
  id: string;
  /** Names the file and the job; null before the document has one. */
  number: string | null;
  /** The reply that saved an invoice: it prints from that when the line has dropped since. */
  saved?: BillDetailResponse;
}

export const PRINT_QUERY_KEYS = {
  all: ["print"],
  renders: ["print", "render"],
  render: (kind: PrintDocKind, id: string, options: RenderOptions = {}) =>
    [
      "print",
      "render",
      kind,
      id,
      options.format ?? "html",
      options.templateId ?? "default",
      options.thermalWidth ?? "auto",
    ] as const,
  printerConfig: ["print", "printer-config"],
} as const;
