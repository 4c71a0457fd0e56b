import {
  type EditPayment,
  EditPaymentSchema,
  type PaymentEditKind,
  type PaymentRow,
} from "#shared/commerce/payments.ts";
import { api } from "#ui/api/endpoints.ts";
import { useWrite } from "#ui/data/writes.ts";
import { correctedText } from "#ui/kit/fields/text-limit.ts";

/** Only receipts and payments to suppliers are edited or deleted. */
export const editKindOf = ({ kind }: Pick<PaymentRow, "kind">): PaymentEditKind =>
  kind === "receipt" ? "receipt" : "supplier_payment";

export function voidPayment({ kind, id, documentId }: PaymentRow, reason: string): Promise<unknown> {
  if (kind === "receipt") return api.receipts.void(id, { reason });
  if (kind === "supplier_payment") return api.payments.voidSupplierPayment(id, { reason });
  return api.payments.voidCollection(id, documentId, { reason });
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
