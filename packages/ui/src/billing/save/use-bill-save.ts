import { useNavigate } from "react-router";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { OfflineBill, OfflineDocumentDetails } from "#shared/sync/offline-documents.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { estimateValidTillDefault } from "#ui/data/billing-rules.ts";
import { useCreateCustomer } from "#ui/data/customers.ts";
import { useCreateEstimate, useUpdateEstimate } from "#ui/data/estimates.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { CartTotals } from "../cart/totals.ts";
import type { PosDocType } from "../constants.ts";
import type { EditRef, EstimateRef } from "../tabs/bill-tab.ts";
import { useSaving } from "./in-flight.ts";
import { buildOfflineEstimatePayload } from "./offline.ts";
import { type BillContent, documentRequest, estimateRequest, seriesField } from "./requests.ts";
import { useEditedBillSubmit } from "./use-edited-bill-submit.tsx";
import { convertedFrom, useOfflineInput } from "./use-offline-input.ts";
import { type BillOrder, useSaveRoad } from "./use-save-road.ts";
import { useSaveRun } from "./use-save-run.ts";

/** Prints saved bills. It tells of its own failures: a bill is saved whether it prints or not. */
export interface BillPrinter {
  /** Whether a bill is printed when the cashier did not say. */
  auto: boolean;
  print(bill: { kind: "invoice"; id: string; number: string | null }): Promise<unknown>;
  printOfflineBill(bill: OfflineBill): Promise<unknown>;
}

export interface BillToSave extends BillContent {
  totals: CartTotals;
  offlineDocument: OfflineDocumentDetails | null;
  /** "" for the branch's default series, "standard" for the standard one, else a series' id. */
  invoiceSeries?: string;
  whatsapp: boolean;
  docType?: PosDocType;
  validUntil?: string;
  estimate?: EstimateRef | null;
  draftId?: string | null;
  editRef?: EditRef | null;
  redeemPoints?: number;
}

export interface SaveCallbacks {
  /** The bill is saved: clear the one that was on the screen when the save began. */
  onSaved: () => void;
  onDraftSaved?: () => void;
  onShare: (bill: BillDetailResponse) => void;
}

/**
 * Turns the bill on the screen into a document: an invoice, an estimate, a draft or the correction of an issued
 * invoice. A bill that could not be saved stays on the screen as it was.
 */
export function useBillSave(bill: BillToSave, printer: BillPrinter, callbacks: SaveCallbacks) {
  const { lines, party, invoiceSeries = "", docType = "invoice", redeemPoints = 0 } = bill;
  const { estimate = null, draftId = null, editRef = null } = bill;
  const { onSaved, onDraftSaved = onSaved, onShare } = callbacks;

  const navigate = useNavigate();
  const { offlineBilling } = usePlatform();
  const policy = useBillingPolicy();
  const registersWalkIns = useSettingsBundle().data?.billing.autoRegisterWalkIn ?? true;
  const { run, refuse, confirm } = useSaveRun(lines);
  const offlineInput = useOfflineInput();
  const { send, issueBill, saveDraftBill } = useSaveRoad();
  const { mutateAsync: createEstimate } = useCreateEstimate();
  const { mutateAsync: updateEstimate } = useUpdateEstimate();
  const { mutateAsync: createCustomer } = useCreateCustomer();
  const edited = useEditedBillSubmit(editRef, bill.totals.total);
  const busy = useSaving();

  const print = (saved: BillDetailResponse) => {
    void printer.print({ kind: "invoice", id: saved.id, number: saved.billNumber }).catch(() => {});
  };

  const soldOffline = (payments: readonly PaymentInput[]) =>
    offlineInput({
      lines,
      party,
      salespersonId: bill.salespersonId,
      totals: bill.totals,
      roundOff: bill.roundOff,
      notes: bill.notes ?? "",
      estimate,
      payments,
      document: bill.offlineDocument,
      invoiceSeries,
    });

  const order = (payments: readonly PaymentInput[]): BillOrder => ({
    request: {
      ...documentRequest(bill, draftId === null),
      ...(convertedFrom(estimate) && { convertedFromEstimateId: convertedFrom(estimate) }),
      ...seriesField(invoiceSeries),
      redeemPoints,
    },
    draftId,
    lines,
    charges: bill.charges,
    redeemPoints,
    offline: () => soldOffline(payments),
  });

  async function saveEdit(payments: readonly PaymentInput[], prints: boolean) {
    const saved = await edited.submit(documentRequest(bill, false), payments);
    if (!saved) return;
    confirm("billing.edit.saved", saved.billNumber);
    if (prints) print(saved);
    onSaved();
  }

  async function saveEstimate() {
    const editId = estimate?.purpose === "edit" ? estimate.id : null;
    const request = estimateRequest(bill, editId === null);
    if (editId) {
      const { estimateNumber } = await updateEstimate({
        id: editId,
        input: { ...request, ...(bill.validUntil && { validUntil: bill.validUntil }) },
      });
      confirm("billing.invoice.estimateUpdated", estimateNumber);
    } else {
      const validUntil = bill.validUntil || estimateValidTillDefault(policy);
      const saved = await send(() => createEstimate({ ...request, validUntil }), {
        lines,
        charges: bill.charges,
        handOver: () =>
          offlineBilling.createEstimate(buildOfflineEstimatePayload(soldOffline([]), validUntil)),
      });
      if (saved.where === "nowhere") return refuse(saved.reason);
      const number = saved.where === "server" ? saved.document.estimateNumber : saved.document.number.number;
      confirm("billing.invoice.estimateSaved", number);
    }
    onSaved();
    void navigate(ESTIMATE_ROUTES.list);
  }

  async function saveInvoice(payments: readonly PaymentInput[], prints: boolean) {
    const saved = await issueBill(order(payments), payments);
    if (saved.where === "nowhere") {
      if (saved.issued && prints) print(saved.issued);
      return refuse(saved.reason);
    }
    if (saved.where === "counter") {
      confirm("billing.offline.saved", saved.document.number.number);
      if (prints) void printer.printOfflineBill(saved.document).catch(() => {});
      return onSaved();
    }
    const issued = saved.document;
    confirm("billing.pos.saved", issued.billNumber);
    if (prints) print(issued);
    if (bill.whatsapp && issued.status === "finalized") onShare(issued);
    onSaved();
    registerWalkIn();
  }

  /** The next sale does not wait for it, and nobody is told when it fails: the bill has what it needs. */
  function registerWalkIn() {
    const phone = party.phone.trim();
    if (!registersWalkIns || party.customerId !== null || phone.length !== 10) return;
    void createCustomer({ name: party.name.trim() || phone, phone }).catch(() => {});
  }

  const save = (payments: readonly PaymentInput[], { print: prints = printer.auto } = {}) =>
    run(() => {
      if (editRef) return saveEdit(payments, prints);
      return docType === "estimate" ? saveEstimate() : saveInvoice(payments, prints);
    }, "common.errorGeneric");

  const saveDraft = () =>
    run(async () => {
      const saved = await saveDraftBill(order([]));
      if (saved.where === "nowhere") return refuse(saved.reason);
      if (saved.where === "server") confirm("billing.draft.saved", saved.document.draftNumber);
      else confirm("billing.draft.savedOffline", saved.document.number.number);
      onDraftSaved();
    }, "billing.draft.saveFailed");

  return { save, saveDraft, busy, editModal: edited.modal, editPayments: edited.payments };
}
