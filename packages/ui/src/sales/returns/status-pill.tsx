/*
 * Shows a return's status as a dotted badge with translated text.
 */
import type { ReturnStatus } from "#shared/commerce/sales-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

/**
 * `satisfies` makes a status without a tone a type error, while `as const` keeps the tones
 * literal.
 */
const TONES = {
  refunded: "success",
  adjusted: "accent",
  credit: "warning",
  pending: "warning",
  voided: "neutral",
  deleted: "neutral",
} as const satisfies Record<ReturnStatus, string>;

export const ReturnStatusPill = ({ status }: { status: ReturnStatus }) => (
  <ToneBadge tone={TONES[status]} dot>
    {translate(`returns.status.${status}`)}
  </ToneBadge>
);
