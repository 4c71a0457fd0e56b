import type {
  AccountLedgerResponse,
  LedgerEntryKind,
  LedgerRow,
} from "#shared/accounting/account-ledgers.ts";
import { isManualJournalSource, type JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { JournalEntryResponse } from "#shared/accounting/journals.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { type Paise, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import { seededId } from "../seed/ids.ts";
import type { Shop } from "../store.ts";

interface PostedLine {
  accountId: string;
  debit: string;
  credit: string;
  memo?: string | null | undefined;
  customerId?: string | null | undefined;
  supplierId?: string | null | undefined;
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

function sales(shop: Shop): PostedEntry[] {
  const account = (role: PostingRole) => shop.postingRules.get(role);
  return shop.bills.all().flatMap((bill) => {
    if (bill.status !== "finalized" || !bill.billNumber) return [];
    const { cgst, sgst, igst } = splitGstHeads(bill.taxAmount, bill.supplyKind);
    const credits = [
      line(
        account("sales_revenue"),
        toPaise(bill.taxAmount) + toPaiseSigned(bill.roundOff) - toPaise(bill.total),
      ),
      line(account("output_cgst"), -toPaise(cgst)),
      line(account("output_sgst"), -toPaise(sgst)),
      line(account("output_igst"), -toPaise(igst)),
      line(account("rounding_off"), -toPaiseSigned(bill.roundOff)),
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
        ...credits,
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

const vouchers = (shop: Shop) =>
  shop.vouchers.all().map((voucher): PostedEntry => {
    const { id, number, voucherDate: date, narration, createdAt, lines } = voucher;
    return { id, number, date, sourceType: "voucher", sourceId: id, narration, createdAt, lines };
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

const KINDS: Partial<Record<JournalSourceType, LedgerEntryKind>> = {
  bill: "sale",
  payment: "receipt",
  receipt: "receipt",
  supplier_payment: "supplier_payment",
  voucher: "journal",
};

interface LedgerWindow {
  dateFrom?: string | null | undefined;
  dateTo?: string | null | undefined;
  customerId?: string | null | undefined;
  supplierId?: string | null | undefined;
  kinds?: LedgerEntryKind[] | null | undefined;
}

/** The movements of one account, oldest first. `closing` is its balance today, debits above zero. */
export function accountLedger(
  shop: Shop,
  accountId: string,
  closing: Paise,
  window: LedgerWindow,
): Omit<AccountLedgerResponse, "nextCursor"> {
  const account = shop.accounts.find(accountId);
  const sign = ["liability", "equity", "income"].includes(account.type) ? -1n : 1n;
  const { dateFrom, dateTo, customerId, supplierId, kinds } = window;
  const moved = ({ debit, credit }: PostedLine) => toPaise(debit) - toPaise(credit);
  const nameOf = (own: PostedLine) =>
    (shop.customers.get(own.customerId ?? "") ?? shop.suppliers.get(own.supplierId ?? ""))?.name ?? null;

  const all = journalOf(shop)
    .reverse()
    .flatMap((entry) => entry.lines.flatMap((own) => (own.accountId === accountId ? [{ entry, own }] : [])))
    .filter(
      ({ entry, own }) =>
        (!customerId || own.customerId === customerId) &&
        (!supplierId || own.supplierId === supplierId) &&
        (!kinds?.length || kinds.includes(KINDS[entry.sourceType] ?? "other")),
    );
  const later = all.filter(({ entry }) => dateFrom && entry.date >= dateFrom);
  const shown = (dateFrom ? later : all).filter(({ entry }) => !dateTo || entry.date <= dateTo);
  const isWhole = !customerId && !supplierId && !kinds?.length;
  const sum = (rows: { own: PostedLine }[]) => rows.reduce((total, { own }) => total + moved(own), 0n);
  const opening = isWhole ? closing - sum(dateFrom ? later : all) : 0n;

  let running = opening;
  const rows = shown.map(({ entry, own }): LedgerRow => {
    running += moved(own);
    // The documents put their main account first, and tax after it.
    const largest = entry.lines.find((other) => moved(other) > 0n !== moved(own) > 0n);
    return {
      entryId: entry.id,
      entryNumber: entry.number,
      entryDate: entry.date,
      narration: entry.narration,
      sourceType: entry.sourceType,
      sourceId: entry.sourceId,
      sourceLabel: null,
      contraAccount: largest ? (shop.accounts.get(largest.accountId)?.name ?? null) : null,
      contraParty: largest ? nameOf(largest) : null,
      partyName: nameOf(own),
      debit: own.debit,
      credit: own.credit,
      runningBalance: toRupees(sign * running),
      rate: null,
    };
  });
  const total = (side: "debit" | "credit") =>
    toRupees(shown.reduce((paise, { own }) => paise + toPaise(own[side]), 0n));
  return {
    account,
    openingBalance: toRupees(sign * opening),
    closingBalance: toRupees(sign * running),
    totalDebit: total("debit"),
    totalCredit: total("credit"),
    movementCount: rows.length,
    rows,
  };
}
