/*
 * Gives the invoice editor its actions for saving a document or keeping it as a draft. A save goes
 * one of three ways: a change of an existing bill, an estimate, or a new bill, which may end on
 * the server, at the counter or nowhere. Each way runs inside one shared runner, which also gets
 * the text for a failure. On success the message comes first, then the print where one was asked
 * for, and last the callback that lets the editor go; a refusal calls neither callback.
 */
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { useCreateEstimate, useUpdateEstimate } from "#ui/data/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import type { CartTotals } from "../cart/totals.ts";
import { offlineDetails, useBillCustomFields } from "../cart/use-bill-details.ts";
import type { OpenBill } from "../open-bill/open-bill.ts";
import { useSaving } from "../save/in-flight.ts";
import { seriesField } from "../save/requests.ts";
import type { BillPrinter } from "../save/use-bill-save.ts";
import { useEditedBillSubmit } from "../save/use-edited-bill-submit.tsx";
import { convertedFrom, useOfflineInput } from "../save/use-offline-input.ts";
import { type BillOrder, useSaveRoad } from "../save/use-save-road.ts";
import { useSaveRun } from "../save/use-save-run.ts";
import { type InvoiceContent, invoiceRequest } from "./requests.ts";

export interface InvoiceToSave extends InvoiceContent {
  bill: OpenBill;
  totals: CartTotals;
  /** Until when it is to be paid, or the estimate stands. */
  dueDate: string;
  redeemPoints: number;
  /** Whether it is sent to the customer afterwards. */
  shares: boolean;
}

interface AfterInvoice {
  /** The document is saved: the editor is done with it, and this list shows it. */
  onSaved: (list: string) => void;
  /** As `onSaved`, once the bill was sent. */
  onShare: (bill: BillDetailResponse) => void;
}

/** Saves the document of the invoice editor on the road that every billing screen takes. */
export function useInvoiceSave(invoice: InvoiceToSave, printer: BillPrinter, after: AfterInvoice) {
  const { bill, details, totals, dueDate, redeemPoints } = invoice;
  const { lines, charges, edit, draft, estimate = null, invoiceSeries } = bill;
  const { run, refuse, confirm } = useSaveRun(lines);
  const { issueBill, saveDraftBill } = useSaveRoad();
  const offlineInput = useOfflineInput();
  const billFields = useBillCustomFields();
  const { mutateAsync: createEstimate } = useCreateEstimate();
  const { mutateAsync: updateEstimate } = useUpdateEstimate();
  const edited = useEditedBillSubmit(edit, totals.total);
  // Without a date it is today. An emptied field is "", which `??` lets through and `||` turns
  // into null.
  const documentDate = (bill.documentDate ?? businessToday()) || null;

  // Not awaited, and a failure is dropped: the bill is already saved by then, so a printer that
  // fails must not make the save look failed.
  const print = ({ id, billNumber }: BillDetailResponse) =>
    void printer.print({ kind: "invoice", id, number: billNumber }).catch(() => {});

  const order = (payments: readonly PaymentInput[]): BillOrder => ({
    request: {
      ...invoiceRequest(invoice),
      ...(convertedFrom(estimate) && { convertedFromEstimateId: convertedFrom(estimate) }),
      ...seriesField(invoiceSeries),
      invoiceDate: documentDate,
      dueDate,
      redeemPoints,
    },
    draftId: draft?.id ?? null,
    lines,
    charges,
    redeemPoints,
    // A function, so that the offline version is put together only when it is called for. It takes
    // the payments along.
    offline: () =>
      offlineInput({
        lines,
        party: bill.party,
        roundOff: bill.roundOff,
        salespersonId: bill.salespersonId,
        totals,
        notes: invoice.notes ?? "",
        estimate,
        payments,
        document: offlineDetails(details, billFields),
        invoiceSeries,
      }),
  });

  async function saveEdit(payments: readonly PaymentInput[], prints: boolean) {
    const request = { ...invoiceRequest(invoice), invoiceDate: documentDate, dueDate: bill.dueDate || null };
    const saved = await edited.submit(request, payments);
    // Nothing came back, so there is no success to report: no message, no print, and the editor is
    // not told to let go.
    if (!saved) return;
    confirm("billing.edit.saved", saved.billNumber);
    if (prints) print(saved);
    after.onSaved(BILLING_ROUTES.bills);
  }

  async function saveEstimate() {
    // An estimate needs a known customer or a typed name, and spaces alone are no name. It is
    // refused here before any request goes out.
    if (!bill.party.customerId && !bill.party.name.trim()) {
      return refuse(translate("billing.pos.customerNameRequired"));
    }
    const request = { ...invoiceRequest(invoice), estimateDate: documentDate, validUntil: dueDate };
    // Only an estimate opened for editing is overwritten. With any other purpose, or none, a new
    // one is created.
    if (estimate?.purpose === "edit") {
      const saved = await updateEstimate({ id: estimate.id, input: request });
      confirm("billing.invoice.estimateUpdated", saved.estimateNumber);
    } else {
      const saved = await createEstimate(request);
      confirm("billing.invoice.estimateSaved", saved.estimateNumber);
    }
    after.onSaved(ESTIMATE_ROUTES.list);
  }

  async function saveInvoice(payments: readonly PaymentInput[], prints: boolean) {
    const saved = await issueBill(order(payments), payments);
    // A refusal may still carry an issued bill. That one is printed where asked, before the reason
    // is shown.
    if (saved.where === "nowhere") {
      if (saved.issued && prints) print(saved.issued);
      return refuse(saved.reason);
    }
    // A bill kept at the counter has its own print call and a number of another shape. It goes to
    // the list even when `shares` is on.
    if (saved.where === "counter") {
      confirm("billing.offline.saved", saved.document.number.number);
      if (prints) void printer.printOfflineBill(saved.document).catch(() => {});
      return after.onSaved(BILLING_ROUTES.bills);
    }
    const issued = saved.document;
    confirm("billing.pos.saved", issued.billNumber);
    if (prints) print(issued);
    // Sending needs the status "finalized"; with any other status the editor goes to the list
    // although `shares` is on.
    if (invoice.shares && issued.status === "finalized") after.onShare(issued);
    else after.onSaved(BILLING_ROUTES.bills);
  }

  return {
    save: (payments: readonly PaymentInput[], { print: prints }: { print: boolean }) =>
      run(() => {
        // `edit` is tested first, so a bill under change takes that way whatever its `docType`.
        // Estimates get neither the payments nor the wish to print.
        if (edit) return saveEdit(payments, prints);
        return bill.docType === "estimate" ? saveEstimate() : saveInvoice(payments, prints);
      }, "common.errorGeneric"),
    saveDraft: () =>
      run(async () => {
        // A draft is ordered with an empty list of payments: whatever was entered as paid does not
        // go with it.
        const saved = await saveDraftBill(order([]));
        if (saved.where === "nowhere") return refuse(saved.reason);
        if (saved.where === "server") confirm("billing.draft.saved", saved.document.draftNumber);
        else confirm("billing.draft.savedOffline", saved.document.number.number);
        after.onSaved(BILLING_ROUTES.bills);
      }, "billing.draft.saveFailed"),
    busy: useSaving(),
    editPayments: edited.payments,
    editModal: edited.modal,
  };
}
