/*
 * Shows a salesperson's status as a dotted badge, in the success tone for "active" and in the
 * neutral one otherwise.
 */
import type { SalespersonStatus } from "#shared/commerce/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

export const SalespersonStatusBadge = ({ status }: { status: SalespersonStatus }) => (
  <ToneBadge dot tone={status === "active" ? "success" : "neutral"}>
    {translate(`salespersons.status.${status}`)}
  </ToneBadge>
);
