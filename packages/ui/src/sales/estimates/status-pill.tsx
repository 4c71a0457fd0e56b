/*
 * Shows an estimate's status as a toned badge with its translated name.
 */
import type { EstimateStatus } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

const TONES = { open: "accent", accepted: "success", expired: "warning", converted: "neutral" } as const;
/**
 * Open and accepted estimates get a dot; expired and converted ones go without.
 */
const WITH_DOT: readonly EstimateStatus[] = ["open", "accepted"];

export function EstimateStatusPill({ status }: { status: EstimateStatus }) {
  return (
    <ToneBadge tone={TONES[status]} dot={WITH_DOT.includes(status)}>
      {translate(`estimates.status.${status}`)}
    </ToneBadge>
  );
}
