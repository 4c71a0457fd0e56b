import { parseRateTagValue, rateTagValue } from "#shared/accounting/rate-ledgers.ts";
import type { VoucherGridLine, VoucherRoleAccounts } from "#shared/accounting/voucher-grid.ts";
import type { VoucherLineInput, VoucherResponse } from "#shared/accounting/vouchers.ts";
import { paiseOrZero, toRupees } from "#shared/money/paise.ts";

/** One row of the accountant's grid, as typed. */
export interface GridLine extends VoucherGridLine {
  key: string;
  memo: string;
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
  rate: "",
});

export const freshVoucherLines = () => ["0", "1"].map(blankVoucherLine);

export function voucherToGridLines({ id, lines }: Pick<VoucherResponse, "id" | "lines">): GridLine[] {
  const amount = (text: string) => (Number(text) > 0 ? text : "");
  return lines.map((line, index) => ({
    key: `${id}:${index}`,
    accountId: line.accountId,
    memo: line.memo ?? "",
    debit: amount(line.debit),
    credit: amount(line.credit),
    partyId: line.customerId ?? line.supplierId ?? "",
    rate: rateTagValue(line.gstRate, line.supplyKind),
  }));
}

const hasAmount = ({ debit, credit }: GridLine) => paiseOrZero(debit) + paiseOrZero(credit) > 0n;

export const lacksAccount = (line: GridLine) => !line.accountId && hasAmount(line);

/** The filled lines as the books take them. */
export function gridLinesToSend(
  lines: readonly GridLine[],
  roles: Pick<VoucherRoleAccounts, "receivable">,
): VoucherLineInput[] {
  const rupees = (typed: string) => toRupees(paiseOrZero(typed));
  return lines
    .filter((line) => line.accountId && hasAmount(line))
    .map(({ accountId, debit, credit, memo, partyId, rate }) => ({
      accountId,
      debit: rupees(debit),
      credit: rupees(credit),
      ...(memo.trim() && { memo: memo.trim() }),
      ...(partyId && (accountId === roles.receivable ? { customerId: partyId } : { supplierId: partyId })),
      ...parseRateTagValue(rate),
    }));
}
