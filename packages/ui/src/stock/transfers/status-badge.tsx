/*
 * Turns the status of a stock transfer into a dotted badge, with its tone read from a fixed table
 * and its text from the translations.
 */
import type { StockTransferStatus } from "#shared/commerce/stock-transfers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

/**
 * A new status needs an entry here and a text under transfers.status.
 */
const STOCK_TRANSFER_STATUS_TONES = {
  in_transit: "warning",
  received: "success",
  cancelled: "neutral",
} as const;

export const TransferStatusBadge = ({ status }: { status: StockTransferStatus }) => (
  <ToneBadge dot tone={STOCK_TRANSFER_STATUS_TONES[status]}>
    {translate(`transfers.status.${status}`)}
  </ToneBadge>
);
