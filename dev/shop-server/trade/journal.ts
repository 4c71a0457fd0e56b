import { isManualJournalSource, type JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import type { LineSupplyKind } from "#shared/accounting/rate-ledgers.ts";
import { type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import { seededId } from "../seed/ids.ts";
import type { BillRow, Shop } from "../store.ts";
import { groupedBy } from "./outward-supplies.ts";

export interface PostedLine {
  accountId: string;
  debit: string;
  credit: string;
  memo?: string | null | undefined;
  customerId?: string | null | undefined;
  supplierId?: string | null | undefined;
  /** On accounts that split by rate. */
  gstRate?: string | null | undefined;
  supplyKind?: LineSupplyKind | null | undefined;
}

export interface PostedEntry {
  id: string;
  number: string;
  date: string;
  sourceType: JournalSourceType;
  sourceId: string;
  narration: string | null;
  createdAt: string;
  lines: PostedLine[];
}

/** What the books hold of the sales, the money and the vouchers, newest first; worked out from the documents. */
export function journalOf(shop: Shop): PostedEntry[] {
  return [...sales(shop), ...money(shop), ...vouchers(shop)].sort((a, b) =>
    a.date === b.date ? b.createdAt.localeCompare(a.createdAt) : b.date.localeCompare(a.date),
  );
}

/** Above zero a debit, below a credit. */
const line = (accountId: string | null | undefined, paise: Paise, party: Partial<PostedLine> = {}) => ({
  accountId: accountId ?? "",
  debit: toRupees(paise > 0n ? paise : 0n),
  credit: toRupees(paise < 0n ? -paise : 0n),
  ...party,
});

/** What a bill sold, and the tax on it: a line for each GST rate. */
function soldByRate(shop: Shop, bill: BillRow): PostedLine[] {
  const account = (role: PostingRole) => shop.postingRules.get(role);
  const total = (amounts: string[]) => amounts.reduce((sum, amount) => sum + toPaiseSigned(amount), 0n);
  const headsOf = (tax: Paise) => splitGstHeads(toRupees(tax), bill.supplyKind);
  let taxed = 0n;
  const lines = groupedBy([...bill.items, ...bill.charges], ({ gstRate }) => gstRate).flatMap((parts) => {
    // Of the whole tax so far, so that the odd paise fall as they do on the bill.
    const before = headsOf(taxed);
    taxed += total(parts.map(({ taxAmount }) => taxAmount));
    const after = headsOf(taxed);
    const { gstRate } = parts[0];
    const tag = Number(gstRate) ? { gstRate, supplyKind: bill.supplyKind } : { supplyKind: "nil" as const };
    const tax = (head: "cgst" | "sgst" | "igst") =>
      line(account(`output_${head}`), toPaise(before[head]) - toPaise(after[head]), tag);
    const sold = total(parts.map(({ taxableValue }) => taxableValue));
    return [line(account("sales_revenue"), -sold, tag), tax("cgst"), tax("sgst"), tax("igst")];
  });
  return groupedBy(lines, ({ accountId }) => accountId).flat();
}

function sales(shop: Shop): PostedEntry[] {
  const account = (role: PostingRole) => shop.postingRules.get(role);
  return shop.bills.all().flatMap((bill) => {
    if (bill.status !== "finalized" || !bill.billNumber) return [];
    const sold = soldByRate(shop, bill);
    const roundOff = toPaiseSigned(bill.roundOff);
    const discount = sold.reduce((sum, { credit }) => sum + toPaise(credit), roundOff - toPaise(bill.total));
    const others = [
      ...sold,
      line(account("rounding_off"), -roundOff),
      line(account("discount_allowed"), discount),
    ].filter(({ debit, credit }) => debit !== credit);
    const at = bill.finalizedAt ?? bill.createdAt;
    return {
      id: bill.id,
      number: `JE-${bill.billNumber}`,
      date: businessDate(at),
      sourceType: "bill",
      sourceId: bill.id,
      narration: `Sale to ${bill.customerName ?? "a walk-in customer"}`,
      createdAt: at,
      lines: [
        line(account("accounts_receivable"), toPaise(bill.total), { customerId: bill.customerId }),
        ...others,
      ],
    };
  });
}

function money(shop: Shop): PostedEntry[] {
  const account = (role: PostingRole) => shop.postingRules.get(role);
  const usual = (method: string) => account(method === "cash" ? "cash" : "bank");
  const collected = shop.bills.all().flatMap((bill) =>
    bill.payments.map((payment): PostedEntry => {
      const amount = toPaise(payment.amount);
      return {
        id: payment.id,
        number: `JP-${bill.billNumber}`,
        date: businessDate(payment.createdAt),
        sourceType: "payment",
        sourceId: payment.id,
        narration: `Payment on ${bill.billNumber}`,
        createdAt: payment.createdAt,
        lines: [
          line(payment.moneyAccountId ?? usual(payment.method), amount),
          line(account("accounts_receivable"), -amount, { customerId: bill.customerId }),
        ],
      };
    }),
  );
  const received = shop.receipts.all().flatMap((receipt): PostedEntry[] => {
    if (receipt.status !== "active") return [];
    const amount = toPaise(receipt.amount);
    return [
      {
        id: receipt.id,
        number: receipt.receiptNumber,
        date: receipt.receiptDate,
        sourceType: "receipt",
        sourceId: receipt.id,
        narration: `Received from ${receipt.customerName}`,
        createdAt: receipt.createdAt,
        lines: [
          line(usual(receipt.method), amount),
          line(account("accounts_receivable"), -amount, { customerId: receipt.customerId }),
        ],
      },
    ];
  });
  const paid = shop.supplierPayments.all().flatMap((payment): PostedEntry[] => {
    if (payment.status !== "active") return [];
    const amount = toPaise(payment.amount);
    return [
      {
        id: payment.id,
        number: payment.number,
        date: payment.date,
        sourceType: "supplier_payment",
        sourceId: payment.id,
        narration: `Paid to ${shop.suppliers.get(payment.supplierId)?.name}`,
        createdAt: `${payment.date}T06:30:00.000Z`,
        lines: [
          line(account("accounts_payable"), amount, { supplierId: payment.supplierId }),
          line(payment.moneyAccountId ?? usual(payment.method), -amount),
        ],
      },
    ];
  });
  return [...collected, ...received, ...paid];
}

/** The entry that takes a voucher back. */
export const voidEntryId = (voucherId: string) => seededId(`void ${voucherId}`, 0);

const vouchers = (shop: Shop) =>
  shop.vouchers.all().flatMap((voucher): PostedEntry[] => {
    const { id, number, voucherDate: date, narration, createdAt, lines, voidedAt, voidReason } = voucher;
    const posted: PostedEntry = {
      ...{ id, number, date, narration, createdAt, lines },
      sourceType: "voucher",
      sourceId: id,
    };
    if (!voidedAt) return [posted];
    const reversal: PostedEntry = {
      ...posted,
      id: voidEntryId(id),
      number: `${number}-V`,
      date: businessDate(voidedAt),
      sourceType: "voucher_void",
      narration: voidReason,
      createdAt: voidedAt,
      lines: lines.map(({ debit, credit, ...line }) => ({ ...line, debit: credit, credit: debit })),
    };
    return [posted, reversal];
  });

export const entryAmount = ({ lines }: Pick<PostedEntry, "lines">) =>
  toRupees(lines.reduce((sum, { debit }) => sum + toPaise(debit), 0n));

export const entrySummary = (entry: PostedEntry): JournalEntrySummary => ({
  id: entry.id,
  entryNumber: entry.number,
  entryDate: entry.date,
  sourceType: entry.sourceType,
  sourceId: entry.sourceId,
  sourceLabel: null,
  narration: entry.narration,
  amount: entryAmount(entry),
  isManual: isManualJournalSource(entry.sourceType),
});

export function entryResponse(shop: Shop, entry: PostedEntry): JournalEntryResponse {
  const { amount: total, isManual: _, ...header } = entrySummary(entry);
  return {
    ...header,
    reversesEntryId: null,
    totalDebit: total,
    totalCredit: total,
    lines: entry.lines.map(({ memo = null, customerId = null, supplierId = null, ...own }, position) => {
      const { code: accountCode, name: accountName } = shop.accounts.find(own.accountId);
      const id = seededId(entry.id, position);
      return { ...own, id, accountCode, accountName, memo, customerId, supplierId, position };
    }),
    createdAt: entry.createdAt,
  };
}
