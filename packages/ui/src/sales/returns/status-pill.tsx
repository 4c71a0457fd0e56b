import type { ReturnStatus } from "#shared/commerce/sales-returns.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { RETURN_STATUS_TONES } from "./constants.ts";

const BADGE_TONES = { success: "success", accent: "accent", warning: "warning", muted: "neutral" } as const;

export const ReturnStatusPill = ({ status }: { status: ReturnStatus }) => (
  <ToneBadge tone={BADGE_TONES[RETURN_STATUS_TONES[status]]} dot>
    {translate(`returns.status.${status}`)}
  </ToneBadge>
);
