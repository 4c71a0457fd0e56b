/*
 * Holds the rules of a voucher entry grid: which accounts each voucher type accepts, which side a
 * line takes, who must be named, and when the lines amount to a plain payment. The role accounts
 * are worked out once from posting rules and money accounts and then passed to the other
 * functions. Switching the type applies the account and side rules to every line that the chart
 * knows. Amounts stay as typed text in the lines and become paise only for sums and comparisons.
 */
import { type Paise, paiseOrZero, toRupees } from "#shared/money/paise.ts";
import type { AccountResponse, BalanceDirection } from "./accounts.ts";
import type { MoneyAccountKind } from "./money-accounts.ts";
import type { PostingRole, PostingRuleResponse } from "./posting-rules.ts";
import type { VoucherParty } from "./voucher-lines.ts";
import type { VoucherType } from "./vouchers.ts";

/** One row of the accountant's grid, with its amounts as typed. */
export interface VoucherGridLine {
  /**
   * An empty string stands for nothing chosen, here and in `partyId`. Such a line fits no account
   * rule and is not counted as filled.
   */
  accountId: string;
  debit: string;
  credit: string;
  partyId: string;
}

/** The accounts whose lines follow rules of their own. */
export interface VoucherRoleAccounts {
  moneyIds: ReadonlySet<string>;
  /**
   * A subset of `moneyIds`, so a clearing account passes every test for a money account as well.
   */
  clearingIds: ReadonlySet<string>;
  receivable: string | null;
  payable: string | null;
  commissionPayable: string | null;
}

export function voucherRoleAccounts(
  rules: readonly Pick<PostingRuleResponse, "role" | "accountId">[],
  moneyAccounts: readonly { id: string; kind: MoneyAccountKind }[],
): VoucherRoleAccounts {
  // A role without a rule gives null, which equals no account id, so the rules tied to that role
  // simply never apply.
  const accountOf = (role: PostingRole) => rules.find((rule) => rule.role === role)?.accountId ?? null;
  const clearing = moneyAccounts.filter((account) => account.kind === "clearing");
  return {
    moneyIds: new Set(moneyAccounts.map((account) => account.id)),
    clearingIds: new Set(clearing.map((account) => account.id)),
    receivable: accountOf("accounts_receivable"),
    payable: accountOf("accounts_payable"),
    commissionPayable: accountOf("commission_payable"),
  };
}

type GridAccount = Pick<AccountResponse, "id" | "type" | "taxHead">;

/** Whether a contra may book what a gateway kept on it. */
export function isGatewayFeeAccount(account: Omit<GridAccount, "id">): boolean {
  return (
    account.type === "direct_expense" ||
    account.type === "indirect_expense" ||
    Boolean(account.taxHead?.startsWith("input_"))
  );
}

export function voucherAccountAllowed(
  type: VoucherType,
  account: GridAccount,
  roles: VoucherRoleAccounts,
  contraHasClearing: boolean,
): boolean {
  // Comes before the type checks, so commission payable is refused on every voucher type.
  if (account.id === roles.commissionPayable) return false;
  const isMoney = roles.moneyIds.has(account.id);
  if (type === "receipt") return account.id !== roles.payable;
  if (type === "payment") return account.id !== roles.receivable;
  // Expense and input tax accounts are let in only beside a clearing account. A transfer from till
  // to bank has no gateway fee to book.
  if (type === "contra") return isMoney || (contraHasClearing && isGatewayFeeAccount(account));
  // What is left, such as a journal, takes any account that holds no money.
  return !isMoney;
}

export type VoucherSide = BalanceDirection | "either";

/** The side that a line on this account takes. */
export function voucherLineSide(
  type: VoucherType,
  accountId: string,
  roles: VoucherRoleAccounts,
): VoucherSide {
  const isMoney = roles.moneyIds.has(accountId);
  // Money coming in is debited to the account that receives it, so the other lines of a receipt
  // are credits. A payment is the mirror image.
  if (type === "receipt") return isMoney ? "debit" : "credit";
  if (type === "payment") return isMoney ? "credit" : "debit";
  // The only line without a money account that a contra accepts is a fee, and a fee is a debit.
  // Its money lines may go either way, as one gives and another receives.
  return type === "contra" && !isMoney ? "debit" : "either";
}

/** Whether a line on this account has to name a customer or a supplier. */
export function voucherLinePartyKind(
  type: VoucherType,
  accountId: string | null | undefined,
  roles: VoucherRoleAccounts,
): VoucherParty["kind"] | null {
  if (!accountId) return null;
  // On a payment the receivable account isn't allowed at all, so only receipts and journals ask
  // for a customer. The supplier rule below mirrors this.
  if (accountId === roles.receivable && (type === "receipt" || type === "journal")) return "customer";
  if (accountId === roles.payable && (type === "payment" || type === "journal")) return "supplier";
  return null;
}

export function fitLineToSide(
  side: VoucherSide,
  { debit, credit }: Pick<VoucherGridLine, "debit" | "credit">,
): Pick<VoucherGridLine, "debit" | "credit"> {
  if (side === "either") return { debit, credit };
  // A typed amount changes sides and is not lost: "90" as a debit on a credit line becomes a
  // credit of "90". If both sides are filled, the debit is kept.
  const amount = debit || credit;
  return side === "debit" ? { debit: amount, credit: "" } : { debit: "", credit: amount };
}

/** The lines after a switch of the voucher type: what it does not allow loses its account and party. */
export function refitVoucherLines<Line extends VoucherGridLine>(
  type: VoucherType,
  lines: readonly Line[],
  chart: readonly GridAccount[],
  roles: VoucherRoleAccounts,
): Line[] {
  // Worked out from all lines before any is changed, so a fee line is judged the same whether it
  // stands before or after the clearing line.
  const contraHasClearing = lines.some((line) => roles.clearingIds.has(line.accountId));
  return lines.map((line) => {
    const account = chart.find(({ id }) => id === line.accountId);
    // A blank line or an account missing from the chart can't be judged, so it keeps its account,
    // party and side.
    if (!account) return line;
    return voucherAccountAllowed(type, account, roles, contraHasClearing)
      ? { ...line, ...fitLineToSide(voucherLineSide(type, account.id, roles), line) }
      : { ...line, accountId: "", partyId: "" };
  });
}

/**
 * The difference is positive when debits are larger and zero when the lines balance: debits of 500
 * and credits of 400 leave 100 rupees, held in paise. Sums are in bigint, so no fraction is lost,
 * and an empty list gives zeros.
 */
export function voucherLineTotals(lines: readonly Pick<VoucherGridLine, "debit" | "credit">[]): {
  debit: Paise;
  credit: Paise;
  difference: Paise;
} {
  const debit = lines.reduce((sum, line) => sum + paiseOrZero(line.debit), 0n);
  const credit = lines.reduce((sum, line) => sum + paiseOrZero(line.credit), 0n);
  return { debit, credit, difference: debit - credit };
}

export type SimplePaymentShape =
  | { ok: true; partyId: string; moneyAccountId: string; amount: string }
  | { ok: false; reason: "shape" | "party" };

/**
 * Recognises a customer's receipt or a supplier's payment among hand-entered lines, which is recorded as
 * one so that it settles their invoices. Null for a voucher without a party.
 */
export function simplePaymentShape(
  type: VoucherType,
  lines: readonly VoucherGridLine[],
  roles: VoucherRoleAccounts,
): SimplePaymentShape | null {
  if (type !== "receipt" && type !== "payment") return null;
  // Adds both sides because a line normally fills one, which gives its amount without asking which
  // side it is on.
  const amountOf = (line: VoucherGridLine) => paiseOrZero(line.debit) + paiseOrZero(line.credit);
  // Rows without an account or an amount are dropped first, so the empty rows of a grid don't
  // spoil the count below.
  const filled = lines.filter((line) => line.accountId && amountOf(line) > 0n);
  const [party, ...otherParties] = filled.filter((line) => voucherLinePartyKind(type, line.accountId, roles));
  // No receivable or payable line means an ordinary voucher, which is different from a payment
  // that is badly formed.
  if (!party) return null;
  const [money, ...otherMoney] = filled.filter((line) => roles.moneyIds.has(line.accountId));
  // Exactly two filled lines, one for the party and one for the money. A third line, such as a
  // discount, breaks the pair even if the voucher balances.
  const isPair = filled.length === 2 && otherParties.length + otherMoney.length === 0;
  if (!money || !isPair || amountOf(party) !== amountOf(money)) return { ok: false, reason: "shape" };
  // Checked after the shape, so a missing customer or supplier is reported only when naming one
  // would be enough.
  if (!party.partyId) return { ok: false, reason: "party" };
  const { partyId } = party;
  return { ok: true, partyId, moneyAccountId: money.accountId, amount: toRupees(amountOf(party)) };
}

/**
 * Picks a method from the money account alone. Anything but cash counts as UPI on a receipt and as
 * a bank transfer on a payment, so a card machine's receipt also comes out as "upi".
 */
export function tenderMethodForAccount(
  type: "receipt" | "payment",
  kind: MoneyAccountKind,
): "cash" | "upi" | "bank_transfer" {
  if (kind === "cash") return "cash";
  return type === "receipt" ? "upi" : "bank_transfer";
}
