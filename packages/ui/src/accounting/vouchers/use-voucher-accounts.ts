/*
 * Gathers what the voucher form needs to know about accounts. useVoucherAccounts joins two reads,
 * the chart and the posting rules, with the settings and the current branch, and derives the
 * roles, the fee accounts and the routed money account from them. Until a read has answered, its
 * list is empty, so callers should look at isKnown and failedRead before they rely on the rest.
 */
import { resolveMoneyAccount } from "#shared/accounting/money-accounts.ts";
import type { TaxHead } from "#shared/accounting/tax-heads.ts";
import { voucherRoleAccounts } from "#shared/accounting/voucher-grid.ts";
import type { VoucherFeeAccounts } from "#shared/accounting/voucher-lines.ts";
import type { VoucherType } from "#shared/accounting/vouchers.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { useAccountingAccounts, usePostingRules } from "#ui/data/accounting.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { missingOf } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import type { SimpleForm } from "./simple-form.ts";

const BANK_CHARGES_ACCOUNT_CODE = "7060";

/**
 * An account that the chart lacks comes back as null.
 */
function feeAccounts(chart: readonly AccountWithBalance[]): VoucherFeeAccounts {
  // Takes the first account of the head that is neither a group nor tied to one GST rate.
  const ofHead = (head: TaxHead) =>
    chart.find((account) => account.taxHead === head && !account.isGroup && !account.gstRate)?.id ?? null;
  return {
    bankCharges: chart.find(({ code }) => code === BANK_CHARGES_ACCOUNT_CODE)?.id ?? null,
    inputIgst: ofHead("input_igst"),
    inputCgst: ofHead("input_cgst"),
    inputSgst: ofHead("input_sgst"),
  };
}

/** The accounts that a voucher may move, and what is special about some of them. */
export function useVoucherAccounts(type: VoucherType, method: SimpleForm["method"]) {
  // A posted line shows its account also after that was made inactive.
  const chartRead = useAccountingAccounts({ includeInactive: true });
  const rulesRead = usePostingRules();
  const chart = chartRead.data?.items ?? [];
  const rules = rulesRead.data ?? [];
  const { moneyAccounts, accounting } = useSettings();
  const branchId = useCurrentBranchId();
  // Every type but a receipt is routed as money going out, a contra or journal included.
  const direction = type === "receipt" ? "in" : "out";
  const missing = missingOf([chartRead, rulesRead]);
  // The chart keeps inactive accounts for display, but they are filtered out before the fee
  // accounts are chosen, so no new fee lands on one.
  return {
    /** Without the rules, money from a customer would post as a voucher that settles nothing. */
    isKnown: rulesRead.data !== undefined,
    failedRead: missing?.error ? missing : null,
    chart,
    rules,
    moneyAccounts,
    roles: voucherRoleAccounts(rules, moneyAccounts),
    fees: feeAccounts(chart.filter(({ isActive }) => isActive)),
    routed: resolveMoneyAccount(moneyAccounts, accounting.moneyRouting, branchId, direction, method),
    showsRates: accounting.rateLedgers.on ?? false,
  };
}
