import { translate } from "#ui/i18n/translate.ts";
import type { OpenBill } from "./open-bill.ts";

/** With the changes to a saved document, that itself does not go: nobody may take an invoice for cancelled. */
export function discardQuestion({ saved, sent }: Partial<Pick<OpenBill, "saved" | "sent">> = {}) {
  if (!saved || sent?.isIssuing) {
    return {
      title: translate("billing.discardConfirm.title"),
      text: translate(sent?.isIssuing ? "billing.offline.stillUnknown" : "billing.discardConfirm.body"),
      confirm: translate("billing.discardConfirm.confirm"),
    };
  }
  const number = saved.number ?? translate("billing.bills.detailTitle");
  return {
    title: translate("billing.discardConfirm.changesTitle"),
    text: translate("billing.discardConfirm.changesBody", { number }),
    confirm: translate("billing.discardConfirm.changesConfirm"),
  };
}
