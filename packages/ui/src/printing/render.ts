import { queryOptions, useQuery } from "@tanstack/react-query";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { RenderOptions, RenderResult } from "#shared/printing/payloads.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { api } from "#ui/api/endpoints.ts";
import { withOfflineFallback } from "#ui/data/offline-read.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { PRINT_QUERY_KEYS, type PrintDocKind, type PrintDocRef } from "./keys.ts";

type Mirror = Platform["db"];

/** Draws with the counter's own copy. Large, and wanted only while the server is away. */
const localRender = () => import("./local-render.ts");

export function renderOnServer(
  kind: PrintDocKind,
  id: string,
  options?: RenderOptions,
): Promise<RenderResult> {
  if (kind === "estimate") return api.templates.renderEstimate(id, options);
  if (kind === "purchase_order") return api.templates.renderPurchaseOrder(id, options);
  return api.templates.renderInvoice(id, options);
}

export const canRenderLocally = (db: Mirror, kind: PrintDocKind) => db.supported && kind !== "purchase_order";

/** By the shop's server; an invoice or estimate also by the counter while the server is out of reach. */
export async function renderDocument(
  db: Mirror,
  kind: PrintDocKind,
  id: string,
  options?: RenderOptions,
  saved?: BillDetailResponse,
): Promise<RenderResult> {
  const online = () => renderOnServer(kind, id, options);
  if (!canRenderLocally(db, kind)) return online();
  const read = await withOfflineFallback(db, online, async () => {
    const { renderLocalEstimate, renderLocalInvoice } = await localRender();
    return kind === "estimate"
      ? renderLocalEstimate(db, id, options)
      : renderLocalInvoice(db, id, options, saved);
  });
  return read.data;
}

/** A render is kept for a minute, so that printing after a look at the preview does not ask again. */
export const renderQuery = (
  db: Mirror,
  { kind, id, saved }: Pick<PrintDocRef, "kind" | "id" | "saved">,
  options?: RenderOptions,
) =>
  queryOptions({
    queryKey: PRINT_QUERY_KEYS.render(kind, id, options),
    queryFn: () => renderDocument(db, kind, id, options, saved),
    // Just saved, it is no longer what was drawn before: a draft, or the invoice before its correction.
    staleTime: saved ? 0 : 60_000,
    // The cashier is waiting, and asking again rarely helps a refused render.
    retry: false,
  });

export function useDocumentRenderer() {
  const { db } = usePlatform();
  return {
    render: (kind: PrintDocKind, id: string, options?: RenderOptions) =>
      renderDocument(db, kind, id, options),
    renderOfflineBill: async (bill: OfflineBill, options?: RenderOptions) =>
      (await localRender()).renderIssuedBill(db, bill, options),
  };
}

export const useRenderedDocument = (
  { kind, id }: Pick<PrintDocRef, "kind" | "id">,
  options?: RenderOptions,
) => useQuery(renderQuery(usePlatform().db, { kind, id }, options));
