import type { Lookups } from "#ui/goods/lookups.ts";
import type { BillToPay } from "../controls/use-bill-payment.tsx";
import type { useBillSave } from "../save/use-bill-save.ts";
import type { BillWork } from "./use-bill-work.ts";
import type { OpenBillState } from "./use-open-bill.ts";

/** What is to be paid on a billing screen, and how it is saved. */
export const billToPay = (
  { id, docType, issued, saved, lines, charges }: OpenBillState,
  { checks, totals, policy }: BillWork,
  save: ReturnType<typeof useBillSave>,
  lookups: Lookups,
) =>
  ({
    ...checks,
    billId: id,
    total: totals.total,
    busy: save.busy,
    lookups,
    onSave: save.save,
    onSaveDraft: policy.allowSaveDraft && !issued ? save.saveDraft : undefined,
    docType,
    saved,
    defaultFullyPaid: policy.defaultFullyPaid,
    paymentEntry: policy.paymentEntry,
    edit: save.editPayments,
    hasWork: lines.length > 0 || charges.length > 0,
  }) satisfies Omit<BillToPay, "onDiscard">;
