import { useQuery } from "@tanstack/react-query";
import {
  type EditPayment,
  EditPaymentSchema,
  type ListPaymentsQuery,
  type PaymentEditKind,
  type PaymentRow,
} from "#shared/commerce/payments.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePages } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { correctedText } from "#ui/kit/fields/text-limit.ts";

export const paymentQueryKeys = {
  all: ["accounting", "payments"],
  list: (filter: object) => ["accounting", "payments", filter],
  editability: (kind: PaymentEditKind, id: string) => ["accounting", "payments", "editability", kind, id],
} as const;

export const usePaymentsList = (filter: Filters<Omit<ListPaymentsQuery, "cursor">>) =>
  usePages(paymentQueryKeys.list(filter), (cursor) => api.payments.list({ ...filter, cursor }));

/** Read anew each time: it says what the payment may become now. */
export const usePaymentEditability = (kind: PaymentEditKind, id: string) =>
  useQuery({
    queryKey: paymentQueryKeys.editability(kind, id),
    staleTime: 0,
    queryFn: () => api.payments.editability(kind, id),
  });

/** Only receipts and payments to suppliers are edited or deleted. */
export const editKindOf = ({ kind }: Pick<PaymentRow, "kind">): PaymentEditKind =>
  kind === "receipt" ? "receipt" : "supplier_payment";

export function voidPayment({ kind, id }: PaymentRow, reason: string): Promise<unknown> {
  if (kind === "receipt") return api.receipts.void(id, { reason });
  if (kind === "supplier_payment") return api.payments.voidSupplierPayment(id, { reason });
  return api.payments.voidCollection(id, { reason });
}

export const removePayment = (row: PaymentRow, reason: string): Promise<unknown> =>
  api.payments.remove(editKindOf(row), row.id, { reason });

/** A payment is edited whole: what was not changed here goes back as it stands by now, or a colleague's edit is undone. */
export const useEditPayment = () =>
  useWrite(async ({ row, changes }: { row: PaymentRow; changes: Partial<EditPayment> }) => {
    const kind = editKindOf(row);
    const { amount, method, reference, note } = await api.payments.editability(kind, row.id);
    const { note: typed = note, ...changed } = changes;
    const noted = correctedText(EditPaymentSchema, "note", note, typed ?? "");
    return api.payments.edit(kind, row.id, { amount, method, reference, ...changed, ...noted });
  });
