import type { WaitingDocument } from "#shared/sync/waiting-documents.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";

type Judged = Pick<WaitingDocument, "isRefused" | "reason" | "refusedWith" | "formerShop">;

/** What support asks for stands in front of the server's words. */
const STATUS = /\b\d{3} [A-Z_]+: /g;

export const reasonText = ({ reason, isRefused, refusedWith }: Judged): string | null =>
  isRefused || refusedWith ? (reason?.replace(STATUS, "") ?? null) : null;

/** What somebody at the counter can do about it. */
export function helpText({ isRefused, refusedWith, reason, formerShop }: Judged): string {
  if (formerShop)
    return fillPlaceholders(translate("billing.offline.waiting.formerShop"), { shop: formerShop });
  if (!isRefused) {
    return translate(refusedWith ? "billing.offline.waiting.heldBack" : "billing.offline.waiting.waits");
  }
  if (
    refusedWith?.startsWith("DEVICE_") ||
    refusedWith === "BRANCH_MISMATCH" ||
    /already been issued/i.test(reason ?? "")
  )
    return translate("billing.offline.waiting.activate");
  // The reason itself says what to do.
  if (refusedWith === "INVOICE_SERIES_UNAVAILABLE") return translate("billing.offline.waiting.thenAgain");
  return translate(refusedWith ? "billing.offline.waiting.mend" : "billing.offline.waiting.failed");
}
