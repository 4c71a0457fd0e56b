import { useQueryClient } from "@tanstack/react-query";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { OfflineBill, OfflineSavedDraft } from "#shared/sync/offline-documents.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useCreateBill, useFinalizeBill, useUpdateDraftBill } from "#ui/data/bills.ts";
import { deviceStateKey } from "#ui/data/device-state.ts";
import { BILL_QUERY_KEYS } from "#ui/data/sales-keys.ts";
import { translate } from "#ui/i18n/translate.ts";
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
  | { where: "nowhere"; reason: string };

export type OfflineContent = Pick<OfflineCheck, "lines" | "charges" | "redeemPoints">;

interface OfflineWay<Offline> extends OfflineContent {
  handOver: () => Promise<Offline>;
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
    }
    // The server knows such a bill again when it is sent once more; the counter's own books would sell it twice.
    if (perhapsIssued.has(idsOf(offline.lines))) {
      return { where: "nowhere", reason: translate("billing.offline.finalizeUnknown") };
    }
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
    offline: Omit<OfflineWay<Offline>, keyof OfflineContent>,
  ): Promise<SaveOutcome<BillDetailResponse, Offline>> {
    const { request, draftId } = order;
    if (draftId)
      return send<BillDetailResponse, Offline>(() => updateDraft({ id: draftId, input: request }), null);
    const idempotencyKey = await idempotencyKeyOf(idsOf(order.lines), request);
    return send(() => createBill({ ...request, idempotencyKey }), { ...order, ...offline });
  }

  async function issueBill(
    order: BillOrder,
    payments: readonly PaymentInput[],
  ): Promise<SaveOutcome<BillDetailResponse, OfflineBill>> {
    const created = await sendBill(order, {
      handOver: () => {
        const bill = order.offline();
        const refusal = offlineCreditRefusal(bill, allowWalkInCredit);
        return refusal
          ? Promise.reject(new Error(refusal))
          : offlineBilling.finalize(buildOfflineBillPayload(bill));
      },
      explainsUnsupported: true,
    });
    if (created.where !== "server") return created;
    const { id } = created.document;
    const idempotencyKey = await idempotencyKeyOf(id, payments);
    const lineIds = idsOf(order.lines);
    const isUncertain = perhapsIssued.has(lineIds);
    // Before it is sent: the power may fail while the server works.
    if (!isUncertain) perhapsIssued.add(lineIds);
    try {
      const bill = await finalizeBill({ id, input: { payments: [...payments], idempotencyKey } });
      perhapsIssued.remove(lineIds);
      return { where: "server", document: bill };
    } catch (error) {
      if (isApiUnreachable(error)) {
        return { where: "nowhere", reason: translate("billing.offline.finalizeUnknown") };
      }
      // A refusal speaks of this attempt only.
      if (!isUncertain) perhapsIssued.remove(lineIds);
      throw error;
    }
  }

  const saveDraftBill = (order: BillOrder): Promise<SaveOutcome<BillDetailResponse, OfflineSavedDraft>> =>
    sendBill(
      { ...order, request: { ...order.request, saveAsDraft: true } },
      { handOver: () => offlineBilling.saveDraft(offlineDraftPayload(order.offline())) },
    );

  return { send, issueBill, saveDraftBill };
}
