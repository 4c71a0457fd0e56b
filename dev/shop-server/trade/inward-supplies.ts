/*
 * Puts the purchase side of a GST return into rows of one shape, whichever of four kinds of
 * document they come from. `inwardSupplies` filters each store by branch, date and, except for
 * receipts, status, and works the amounts out in signed paise. Receipts, returns and expenses pass
 * through `sumOf`; vouchers, which carry no tax fields of their own, are read from their ledger
 * lines by `costInVoucher`. The rows come out grouped by kind, not sorted by date across the
 * kinds.
 */
import type { VoucherLineInput } from "#shared/accounting/vouchers.ts";
import type { PurchaseTaxType, SupplyKind } from "#shared/money/gst.ts";
import { toPaise } from "#shared/money/paise.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import type { Shop, Voucher } from "../store.ts";
import { returnAsked } from "./gst-period.ts";
import type { Taxed } from "./outward-supplies.ts";
import { accountFor } from "./postings.ts";

/** A delivery, a debit note, an expense or a voucher with GST; what went back counts below zero. */
interface Inward extends Taxed {
  id: string;
  document: "purchase_receipt" | "purchase_return" | "expense" | "voucher";
  date: string;
  number: string | null;
  supplierId: string | null;
  taxType: PurchaseTaxType;
}

interface Line {
  taxable: string;
  tax: string;
}

/** Split line by line, as the books do it. */
function sumOf(lines: Line[], supplyKind: SupplyKind, sign: 1n | -1n) {
  const sum = { taxable: 0n, igst: 0n, cgst: 0n, sgst: 0n };
  for (const { taxable, tax } of lines) {
    const heads = splitGstHeads(tax, supplyKind);
    // With a sign of -1n, a returned line of "100.00" adds -10000n, so a plain sum over all rows
    // is already net of returns.
    sum.taxable += sign * toPaise(taxable);
    for (const head of ["igst", "cgst", "sgst"] as const) sum[head] += sign * toPaise(heads[head]);
  }
  return sum;
}

/** What the registration bought, as far as it was told apart by GST. */
export function inwardSupplies(call: Call, from: string, to: string): Inward[] {
  const { shop } = call;
  const { branchIds } = returnAsked(call);
  const isMeant = (branchId: string, date: string) =>
    branchIds.includes(branchId) && isWithin(date, from, to);

  const received = shop.goodsReceipts
    .all()
    .filter((own) => isMeant(own.branchId, own.receivedAt))
    .map(
      ({ id, receivedAt, supplierInvoiceNumber: number, supplierId, taxType, supplyKind, lines }): Inward => {
        const date = receivedAt.slice(0, 10);
        const sums = sumOf(lines, supplyKind, 1n);
        return { id, document: "purchase_receipt", date, number, supplierId, taxType, ...sums };
      },
    );
  const sentBack = shop.purchaseReturns
    .all()
    .filter((own) => own.status === "issued" && isMeant(own.branchId, own.returnDate))
    .map(({ id, returnDate: date, returnNumber: number, purchaseReceiptId, supplierId, lines }): Inward => {
      // The tax type and supply kind come from the receipt that the goods arrived on, so a return
      // lowers the same tax heads that the receipt raised.
      const { taxType, supplyKind } = shop.goodsReceipts.find(purchaseReceiptId);
      const goods = lines.map(({ taxableValue: taxable, taxAmount: tax }) => ({ taxable, tax }));
      const sums = sumOf(goods, supplyKind, -1n);
      return { id, document: "purchase_return", date, number, supplierId, taxType, ...sums };
    });
  const spent = shop.expenses
    .all()
    .filter((own) => own.status === "paid" || own.status === "pending")
    .filter((own) => own.taxType !== "no_gst" && isMeant(own.branchId, own.expenseDate))
    .map(({ id, expenseDate: date, reference: number, supplierId, taxType, txType, gst }): Inward => {
      // An expense has one base and one tax amount, so it goes in as a single line. Without a
      // transaction type it is split as a supply within the state.
      const sums = sumOf([{ taxable: gst.baseAmount, tax: gst.taxAmount }], txType ?? "intra", 1n);
      return { id, document: "expense", date, number, supplierId, taxType, ...sums };
    });
  const written = shop.vouchers
    .all()
    .filter((own) => own.status === "posted" && isMeant(own.branchId, own.voucherDate))
    .flatMap((voucher) => costInVoucher(shop, voucher) ?? []);
  return [...received, ...sentBack, ...spent, ...written];
}

/** A cost that was written down with the GST on it, as the fee of a card machine is. */
function costInVoucher(shop: Shop, { id, voucherDate: date, number, lines }: Voucher): Inward | null {
  // Debit less credit: a cost or input tax comes out positive, and a line that credits it back
  // lowers it.
  const sum = (own: VoucherLineInput[]) =>
    own.reduce((total, { debit, credit }) => total + toPaise(debit) - toPaise(credit), 0n);
  const creditOf = (...heads: ("igst" | "cgst" | "sgst" | "utgst")[]) =>
    sum(
      lines.filter(({ accountId }) => heads.some((head) => accountId === accountFor(shop, `input_${head}`))),
    );
  // Leaves out what is owed, lines of a customer or supplier, tax accounts and the money accounts
  // that paid. A fee of ₹100 with ₹9 CGST and ₹9 SGST paid from a bank leaves just the 10000n of
  // the fee as taxable.
  const isCost = ({ accountId, customerId, supplierId }: VoucherLineInput) => {
    const { type, taxHead } = shop.accounts.find(accountId);
    const isOwed = type === "liability" || type === "equity" || customerId || supplierId;
    return !isOwed && taxHead === null && !shop.moneyAccounts.get(accountId);
  };
  // UTGST shares the SGST column, as the rows have no head of its own for it.
  const tax = { igst: creditOf("igst"), cgst: creditOf("cgst"), sgst: creditOf("sgst", "utgst") };
  const taxable = sum(lines.filter(isCost));
  // Both a net cost and net input tax are needed; otherwise the null makes the caller's `flatMap`
  // drop the voucher.
  if (taxable <= 0n || tax.igst + tax.cgst + tax.sgst <= 0n) return null;
  const supplierId = lines.find((line) => line.supplierId)?.supplierId ?? null;
  return { id, document: "voucher", date, number, supplierId, taxType: "gst_itc", taxable, ...tax };
}

export const givesCredit = ({ taxType }: Inward) => taxType === "gst_itc";
