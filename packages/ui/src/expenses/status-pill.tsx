/*
 * Shows the status of an expense or of a recurring schedule as a coloured badge with a dot and a
 * translated label.
 */
import type { ExpenseStatus, RecurringStatus } from "#shared/accounting/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

/**
 * Void and deleted share a tone, so their labels alone tell them apart.
 */
const EXPENSE_STATUS_TONES = {
  paid: "success",
  pending: "warning",
  void: "neutral",
  deleted: "neutral",
} as const;

export const ExpenseStatusPill = ({ status }: { status: ExpenseStatus }) => (
  <ToneBadge dot tone={EXPENSE_STATUS_TONES[status]}>
    {translate(`expenses.status.${status}`)}
  </ToneBadge>
);

const RECURRING_STATUS_TONES = { active: "success", paused: "neutral", cancelled: "error" } as const;

export const RecurringStatusPill = ({ status }: { status: RecurringStatus }) => (
  <ToneBadge dot tone={RECURRING_STATUS_TONES[status]}>
    {translate(`expenses.recurring.status.${status}`)}
  </ToneBadge>
);
