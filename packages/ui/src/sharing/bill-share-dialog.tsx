/*
 * Reads the share link of a finalized bill and hands the bill, the link and the invoice wording to
 * `DocumentShareDialog`, which does the sending. While the link is not read, and for any other
 * bill, `link` is undefined and no expiry date is named.
 */
import type { BillResponse } from "#shared/commerce/bills.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { billPrintRef } from "#ui/data/bill-texts.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { amountDifference } from "#ui/lib/money-format.ts";
import { DocumentShareDialog } from "./document-share-dialog.tsx";

interface BillShareDialogProps {
  bill: BillResponse;
  onClose: () => void;
}

export function BillShareDialog({ bill, onClose }: BillShareDialogProps) {
  // Only an issued bill has a link.
  const { data: link } = useRead(api.sharing.bill, bill.status === "finalized" ? bill.id : null);
  const reference = bill.billNumber ?? translate("words.draft");
  // A bill of 500 with 200 paid leaves 300, so it carries the payment-pending badge; one paid in
  // full leaves 0 and carries none.
  const isOwed = Number(amountDifference(bill.total, bill.amountPaid)) > 0;
  return (
    <DocumentShareDialog
      kind="invoice"
      document={bill}
      reference={reference}
      title={`${translate("sharing.invoice.title")} ${reference}`}
      walkIn={translate("billing.bills.walkIn")}
      link={link}
      linkFacts={
        link ? [`${translate("sharing.invoice.expiresOn")} ${formatDayMonthYear(link.expiresAt)}`] : []
      }
      print={billPrintRef(bill)}
      guide="billing.bills.share-sheet"
      onClose={onClose}
      {...(isOwed && { statusLabel: translate("sharing.invoice.paymentPending") })}
    />
  );
}
