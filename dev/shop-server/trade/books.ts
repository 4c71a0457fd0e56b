import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Shop, Voucher } from "../store.ts";
import { goodsCost, payableTo } from "./purchases.ts";

/** Debits less credits by account id, worked out from the documents; there is no journal behind it. */
export function balances(shop: Shop): Map<string, bigint> {
  const sums = new Map<string, bigint>();
  const post = (role: PostingRole, paise: bigint) => postTo(shop.postingRules.get(role) ?? "", paise);
  const postTo = (id: string, paise: bigint) => sums.set(id, (sums.get(id) ?? 0n) + paise);

  for (const bill of shop.bills.all()) {
    if (bill.status !== "finalized") continue;
    const { cgst, sgst, igst } = splitGstHeads(bill.taxAmount, bill.supplyKind);
    post("sales_revenue", -toPaise(bill.subtotal));
    post("output_cgst", -toPaise(cgst));
    post("output_sgst", -toPaise(sgst));
    post("output_igst", -toPaise(igst));
    post("rounding_off", -toPaiseSigned(bill.roundOff));
    post("discount_allowed", toPaise(bill.afterTaxDiscount));
  }
  for (const customer of shop.customers.all()) post("accounts_receivable", toPaiseSigned(customer.balance));
  for (const supplier of shop.suppliers.all()) post("accounts_payable", -payableTo(shop, supplier.id));
  for (const receipt of shop.goodsReceipts.all()) post("inventory", goodsCost(receipt));
  for (const account of shop.moneyAccounts.all()) postTo(account.id, toPaiseSigned(account.balance ?? "0"));
  for (const voucher of shop.vouchers.all()) {
    if (voucher.status === "void") continue;
    for (const line of voucher.lines) postTo(line.accountId, toPaise(line.debit) - toPaise(line.credit));
  }
  // What has no other side yet stands against the opening balances, so that the books balance.
  post("opening_balance_equity", -[...sums.values()].reduce((sum, paise) => sum + paise, 0n));
  return sums;
}

export function withBalance(
  shop: Shop,
  account: AccountResponse,
  sums: Map<string, bigint>,
): AccountWithBalance {
  const paise = account.isGroup ? groupBalance(shop, account, sums) : (sums.get(account.id) ?? 0n);
  const size = paise < 0n ? -paise : paise;
  const isDebit = paise > 0n || (paise === 0n && !["liability", "equity", "income"].includes(account.type));
  return {
    ...account,
    debit: isDebit ? toRupees(size) : "0.00",
    credit: isDebit ? "0.00" : toRupees(size),
    balance: toRupees(size),
    direction: isDebit ? "debit" : "credit",
    roles: [...shop.postingRules].flatMap(([role, id]) => (id === account.id ? role : [])),
  };
}

function groupBalance(shop: Shop, group: AccountResponse, sums: Map<string, bigint>): bigint {
  return shop.accounts
    .all()
    .filter((account) => account.parentId === group.id)
    .reduce((sum, own) => sum + (own.isGroup ? groupBalance(shop, own, sums) : (sums.get(own.id) ?? 0n)), 0n);
}

export const voucherAmount = (voucher: Voucher) =>
  toRupees(voucher.lines.reduce((sum, line) => sum + toPaise(line.debit), 0n));
