import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useCustomer } from "#ui/data/customers.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { useChangeShareExpiry, useEstimateShare } from "#ui/sharing/queries.ts";
import { ShareDialog } from "#ui/sharing/share-dialog.tsx";
import { openShareLink } from "#ui/sharing/share-link.ts";
import { useShareOptions } from "#ui/sharing/share-options.ts";
import { useShopMessaging } from "#ui/sharing/shop-messaging.ts";
import { estimatePrintTarget, formatDateOrDash } from "./estimate.ts";

interface EstimateShareSheetProps {
  estimate: EstimateResponse;
  onClose: () => void;
}

export function EstimateShareSheet({ estimate, onClose }: EstimateShareSheetProps) {
  const { id, estimateNumber, customerName, validUntil } = estimate;
  const { savePdf, pdfSupported } = usePrint();
  const { data: settings } = useSettingsBundle();
  const { data: customer } = useCustomer(estimate.customerId);
  const { data: link } = useEstimateShare(id);
  const { mutate: changeExpiry } = useChangeShareExpiry("estimate", id);

  const amount = formatRupees(estimate.total);
  const publicUrl = link?.shareUrl ?? "";
  const values = {
    customer: customerName ?? "",
    shop: settings?.company.businessName?.trim() ?? "",
    number: estimateNumber,
    amount,
    link: publicUrl,
  };
  const options = useShareOptions("estimate", values, changeExpiry, link?.expiresAt);
  const autoSend = useShopMessaging("estimate", id, Boolean(link), { expiry: options.chosenExpiry });
  const expiryNote = link && [
    `${translate("estimates.share.expiresOn")} ${formatDayMonthYear(link.expiresAt)}`,
    `${translate("estimates.share.revisedOn")} ${formatDayMonthYear(link.revisedAt)}`,
    translate("common.share.changeInSettings"),
  ];

  return (
    <ShareDialog
      open
      onClose={onClose}
      title={`${translate("estimates.share.title")} ${estimateNumber}`}
      guide="estimates.estimate-list.share-sheet"
      target={{
        reference: estimateNumber,
        recipientName: customerName || translate("estimates.list.walkin"),
        recipientPhone: estimate.customerPhone,
        recipientEmail: customer?.email,
        amount,
        publicUrl,
        message: options.message,
        ...(validUntil && {
          statusLabel: `${translate("estimates.share.validUntil")} ${formatDateOrDash(validUntil)}`,
        }),
        ...(expiryNote && { expiryNote: expiryNote.join(" · ") }),
      }}
      expiry={options.expiryControl}
      showMessage={options.showMessage}
      canSend={Boolean(link)}
      autoSend={autoSend}
      onSend={(channel, recipient, text) => openShareLink(channel, recipient, text, estimateNumber)}
      {...(pdfSupported && {
        onDownloadPdf: () => void savePdf(estimatePrintTarget(estimate)).catch(() => {}),
      })}
    />
  );
}
