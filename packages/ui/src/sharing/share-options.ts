/*
 * Works out how the shop shares one kind of document, from the shop's settings and the values of
 * the document. The hook returns the filled message and whether it is shown, and adds the expiry
 * control if the settings show one. A choice is held here and passed to `onExpiryChange`, which
 * gets a way to undo it.
 */
import { useState } from "react";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { ShareExpiry } from "#shared/settings/share-expiry.ts";
import {
  ESTIMATE_EXPIRY_OPTIONS,
  fillShareMessage,
  INVOICE_EXPIRY_OPTIONS,
  LEDGER_EXPIRY_OPTIONS,
  SHARE_EXPIRY_FIELDS,
  type ShareDocKind,
  type ShareMessageVariable,
  shareWindowFor,
} from "#shared/settings/sharing.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";

/**
 * What the select offers for each kind; both ledgers share one list.
 */
const SHARE_EXPIRY_CHOICES: Readonly<Record<ShareDocKind, readonly ShareExpiry[]>> = {
  invoice: INVOICE_EXPIRY_OPTIONS,
  estimate: ESTIMATE_EXPIRY_OPTIONS,
  customerLedger: LEDGER_EXPIRY_OPTIONS,
  supplierLedger: LEDGER_EXPIRY_OPTIONS,
};

/**
 * Used when the shop has set no message of its own; its variables are still to be filled in.
 */
export const defaultShareMessage = (kind: ShareDocKind) => translate(`sharing.message.default.${kind}`);

export const shareExpiryOptions = (kind: ShareDocKind) =>
  SHARE_EXPIRY_CHOICES[kind].map((value) => ({ value, label: translate(`settings.share.expiry_${value}`) }));

export interface ShareExpiryControl {
  value: ShareExpiry;
  options: readonly { value: ShareExpiry; label: string }[];
  onChange: (expiry: ShareExpiry) => void;
  /**
   * Until when the link lives, present once the caller knows the date.
   */
  note?: string;
}

/** How the shop shares a kind of document: its message, filled in, and what its share window offers. */
export function useShareOptions(
  kind: ShareDocKind,
  values: Readonly<Record<ShareMessageVariable, string>>,
  expiresAt?: string | null,
  onExpiryChange?: (expiry: ShareExpiry, takeBack: () => void) => void,
  /** What the link lives for that is there already. */
  madeFor?: ShareExpiry,
) {
  const { sharing } = useSettings();
  const [picked, setPicked] = useState<ShareExpiry>();
  const { showExpiry, showMessage, message } = shareWindowFor(sharing, kind);
  // The value comes from the choice made here, else from what the existing link was made for, else
  // from the shop's setting for the kind.
  const expiryControl: ShareExpiryControl = {
    value: picked ?? madeFor ?? sharing[SHARE_EXPIRY_FIELDS[kind]],
    options: shareExpiryOptions(kind),
    // The select shows the choice at once, before the server has answered.
    onChange: (expiry) => {
      setPicked(expiry);
      // `picked` is still the choice from before this change. If 1w was the first choice, taking
      // it back sets undefined, and the select returns to `madeFor` or the shop's setting.
      onExpiryChange?.(expiry, () => setPicked(picked));
    },
    ...(expiresAt && { note: `· ${translate("common.share.until")} ${formatDayMonthYear(expiresAt)}` }),
  };
  return {
    message: fillShareMessage(message ?? defaultShareMessage(kind), values),
    showMessage,
    ...(showExpiry && { expiryControl }),
    // Sent along with later requests, which would put the link back to the shop's own expiry.
    ...(showExpiry && (picked ?? madeFor) && { chosenExpiry: picked ?? madeFor }),
  };
}
