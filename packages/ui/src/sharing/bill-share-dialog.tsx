import type { BillResponse } from "#shared/commerce/bills.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { billPrintRef } from "#ui/data/bill-texts.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { amountDifference, formatRupees } from "#ui/lib/money-format.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { useBillShare, useChangeShareExpiry } from "./queries.ts";
import { ShareDialog } from "./share-dialog.tsx";
import { openShareLink } from "./share-link.ts";
import { useShareOptions } from "./share-options.ts";
import { useShopMessaging } from "./shop-messaging.ts";

interface BillShareDialogProps {
  bill: BillResponse;
  onClose: () => void;
}

export function BillShareDialog({ bill, onClose }: BillShareDialogProps) {
  const { savePdf, pdfSupported } = usePrint();
  const { data: settings } = useSettingsBundle();
  const { data: customer } = useCustomer(bill.customerId);
  // Only an issued bill has a link.
  const { data: link } = useBillShare(bill.status === "finalized" ? bill.id : null);
  const { mutate: changeExpiry } = useChangeShareExpiry("bill", bill.id);

  const reference = bill.billNumber ?? translate("sharing.invoice.draft");
  const amount = formatRupees(bill.total);
  const publicUrl = link?.shareUrl ?? "";
  const values = {
    customer: bill.customerName ?? "",
    shop: settings?.company.businessName ?? "",
    number: reference,
    amount,
    link: publicUrl,
  };
  const options = useShareOptions("invoice", values, changeExpiry, link?.expiresAt);
  const autoSend = useShopMessaging("invoice", bill.id, Boolean(link), { expiry: options.chosenExpiry });

  const expiryNote = link && [
    `${translate("sharing.invoice.expiresOn")} ${formatDayMonthYear(link.expiresAt)}`,
    translate("common.share.changeInSettings"),
  ];
  const isOwed = Number(amountDifference(bill.total, bill.amountPaid)) > 0;
  return (
    <ShareDialog
      open
      onClose={onClose}
      title={`${translate("sharing.invoice.title")} ${reference}`}
      guide="billing.bills.share-sheet"
      target={{
        reference,
        recipientName: bill.customerName ?? translate("billing.bills.walkIn"),
        recipientPhone: bill.customerPhone,
        recipientEmail: customer?.email,
        amount,
        publicUrl,
        message: options.message,
        ...(isOwed && { statusLabel: translate("sharing.invoice.paymentPending") }),
        ...(expiryNote && { expiryNote: expiryNote.join(" · ") }),
      }}
      expiry={options.expiryControl}
      showMessage={options.showMessage}
      canSend={Boolean(link)}
      autoSend={autoSend}
      onSend={(channel, recipient, text) => openShareLink(channel, recipient, text, reference)}
      {...(pdfSupported && { onDownloadPdf: () => void savePdf(billPrintRef(bill)).catch(() => {}) })}
    />
  );
}
