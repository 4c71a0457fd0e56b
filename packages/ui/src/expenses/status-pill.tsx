import type { ExpenseStatus, RecurringStatus } from "#shared/accounting/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { EXPENSE_STATUS_TONES, RECURRING_STATUS_TONES } from "./labels.ts";

export const ExpenseStatusPill = ({ status }: { status: ExpenseStatus }) => (
  <ToneBadge dot tone={EXPENSE_STATUS_TONES[status]}>
    {translate(`expenses.status.${status}`)}
  </ToneBadge>
);

export const RecurringStatusPill = ({ status }: { status: RecurringStatus }) => (
  <ToneBadge dot tone={RECURRING_STATUS_TONES[status]}>
    {translate(`expenses.recurring.status.${status}`)}
  </ToneBadge>
);
