import { useQuery } from "@tanstack/react-query";
import type { MirrorBill } from "#bridge/types.ts";
import {
  type EditReturn,
  type ListReturnsQuery,
  RETURN_REASON_OPTIONS,
  type ReturnableInvoice,
  type ReturnResponse,
} from "#shared/commerce/sales-returns.ts";
import { dayForServer } from "#shared/rules/business-date.ts";
import type { Filters, Items, Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { withRowChanges } from "#ui/kit/record/changes.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useFresh } from "./fresh-record.ts";
import { furtherGoods } from "./further.ts";
import { withOfflineFallback } from "./offline-read.ts";
import type { KeptTry } from "./once-write.ts";
import { type MaybeId, useById, usePages } from "./reads.ts";
import { settleDay } from "./right-day.ts";
import { useSaveOnce, useWrite } from "./writes.ts";

/** The most bills of the counter's own copy that the invoice picker looks through. */
const OFFLINE_RETURNABLE_INVOICE_LIMIT = 50;

export const RETURN_QUERY_KEYS = {
  ofBill: (billId: string) => ["returns", "bill", billId],
  pages: (query: object) => ["returns", "pages", query],
  detail: (id: MaybeId) => ["returns", "detail", id ?? "missing"],
  returnable: (billId: MaybeId, returnId: MaybeId) => [
    "returns",
    "returnable",
    billId ?? "missing",
    returnId ?? null,
  ],
  editability: (id: MaybeId) => ["returns", "editability", id ?? "missing"],
  pickerInvoices: (search: string) => ["returns", "picker", search],
} as const;

/** Returns page by page; the first page says how many there are. */
export const useReturnPages = (query: Filters<ListReturnsQuery>) =>
  usePages(RETURN_QUERY_KEYS.pages(query), (cursor) =>
    api.returns.list({ ...query, withTotal: true, cursor }),
  );

export const useReturn = (id: MaybeId) => useById(RETURN_QUERY_KEYS.detail(id), id, api.returns.get);

/** A return that is about to be changed. */
export const useReturnToEdit = (id: MaybeId) =>
  useFresh(RETURN_QUERY_KEYS.detail(id), () => api.returns.get(id ?? ""), { enabled: Boolean(id) });

/** Every return of a bill, cancelled ones included. */
export const useBillReturns = (billId: string) =>
  useQuery({ queryKey: RETURN_QUERY_KEYS.ofBill(billId), queryFn: () => api.returns.ofBill(billId) });

export const returnItemsOf = ({ data }: { data?: Page<ReturnResponse> | undefined }) => data?.items ?? [];

export const pickerInvoiceFromMirrorBill = (bill: MirrorBill): ReturnableInvoice => ({
  billId: bill.id,
  billNumber: bill.number,
  customerName: bill.customerName,
  invoiceDate: bill.invoiceDate ?? bill.finalizedAt ?? bill.createdAt,
  total: bill.total,
  itemCount: bill.items.length,
});

/** The invoices that can take a return; the counter's own copy cannot tell which were returned whole. */
export function useReturnPickerInvoices(search: string, enabled: boolean) {
  const { db } = usePlatform();
  const filter = search ? { search: soughtText(search) } : {};
  return useQuery({
    queryKey: RETURN_QUERY_KEYS.pickerInvoices(search),
    enabled,
    queryFn: () =>
      withOfflineFallback<Items<ReturnableInvoice>>(
        db,
        () => api.returns.returnableInvoices(filter),
        async () => {
          const bills = await db.bills({ limit: OFFLINE_RETURNABLE_INVOICE_LIMIT, ...filter });
          const issued = bills.filter(({ status }) => status === "finalized");
          return { items: issued.map(pickerInvoiceFromMirrorBill) };
        },
      ),
  });
}

/** What of a bill can still come back; `returnId` is the return that is being edited. */
export const useReturnableLines = (billId: MaybeId, returnId?: MaybeId) =>
  useFresh(
    RETURN_QUERY_KEYS.returnable(billId, returnId),
    () => api.returns.returnable(billId ?? "", returnId),
    { enabled: Boolean(billId) },
  );

/** What may change on a return; it can differ from one minute to the next. */
export const useReturnEditability = (id: MaybeId) =>
  useById(RETURN_QUERY_KEYS.editability(id), id, api.returns.editability, { staleTime: 0 });

type NewReturn = Omit<Parameters<typeof api.returns.create>[0], "idempotencyKey">;

/** `agree` refuses where the return would come to something else than the screen says. */
export function useCreateReturn(agree: () => Promise<void>, kept?: KeptTry) {
  const platform = usePlatform();
  return useSaveOnce({
    async send(goods: NewReturn, idempotencyKey) {
      await settleDay(platform);
      await agree();
      return api.returns.create({ returnDate: dayForServer(), ...goods, idempotencyKey });
    },
    about: ({ billId }) => `return of bill ${billId}`,
    kept,
    nameOf: ({ returnNumber }) => returnNumber,
    further: (saved, again) =>
      furtherGoods(
        "takeBack",
        saved.lines.map(({ billItemId: id, itemName: name, quantity }) => ({ id, name, quantity })),
        again.lines.map(({ billItemId: id, quantity }) => ({ id, quantity })),
      ),
    isOfBranch: true,
  });
}

const linesOf = ({ lines }: ReturnResponse) =>
  lines.map(({ billItemId, quantity }) => ({ billItemId, quantity: formatQty(quantity) }));

/** What another counter edited since the form was opened stays. */
export const useEditReturn = (agree: () => Promise<void>) =>
  useWrite(async ({ before, now }: { before: ReturnResponse; now: EditReturn }) => {
    await agree();
    const stored = await api.returns.get(before.id);
    const storedReason = RETURN_REASON_OPTIONS.find((option) => option === stored.reason);
    return api.returns.edit(before.id, {
      ...now,
      reason: (now.reason === before.reason && storedReason) || now.reason,
      note: now.note === before.note ? stored.note : now.note,
      lines: withRowChanges("billItemId", linesOf(stored), linesOf(before), now.lines),
    });
  });
