import { useLayoutEffect, useRef } from "react";
import { useNavigate } from "react-router";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { billSeriesFields } from "#shared/commerce/invoice-series.ts";
import type { OfflineBill } from "#shared/sync/offline-documents.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useCreateCustomer } from "#ui/data/customers.ts";
import { movedMoney } from "#ui/data/moved-money.ts";
import { shows } from "#ui/data/once.ts";
import { useSettings } from "#ui/data/settings.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import { partyOf } from "../cart/party.ts";
import { AFTER_SAVE } from "../handoff/next-invoice.tsx";
import { type BillContent, type IssuedDocument, issuedDocument } from "../open-bill/open-bill.ts";
import { openBills } from "../open-bill/store.ts";
import type { BillWork } from "../open-bill/use-bill-work.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { changeIn, changeOver, isAsOnScreen, otherTotalText } from "./agreement.ts";
import { correctSaved } from "./correct-saved.ts";
import { isAwaited, useSaving } from "./in-flight.ts";
import { billRequest, dueDateOnAccount } from "./requests.ts";
import { creditRefusal, leftOnAccount } from "./tenders.ts";
import { useBatchesFirst } from "./use-batches-first.ts";
import { useEditedBillSubmit } from "./use-edited-bill-submit.ts";
import { useEstimateSave } from "./use-estimate-save.ts";
import { useOfflineInput } from "./use-offline-input.ts";
import { useOwnerFirst } from "./use-owner-first.ts";
import { refusedContents, useRefusalAfresh } from "./use-refusal-afresh.ts";
import { type BillOrder, useSaveRoad } from "./use-save-road.ts";
import { useSaveRun } from "./use-save-run.ts";
import { useTotalAfter } from "./use-total-after.ts";

/** Prints saved bills. It tells of its own failures: a bill is saved whether it prints or not. */
export interface BillPrinter {
  /** Whether a bill is printed when the cashier did not say. */
  auto: boolean;
  /** `saved` is the reply that saved it: the line may drop before anything else is read. */
  print(bill: {
    kind: "invoice";
    id: string;
    number: string | null;
    saved: BillDetailResponse;
  }): Promise<unknown>;
  printOfflineBill(bill: OfflineBill): Promise<unknown>;
}

/** What one billing screen does otherwise than the others. */
interface SaveHabits {
  printer: BillPrinter;
  /** What the screen fills in where the bill says nothing. */
  filledIn?: Partial<BillContent>;
  /** Its documents are finished with their save: what comes next is the list that shows them. */
  endsOnList?: boolean;
  /** What the next bill in this place begins with. */
  kept?: Partial<BillContent>;
  onSold?: (total: string, change: string) => void;
  /** Given when the bill is to be sent to the customer. */
  onShare?: ((bill: BillDetailResponse) => void) | undefined;
}

/**
 * Turns the bill on the screen into a document: an invoice, an estimate, a draft or the correction of an issued invoice. The
 * bill then leaves its place, also when the screen has been left. One that could not be saved stays as it was.
 */
export function useBillSave(
  bill: OpenBillState,
  work: Pick<BillWork, "totals" | "details" | "redeemPoints" | "checks">,
  habits: SaveHabits,
) {
  const { printer, filledIn, endsOnList = false, kept, onSold, onShare } = habits;
  const { totals, details } = work;
  const { id, issued } = bill;
  // What a change leaves out stays as it was: a saved bill says whose prices hold now.
  const priceTierId = bill.saved ? (bill.tierNow().id ?? "") : bill.priceTierId;
  const content: BillContent = { ...bill.bill, priceTierId, ...filledIn };
  const party = partyOf(content.buyer);
  const writing = { content, cartDiscount: totals.cartDiscount };

  const { allowInvoiceEditing, allowWalkInCredit } = useBillingPolicy();
  const { autoRegisterWalkIn, defaultDueDays } = useSettings().billing;
  const { run, refuse, confirm, warn } = useSaveRun(id, content, work.checks.blockedReason);
  const offlineInput = useOfflineInput();
  const road = useSaveRoad();
  const totalAfter = useTotalAfter(id, totals.total);
  const refuseAfresh = useRefusalAfresh(bill.bill, totals.total, totalAfter);
  const ownerFirst = useOwnerFirst(bill, totals.total, totalAfter);
  const batchesFirst = useBatchesFirst(bill, totals.total, totalAfter);
  const saveEstimate = useEstimateSave(writing, { ...road, isOnlineOnly: endsOnList });
  const { mutateAsync: createCustomer } = useCreateCustomer();
  const edited = useEditedBillSubmit(issued, totals);
  const navigate = useNavigate();
  const isGone = useIsGone();

  const print = (saved: BillDetailResponse) =>
    void printer.print({ kind: "invoice", id: saved.id, number: saved.billNumber, saved }).catch(() => {});

  /** Its owner may be found after it has stepped aside, where no screen draws it anew. */
  const contentNow = (): BillContent => ({ ...content, buyer: openBills.find(id)?.buyer ?? content.buyer });

  const offline = (payments: readonly PaymentInput[]) =>
    offlineInput(contentNow(), { totals, payments, document: details.offlineDocument() });

  const order = (payments: readonly PaymentInput[]): BillOrder => ({
    bill: openBills.find(id) ?? bill.bill,
    totalAfter,
    setCustomer: bill.setCustomer,
    request: {
      ...billRequest({ ...writing, content: contentNow() }),
      ...(content.estimateId && { convertedFromEstimateId: content.estimateId }),
      ...billSeriesFields(content.invoiceSeries),
      redeemPoints: work.redeemPoints,
    },
    offline: () => offline(payments),
  });

  const screen = { lines: content.lines, totals };
  const changeSince = (saved: Parameters<typeof changeIn>[0]) =>
    otherTotalText(changeIn(saved, screen), { total: saved.total, before: totals.total });

  /** The next customer is served already, or another screen is open: nobody is led away from there. */
  const hasGoneOn = () => isGone.current || !openBills.isInFront(id) || isAwaited(id);

  function leave(list: string | null, next?: Partial<BillContent>) {
    const isLast = !hasGoneOn();
    openBills.clear(id, next);
    if (list && isLast) void navigate(list, { state: AFTER_SAVE });
  }
  /** Where the customer was to get the document, and no dialog can ask how. */
  const unsent = (isHeldBack = hasGoneOn()) =>
    onShare && isHeldBack ? [translate("billing.offline.notShared")] : [];
  /** `document`: the invoice, which its customer gets where the cashier has said so. */
  function finish(document?: BillDetailResponse) {
    if (!onShare || document?.status !== "finalized" || hasGoneOn()) {
      return leave(endsOnList ? BILLING_ROUTES.bills : null, kept);
    }
    leave(null, kept);
    onShare(document);
  }

  async function saveEdit(invoice: IssuedDocument, payments: readonly PaymentInput[], prints: boolean) {
    const paid = edited.paidWith(payments);
    const unowed = paid && creditRefusal(party, { total: totals.total, paid, allowWalkInCredit });
    if (unowed) throw refusedContents(unowed);
    const correction = await correctSaved({
      ...{ billId: id, saved: invoice, records: api.bills },
      async write(before) {
        const saved = await edited.submit(invoice, billRequest(writing), payments);
        return saved && { saved, moved: before ? movedMoney(before.payments, saved.payments) : [] };
      },
    });
    if (!correction) return;
    const { saved, moved } = correction;
    if (isAsOnScreen(saved, screen)) confirm("billing.edit.saved", saved.billNumber, [...moved, ...unsent()]);
    else {
      const number = saved.billNumber ?? "";
      warn("billing.edit.savedOtherwise", { number, change: changeSince(saved) });
    }
    if (prints) print(saved);
    finish(saved);
  }

  async function saveInvoice(payments: readonly PaymentInput[], prints: boolean, change: string) {
    const { request, ...sold } = order(payments);
    const isOnAccount = leftOnAccount(totals.total, payments) > 0n;
    const due = isOnAccount && { dueDate: dueDateOnAccount(content, defaultDueDays) };
    const saved = await road.issueBill({ ...sold, request: { ...request, ...due } });
    if (saved.where === "nowhere") return refuse(saved.reason);
    if (saved.where === "server before") {
      if (prints) print(saved.document);
      return void tellOfEarlier(saved.document);
    }
    const total = saved.where === "server" ? saved.document.total : saved.document.totals.total;
    onSold?.(total, changeOver(change, { before: totals.total, total }));
    if (saved.where === "counter") {
      const text = saved.waitsForSignIn ? "billing.offline.savedUntilSignIn" : "billing.offline.saved";
      confirm(text, saved.document.number.number, unsent(true));
      if (prints) void printer.printOfflineBill(saved.document).catch(() => {});
      return finish();
    }
    const { document } = saved;
    confirm("billing.pos.saved", document.billNumber, unsent());
    if (prints) print(document);
    finish(document);
    if (!endsOnList) registerWalkIn();
  }

  /** The same goods must not be sold once more: the issued invoice is corrected, or the bill goes. */
  async function tellOfEarlier(document: BillDetailResponse) {
    const text = fillPlaceholders(translate("billing.offline.issuedBefore"), {
      number: document.billNumber ?? "",
      total: formatRupees(document.total),
    });
    // A question would fall over the next customer's goods. It is asked when this bill is saved again.
    if (!openBills.isInFront(id)) return refuse(text);
    const clear = { id: "clear", label: translate("billing.offline.clearIssued"), loses: true } as const;
    const correct = { id: "correct", label: translate("billing.offline.correctIssued") } as const;
    const choice = await ask({
      title: translate("billing.offline.issuedBeforeTitle"),
      text,
      choices: allowInvoiceEditing ? [clear, correct] : [clear],
    });
    if (choice === "clear") leave(null, kept);
    if (choice === "correct") {
      openBills.patch(id, { saved: issuedDocument(document), sent: null, estimateId: null });
    }
  }

  /** The next sale does not wait for it, and nobody is told when it fails: the bill has what it needs. */
  function registerWalkIn() {
    const { customerId, name } = party;
    const phone = party.phone.trim();
    if (!autoRegisterWalkIn || customerId !== null || phone.length !== 10) return;
    void createCustomer({ name: name.trim() || phone, phone }).catch(() => {});
  }

  async function write(payments: readonly PaymentInput[], prints: boolean, change: string) {
    if (issued) return saveEdit(issued, payments, prints).catch(refuseAfresh);
    if (content.docType === "invoice") return saveInvoice(payments, prints, change).catch(refuseAfresh);
    const saved = await saveEstimate(bill.bill, () => offline([]));
    if (saved.refusal !== null) return refuse(saved.refusal);
    const { number, estimate } = saved;
    if (!estimate || shows(estimate, { total: totals.total })) confirm(saved.text, number);
    else warn("billing.invoice.estimateOtherwise", { number, change: changeSince(estimate) });
    leave(ESTIMATE_ROUTES.list);
  }

  async function writeDraft() {
    const saved = await road.saveDraftBill(order([]));
    if (saved.where === "nowhere") return refuse(saved.reason);
    if (saved.where === "server before") return void tellOfEarlier(saved.document);
    if (saved.where === "server") confirm("billing.draft.saved", saved.document.draftNumber);
    else confirm("billing.draft.savedOffline", saved.document.number.number);
    // The next customer's goods, which wait behind it, must not come onto the bill beside it.
    if (bill.screen === "pos" && !isAwaited(id)) openBills.close(id);
    else finish();
  }

  /** As the screen has the bill by then, with the customer who was attached last. */
  const written = { id, write, writeDraft };
  const latest = useRef(written);
  useLayoutEffect(() => {
    latest.current = written;
  });
  const now = () => (latest.current.id === id ? latest.current : written);

  /** `isUsual`: nobody has chosen how it is paid. */
  const save = (
    payments: readonly PaymentInput[],
    { print: prints = printer.auto, change = "0", isUsual = false } = {},
  ) =>
    run(async () => {
      const otherwise = (await batchesFirst()) ?? (await ownerFirst(isUsual));
      return otherwise ? refuse(otherwise) : now().write(payments, prints, change);
    }, "common.errorGeneric");

  const saveDraft = () =>
    run(
      async () => {
        await ownerFirst();
        return now().writeDraft();
      },
      "billing.draft.saveFailed",
      true,
    );

  return { save, saveDraft, busy: useSaving(id), editPayments: edited.payments };
}

export type BillSave = ReturnType<typeof useBillSave>;
