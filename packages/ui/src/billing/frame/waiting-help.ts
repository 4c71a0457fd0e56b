import type { SyncStatus } from "#shared/sync/device-state.ts";
import { NUMBER_IN_DOUBT, NUMBER_TAKEN, type WaitingDocument } from "#shared/sync/waiting-documents.ts";
import { translate } from "#ui/i18n/translate.ts";

type Judged = Pick<WaitingDocument, "isRefused" | "reason" | "refusedWith" | "formerShop">;

export function nameOf({ kind, number, customerName, name, isPartial }: WaitingDocument): string {
  const own = number?.number ?? translate(`billing.offline.waiting.kind.${kind}`);
  return isPartial ? own : `${own} · ${customerName || name || translate("billing.pos.walkin")}`;
}

/** What support asks for stands in front of the server's words. */
const STATUS = /\b(\d{3} [A-Z_]+): /g;
const WORDLESS = /(\d{3} [A-Z_]+): no message$/;

/** It was brought to the server, which has not taken it; one that is on its way once more may have been refused before. */
const isAnswered = ({ reason, isRefused, refusedWith }: Judged) =>
  isRefused || refusedWith !== null || /^\d{3} /.test(reason ?? "");

export function reasonText(document: Judged): string | null {
  const { reason } = document;
  if (!reason || !isAnswered(document)) return null;
  const [, code] = WORDLESS.exec(reason) ?? [];
  return code ? translate("billing.offline.waiting.wordless", { code }) : reason.replace(STATUS, "");
}

/** What somebody at the counter can do about it. */
export function helpText(document: Judged): string {
  const { isRefused, refusedWith, formerShop } = document;
  if (formerShop) return translate("billing.offline.waiting.formerShop", { shop: formerShop });
  if (!isRefused) {
    if (refusedWith) return translate("billing.offline.waiting.heldBack");
    return translate(
      isAnswered(document) ? "billing.offline.waiting.notTaken" : "billing.offline.waiting.waits",
    );
  }
  if (refusedWith?.startsWith("DEVICE_") || refusedWith === "BRANCH_MISMATCH" || refusedWith === NUMBER_TAKEN)
    return translate("billing.offline.waiting.activate");
  if (refusedWith === NUMBER_IN_DOUBT) return translate("billing.offline.waiting.inDoubt");
  // The reason itself says what to do.
  if (refusedWith === "INVOICE_SERIES_UNAVAILABLE") return translate("billing.offline.waiting.thenAgain");
  return translate(refusedWith ? "billing.offline.waiting.mend" : "billing.offline.waiting.failed");
}

/** What came of another try, when something is still here. */
export function outcomeText(left: readonly WaitingDocument[], { signInNeeded }: SyncStatus): string | null {
  const own = left.filter(({ formerShop }) => !formerShop);
  const refused = own.find(reasonText);
  if (refused) {
    return translate("billing.offline.waiting.refusedAgain", {
      name: nameOf(refused),
      reason: reasonText(refused) ?? "",
    });
  }
  if (own.length === 0) return null;
  return translate(
    signInNeeded ? "billing.offline.badge.titleSignInNeeded" : "billing.offline.waiting.unanswered",
  );
}
