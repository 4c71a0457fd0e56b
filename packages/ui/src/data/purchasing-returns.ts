import { useQuery } from "@tanstack/react-query";
import type {
  ListPurchaseReturnsQuery,
  PurchaseReturnListItem,
  PurchaseReturnResponse,
} from "#shared/commerce/purchase-returns.ts";
import type { Filters, Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { changedFields, withRowChanges } from "#ui/kit/record/changes.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { useFresh } from "./fresh-record.ts";
import { furtherGoods } from "./further.ts";
import { readOf } from "./reads.ts";
import { useSaveOnce, useWrite } from "./writes.ts";

/** Servers answer with the rows alone, or with a page of them. */
const rowsOf = (answer: Page<PurchaseReturnListItem> | PurchaseReturnListItem[]) =>
  "items" in answer ? answer.items : answer;

export const usePurchaseReturns = (filter: Filters<ListPurchaseReturnsQuery>) =>
  useQuery({ ...readOf(api.purchaseReturns.list, filter), select: rowsOf });

/** Every debit note on a delivery, cancelled ones included. */
export const useDeliveryReturns = (receiptId: string, enabled: boolean) =>
  useQuery({ ...readOf(api.purchaseReturns.ofReceipt, receiptId), enabled, select: rowsOf });

/** A debit note to change, and what stands against that. */
export const useFreshPurchaseReturn = (id: string) =>
  useFresh({
    queryKey: ["purchaseReturns", "to-edit", id],
    queryFn: async () => {
      const [goods, editability] = await Promise.all([
        api.purchaseReturns.get(id),
        api.purchaseReturns.editability(id),
      ]);
      return { goods, editability };
    },
  });

type NewReturn = Omit<Parameters<typeof api.purchaseReturns.create>[0], "idempotencyKey">;

export const useCreatePurchaseReturn = () =>
  useSaveOnce<NewReturn, PurchaseReturnResponse>({
    about: ({ purchaseReceiptId }) => `debit note on ${purchaseReceiptId}`,
    send: (goods, idempotencyKey) => api.purchaseReturns.create({ ...goods, idempotencyKey }),
    isKeyed: true,
    nameOf: ({ returnNumber }) => returnNumber,
    further: (saved, again) =>
      furtherGoods(
        "sendBack",
        saved.lines.map(({ purchaseReceiptLineId: id, name, quantity }) => ({ id, name, quantity })),
        again.lines.map(({ purchaseReceiptLineId: id, quantity }) => ({ id, quantity })),
      ),
    isOfBranch: true,
  });

/** What can be edited of a debit note. */
export const editOf = ({ returnDate, reason, note, lines }: PurchaseReturnResponse) => ({
  ...{ returnDate, reason, note: note ?? "" },
  lines: lines.map(({ purchaseReceiptLineId, quantity }) => ({
    purchaseReceiptLineId,
    quantity: formatQty(quantity),
  })),
});
type Edit = ReturnType<typeof editOf>;

/** What another counter edited since the form was opened stays. All of it is sent: a note left out would be taken away. */
export const useEditPurchaseReturn = () =>
  useWrite(async ({ id, before, now }: { id: string; before: Edit; now: Edit }) => {
    const { lines, ...stored } = editOf(await api.purchaseReturns.get(id));
    return api.purchaseReturns.edit(id, {
      ...stored,
      ...changedFields(before, now),
      lines: withRowChanges("purchaseReceiptLineId", lines, before.lines, now.lines),
    });
  });
