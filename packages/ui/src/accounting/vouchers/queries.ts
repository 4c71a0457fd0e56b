import type { VoucherCreateInputSchema, VoucherType } from "#shared/accounting/vouchers.ts";
import type { Sent } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAccountingWrite } from "#ui/data/accounting.ts";
import { usePayCommission } from "#ui/data/commission.ts";
import type { Change } from "#ui/data/writes.ts";
import { useRecordSupplierPayment } from "#ui/payments/pay-supplier-modal.tsx";
import { useCreateReceipt } from "#ui/sales/receipts/queries.ts";
import type { VoucherPlan } from "./plan.ts";

type VoucherHeader = Omit<Sent<typeof VoucherCreateInputSchema>, "lines" | "type"> & { type: VoucherType };

/** Writes whatever the voucher turned out to be. */
export function useVoucherWrites() {
  const createReceipt = useCreateReceipt();
  const paySupplier = useRecordSupplierPayment();
  const payCommission = usePayCommission();
  const createVoucher = useAccountingWrite(api.accounting.createVoucher);
  const editVoucher = useAccountingWrite(({ id, input }: Change<typeof api.accounting.editVoucher>) =>
    api.accounting.editVoucher(id, input),
  );
  const writes = [createReceipt, paySupplier, payCommission, createVoucher, editVoucher];

  /** The number of what was written; a commission payout has none. */
  async function write(plan: VoucherPlan, header: VoucherHeader, editedId: string | null) {
    if (plan.kind === "receipt") return (await createReceipt.mutateAsync(plan.input)).receiptNumber;
    if (plan.kind === "supplierPayment") {
      const { supplierId: id, input } = plan;
      return (await paySupplier.mutateAsync({ id, input })).paymentNumber;
    }
    if (plan.kind === "commission") {
      await payCommission.mutateAsync(plan.input);
      return null;
    }
    const { lines } = plan;
    if (!editedId) return (await createVoucher.mutateAsync({ ...header, lines })).number;
    const { narration, idempotencyKey } = header;
    const input = { narration, lines, idempotencyKey };
    return (await editVoucher.mutateAsync({ id: editedId, input })).number;
  }

  return { write, isPending: writes.some((one) => one.isPending) };
}
