/*
 * Turns an invoice or estimate into what `ShareDialog` shows and can do. `useShareOptions` fills
 * the message and holds the expiry choice; a chosen expiry goes to the server through
 * `useChangeShareExpiry` and also to `useShopMessaging`, so that a message sent from the shop's
 * account carries it. Sending by hand goes through `openShareLink` instead.
 */
import type { BillResponse } from "#shared/commerce/bills.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import type { PrintDocRef } from "#ui/printing/keys.ts";
import { usePrint } from "#ui/printing/use-print.ts";
import { useChangeShareExpiry } from "./queries.ts";
import { ShareDialog, type ShareDialogProps, type ShareTarget } from "./share-dialog.tsx";
import { openShareLink } from "./share-link.ts";
import { useShareOptions } from "./share-options.ts";
import { useShopMessaging } from "./shop-messaging.ts";

interface DocumentShareDialogProps
  extends Pick<ShareDialogProps, "title" | "guide" | "onClose">,
    Pick<ShareTarget, "statusLabel"> {
  kind: "invoice" | "estimate";
  document: Pick<
    BillResponse,
    "id" | "customerId" | "customerName" | "customerPhone" | "customerEmail" | "total"
  >;
  reference: string;
  /** What a buyer without a name is called. */
  walkIn: string;
  /**
   * Undefined while there is none; the link field is then empty, and copying and sending are off.
   */
  link: { shareUrl: string; expiresAt: string } | undefined;
  /** What the dialog says of the link. */
  linkFacts: readonly string[];
  print: PrintDocRef;
}

/** Sends an invoice or estimate to its customer. */
export function DocumentShareDialog(props: DocumentShareDialogProps) {
  // What is left in `dialog` is the title, the guide and `onClose`, which pass through unchanged.
  const { kind, document, reference, walkIn, statusLabel, link, linkFacts, print, ...dialog } = props;
  const { id, customerName, customerPhone, customerEmail } = document;
  const { savePdf, pdfSupported } = usePrint();
  const settings = useSettings();
  // Read for the mail address, which stands in when the document has none of its own or an empty
  // one.
  const { data: customer } = useRead(api.customers.get, document.customerId);
  // What is an `invoice` to messages and settings is a `bill` to the sharing calls.
  const { mutate: changeExpiry } = useChangeShareExpiry(kind === "invoice" ? "bill" : "estimate", id);

  const amount = formatRupees(document.total);
  const publicUrl = link?.shareUrl ?? "";
  const values = {
    customer: customerName ?? "",
    shop: settings.company.businessName?.trim() ?? "",
    number: reference,
    amount,
    link: publicUrl,
  };
  // When the server refuses the new expiry, `takeBack` restores the earlier choice, so that the
  // select does not show an expiry the link did not get.
  const options = useShareOptions(kind, values, link?.expiresAt, (expiry, takeBack) =>
    changeExpiry(expiry, { onError: takeBack }),
  );
  const autoSend = useShopMessaging(kind, id, Boolean(link), { expiry: options.chosenExpiry });
  return (
    <ShareDialog
      {...dialog}
      target={{
        reference,
        recipientName: customerName || walkIn,
        recipientPhone: customerPhone,
        recipientEmail: customerEmail || customer?.email,
        amount,
        publicUrl,
        message: options.message,
        ...(statusLabel && { statusLabel }),
        ...(link && { expiryNote: [...linkFacts, translate("common.share.changeInSettings")].join(" · ") }),
      }}
      expiry={options.expiryControl}
      showMessage={options.showMessage}
      canSend={Boolean(link)}
      autoSend={autoSend}
      onSend={(channel, recipient, text) => openShareLink(channel, recipient, text, reference)}
      {...(pdfSupported && { onDownloadPdf: () => void savePdf(print).catch(() => {}) })}
    />
  );
}
