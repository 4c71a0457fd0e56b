/*
 * Converts voucher lines between the accountant's grid and the form the books take, and finds
 * lines with a missing or forbidden account or a missing party. In the grid an amount is typed
 * text and "" means none; voucherToGridLines fills it from a stored voucher and gridLinesToSend
 * turns it back. A line counts as filled when its two sides add up to more than zero, and the
 * account checks and the sending ignore other lines. The party check works on lines already
 * converted for sending.
 */
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { LedgerSides } from "#shared/accounting/journal-lines.ts";
import { parseRateTagValue, rateTagValue } from "#shared/accounting/rate-ledgers.ts";
import {
  type VoucherGridLine,
  type VoucherRoleAccounts,
  voucherAccountAllowed,
  voucherLinePartyKind,
} from "#shared/accounting/voucher-grid.ts";
import type { VoucherParty } from "#shared/accounting/voucher-lines.ts";
import type { VoucherLineInput, VoucherResponse, VoucherType } from "#shared/accounting/vouchers.ts";
import { paiseOrZero, toRupees } from "#shared/money/paise.ts";

/** One row of the accountant's grid, as typed. */
export interface GridLine extends VoucherGridLine {
  /**
   * Only tells rows apart in the grid; it is not sent.
   */
  key: string;
  memo: string;
  /** Which `partyId` is; posting rules that change later do not change it. */
  partyKind: VoucherParty["kind"] | null;
  /** As `rateTagValue` writes it. */
  rate: string;
}

export const blankVoucherLine = (key: string): GridLine => ({
  key,
  accountId: "",
  memo: "",
  debit: "",
  credit: "",
  partyId: "",
  partyKind: null,
  rate: "",
});

export const freshVoucherLines = () => ["0", "1"].map(blankVoucherLine);

export function voucherToGridLines({ id, lines }: Pick<VoucherResponse, "id" | "lines">): GridLine[] {
  // A stored "0.00" becomes "", so the cell looks empty, while "5.00" stays as it is.
  const amount = (text: string) => (Number(text) > 0 ? text : "");
  return lines.map((line, index) => ({
    key: `${id}:${index}`,
    accountId: line.accountId,
    memo: line.memo ?? "",
    debit: amount(line.debit),
    credit: amount(line.credit),
    partyId: line.customerId ?? line.supplierId ?? "",
    partyKind: line.customerId ? "customer" : line.supplierId ? "supplier" : null,
    rate: rateTagValue(line.gstRate, line.supplyKind),
  }));
}

const hasAmount = ({ debit, credit }: LedgerSides) => paiseOrZero(debit) + paiseOrZero(credit) > 0n;

/**
 * gridLinesToSend drops such a line, so this has to be checked on the grid lines before, or the
 * typed amount would be lost without a word.
 */
export const lacksAccount = (line: GridLine) => !line.accountId && hasAmount(line);

export interface VoucherChart {
  chart: readonly Pick<AccountResponse, "id" | "type" | "taxHead">[];
  roles: VoucherRoleAccounts;
}

interface LinesOfType {
  type: VoucherType;
  lines: readonly (LedgerSides & { accountId: string })[];
}

/** Whether a filled line stands on an account that this type of voucher does not move. */
export function hasForbiddenAccount({ type, lines }: LinesOfType, { chart, roles }: VoucherChart): boolean {
  const hasClearing = lines.some(({ accountId }) => roles.clearingIds.has(accountId));
  return lines.filter(hasAmount).some((line) => {
    // An account that the chart does not hold, as before the chart has loaded, is not reported as
    // forbidden.
    const account = chart.find(({ id }) => id === line.accountId);
    return account !== undefined && !voucherAccountAllowed(type, account, roles, hasClearing);
  });
}

/** Whether a line on debtors or creditors leaves open whose debt it changes. */
export const lacksParty = (
  type: VoucherType,
  lines: readonly VoucherLineInput[],
  roles: VoucherRoleAccounts,
): boolean =>
  lines.some(
    ({ accountId, customerId, supplierId }) =>
      !(customerId ?? supplierId) && voucherLinePartyKind(type, accountId, roles),
  );

/** The filled lines as the books take them. */
export function gridLinesToSend(lines: readonly GridLine[]): VoucherLineInput[] {
  // Going through paise gives two decimals: "500" is sent as "500.00" and an empty side as "0.00".
  const rupees = (typed: string) => toRupees(paiseOrZero(typed));
  return lines
    .filter((line) => line.accountId && hasAmount(line))
    .map(({ accountId, debit, credit, memo, partyId, partyKind, rate }) => ({
      accountId,
      debit: rupees(debit),
      credit: rupees(credit),
      ...(memo.trim() && { memo: memo.trim() }),
      ...(partyId && (partyKind === "customer" ? { customerId: partyId } : { supplierId: partyId })),
      ...parseRateTagValue(rate),
    }));
}
