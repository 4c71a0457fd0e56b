import { useQueryClient } from "@tanstack/react-query";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { computedPaise, toPaise } from "#shared/money/paise.ts";
import type { OfflineBill, OfflineSavedDraft } from "#shared/sync/offline-documents.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable, isRefusal, wasNeverSent } from "#ui/api/errors.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useCreateBill, useFinalizeBill, useUpdateDraftBill } from "#ui/data/bills.ts";
import { deviceStateKey } from "#ui/data/device-state.ts";
import { BILL_QUERY_KEYS } from "#ui/data/sales-keys.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { idempotencyKeyOf } from "./idempotency.ts";
import {
  buildOfflineBillPayload,
  type OfflineBillInput,
  type OfflineCheck,
  offlineBlockReason,
  offlineCreditRefusal,
  offlineDraftPayload,
} from "./offline.ts";
import { perhapsIssued } from "./perhaps-issued.ts";

/** Where a document was saved; or why it was not, in words for the cashier. */
export type SaveOutcome<Online, Offline> =
  | { where: "server"; document: Online }
  | { where: "counter"; document: Offline }
  /** `issued`: an earlier try made a bill with other contents or payments, which holds. */
  | { where: "nowhere"; reason: string; issued?: BillDetailResponse };

export type OfflineContent = Pick<OfflineCheck, "lines" | "charges" | "redeemPoints">;

interface OfflineWay<Offline> extends OfflineContent {
  handOver: () => Promise<Offline>;
  /** Whatever becomes of its answer, the server may have it under a number: sent again, it is known there. */
  isNumbered?: boolean;
  /** Says so where the platform cannot bill offline, instead of showing the server's failure. */
  explainsUnsupported?: boolean;
}

type BillRequest = Parameters<ReturnType<typeof useUpdateDraftBill>["mutateAsync"]>[0]["input"];

export interface BillOrder extends OfflineContent {
  request: BillRequest;
  /** The saved draft that is being finished. */
  draftId: string | null;
  offline: () => OfflineBillInput;
}

// What the counter says is written for the cashier: "… is above its MRP", "this branch bills online only".
const refusalText = (error: unknown) =>
  (error instanceof Error && error.message) || translate("common.errorGeneric");

/** The request left and nobody can tell what became of it. */
const uncertain = {
  where: "nowhere",
  get reason() {
    return translate("billing.offline.finalizeUnknown");
  },
} as const;

/** Whether an issued bill holds what the screen has now, and the money that was taken for it. */
function isAsIssued(issued: BillDetailResponse, { totals, payments }: OfflineBillInput): boolean {
  const paid = (list: readonly Pick<PaymentInput, "method" | "amount">[]) =>
    list.map(({ method, amount }) => `${method} ${toPaise(amount)}`).join();
  return toPaise(issued.total) === computedPaise(totals.total) && paid(issued.payments) === paid(payments);
}

const idsOf = (lines: BillOrder["lines"]) => lines.map(({ uid }) => uid);

/**
 * The road that a bill takes from a billing screen: to the server, or, while that is out of reach, to the
 * counter's own books. Only a document that is new may go there, and only when the server gave no answer.
 */
export function useSaveRoad() {
  const { offlineBilling, device } = usePlatform();
  const queryClient = useQueryClient();
  const { mutateAsync: createBill } = useCreateBill();
  const { mutateAsync: updateDraft } = useUpdateDraftBill();
  const { mutateAsync: finalizeBill } = useFinalizeBill();
  const { allowWalkInCredit } = useBillingPolicy();

  async function send<Online, Offline>(
    online: () => Promise<Online>,
    offline: OfflineWay<Offline> | null,
  ): Promise<SaveOutcome<Online, Offline>> {
    try {
      return { where: "server", document: await online() };
    } catch (error) {
      if (!offline || !isApiUnreachable(error)) throw error;
      if (!offlineBilling.supported && !offline.explainsUnsupported) throw error;
      const isSavedBefore = perhapsIssued.billOf(idsOf(offline.lines)) !== null;
      if (offline.isNumbered && (isSavedBefore || !wasNeverSent(error))) return uncertain;
    }
    return sellHere(offline);
  }

  async function sellHere<Offline>(offline: OfflineWay<Offline>): Promise<SaveOutcome<never, Offline>> {
    const state = device.supported ? await device.state() : null;
    const reason = offlineBlockReason({ ...offline, device: state, supported: offlineBilling.supported });
    if (reason) return { where: "nowhere", reason };
    try {
      return { where: "counter", document: await offline.handOver() };
    } catch (refusal) {
      return { where: "nowhere", reason: refusalText(refusal) };
    } finally {
      void queryClient.invalidateQueries({ queryKey: deviceStateKey });
      // Or the list of invoices, read a moment ago, would not have this one.
      void queryClient.invalidateQueries({ queryKey: BILL_QUERY_KEYS.all });
    }
  }

  /** Sends the same bill again under the same key, so that a lost reply does not make a second one. */
  async function sendBill<Offline>(
    order: BillOrder,
    offline: Omit<OfflineWay<Offline>, keyof OfflineContent> | null,
  ): Promise<SaveOutcome<BillDetailResponse, Offline>> {
    const { request, draftId } = order;
    if (draftId)
      return send<BillDetailResponse, Offline>(() => updateDraft({ id: draftId, input: request }), null);
    const idempotencyKey = await idempotencyKeyOf(idsOf(order.lines), request);
    return send(() => createBill({ ...request, idempotencyKey }), offline && { ...order, ...offline });
  }

  /** The bill that an earlier try made, as it may be issued already; null when the server doesn't show it. */
  async function findEarlier(
    id: string,
    order: BillOrder,
  ): Promise<SaveOutcome<BillDetailResponse, never> | null> {
    try {
      const known = await api.bills.get(id);
      const document = known.status === "draft" ? await updateDraft({ id, input: order.request }) : known;
      return { where: "server", document };
    } catch (error) {
      return isRefusal(error) ? null : uncertain;
    }
  }

  async function issueBill(
    order: BillOrder,
    payments: readonly PaymentInput[],
  ): Promise<SaveOutcome<BillDetailResponse, OfflineBill>> {
    const lineIds = idsOf(order.lines);
    const earlierId = perhapsIssued.billOf(lineIds);
    const offline: OfflineWay<OfflineBill> = {
      ...order,
      handOver: () => {
        const bill = order.offline();
        const refusal = offlineCreditRefusal(bill, allowWalkInCredit);
        return refusal
          ? Promise.reject(new Error(refusal))
          : offlineBilling.finalize(buildOfflineBillPayload(bill));
      },
      explainsUnsupported: true,
    };
    const earlier = earlierId ? await findEarlier(earlierId, order) : null;
    // What may be issued already is never sold here as well.
    const created = earlier ?? (await sendBill(order, earlierId ? null : offline));
    if (created.where !== "server") return created;
    const { id, status } = created.document;
    if (status !== "draft") {
      const { document } = created;
      if (!isAsIssued(document, order.offline())) {
        const text = translate("billing.offline.issuedBefore");
        const reason = fillPlaceholders(text, {
          number: document.billNumber ?? "",
          total: formatRupees(document.total),
        });
        return { where: "nowhere", reason, issued: document };
      }
      return created;
    }
    const idempotencyKey = await idempotencyKeyOf(id, payments);
    // Before it is sent: the power may fail while the server works.
    perhapsIssued.add(lineIds, id);
    if (offlineBilling.supported) await offlineBilling.noteIssue(lineIds, true);
    try {
      // The mark stays: a power cut in the next moment would bring the bill back to the screen.
      const bill = await finalizeBill({ id, input: { payments: [...payments], idempotencyKey } });
      return { where: "server", document: bill };
    } catch (error) {
      const isUndone = isRefusal(error) || wasNeverSent(error);
      // A refusal speaks of this attempt only.
      if (isUndone && !earlierId) {
        perhapsIssued.remove(lineIds);
        if (offlineBilling.supported) await offlineBilling.noteIssue(lineIds, false);
      }
      if (isRefusal(error)) throw error;
      return isUndone && !earlierId && !order.draftId ? sellHere(offline) : uncertain;
    }
  }

  async function saveDraftBill(
    order: BillOrder,
  ): Promise<SaveOutcome<BillDetailResponse, OfflineSavedDraft>> {
    const saved = await sendBill(
      { ...order, request: { ...order.request, saveAsDraft: true } },
      { handOver: () => offlineBilling.saveDraft(offlineDraftPayload(order.offline())), isNumbered: true },
    );
    if (saved.where === "server") perhapsIssued.add(idsOf(order.lines), saved.document.id);
    return saved;
  }

  return { send, issueBill, saveDraftBill };
}
