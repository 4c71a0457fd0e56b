import { translate } from "#ui/i18n/translate.ts";
import type { BillContent } from "./open-bill.ts";

/** With the changes to a saved document, that itself does not go: nobody may take an invoice for cancelled. */
export function discardQuestion(saved: BillContent["saved"] | undefined) {
  if (!saved) {
    return {
      title: translate("billing.discardConfirm.title"),
      text: translate("billing.discardConfirm.body"),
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
