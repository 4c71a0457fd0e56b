/*
 * Shows a plan's type as a small badge, with its tone from the shared map and its text from the
 * translations.
 */
import type { CommissionType } from "#shared/commerce/commission-plans.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { COMMISSION_TYPE_TONES } from "./plan-terms.ts";

export const PlanTypePill = ({ type }: { type: CommissionType }) => (
  <ToneBadge tone={COMMISSION_TYPE_TONES[type]}>{translate(`commission.type.${type}`)}</ToneBadge>
);
