/*
 * Answers two questions on customers: who has a balance or dealings with the shop, and how one
 * customer stands in detail. The list joins each customer's balance with their entries in the
 * books, filters, sorts and pages them. The detail view draws on finalized bills for spending, on
 * unpaid invoices for what is open and late, and on the books for the last payment. Bills and the
 * listed balances are limited to the customer branches of the call.
 */
import {
  type CustomerFinancials,
  OVERDUE_BANDS,
  type OverdueBand,
} from "#shared/commerce/customer-financials.ts";
import {
  type LedgerAgeBand,
  LedgerPartiesQuerySchema,
  type LedgerPartyRow,
} from "#shared/commerce/ledgers.ts";
import { type Paise, sumPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import { financialYearOf } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, isWithin, pageOf, sortedBy } from "../engine.ts";
import { route } from "../router.ts";
import { customerBalance } from "../trade/customers.ts";
import { listedHere } from "../trade/owners.ts";
import { unpaidInvoices } from "../trade/party-balances.ts";
import { average } from "../trade/sales-figures.ts";

/**
 * The oldest late invoice decides. The leading 0 covers a customer with no unpaid invoice or none
 * late yet. 30 days still falls in the first band, 31 and 60 in the second, 61 in the last.
 */
function ageBand(call: Call, customerId: string): LedgerAgeBand {
  const days = Math.max(0, ...unpaidInvoices(call, customerId).map(({ daysLate }) => daysLate));
  if (days > 60) return "days60Plus";
  return days > 30 ? "days31To60" : "days0To30";
}

/**
 * Needs OVERDUE_BANDS in order of age, as the days turn into an index: 1 to 30 gives 1, 31 to 60
 * gives 2. An index past the end of the list falls back to the oldest band.
 */
function overdueBand(daysLate: number): OverdueBand {
  if (daysLate <= 0) return "current";
  return OVERDUE_BANDS[Math.ceil(daysLate / 30)] ?? "days90Plus";
}

/** A receipt or a payment taken with a bill, whichever is later and still stands. */
function lastPayment({ shop }: Call, customerId: string): CustomerFinancials["lastPayment"] {
  const paid = shop.books.about(customerId).flatMap((entry) => {
    const isPayment = /^(payment|receipt)/.test(entry.source.type) && shop.books.stands(entry);
    const own = entry.lines.filter((line) => line.customerId === customerId);
    // A payment lowers the debt and stands as a negative amount, so the sign is turned: a line of
    // -50000 paise counts as 50000. Entries that raise the debt come out negative and are left out
    // below.
    const paise = own.reduce((sum, line) => sum - line.paise, 0n);
    // A receipt shows the amount on its own record; for a payment taken with a bill the lines give
    // it.
    const amount = shop.receipts.get(entry.source.id)?.amount ?? toRupees(paise);
    return isPayment && paise > 0n ? { date: entry.date, amount } : [];
  });
  return sortedBy(paid, ({ date }) => date).at(-1) ?? null;
}

function financials(call: Call): CustomerFinancials {
  const { shop, customerBranches } = call;
  const { id } = shop.customers.find(call.param("id"));
  // Drafts and voided bills don't count as spending, nor do bills of branches outside the call's
  // customer branches.
  const bills = shop.bills
    .all()
    .filter((bill) => bill.customerId === id && bill.status === "finalized")
    .filter((bill) => customerBranches.includes(bill.branchId));
  const unpaid = unpaidInvoices(call, id);
  const sum = (amounts: Paise[]) => toRupees(sumPaise(amounts));
  const spent = (own: typeof bills) => sum(own.map((bill) => toPaise(bill.total)));
  const year = financialYearOf(call.now);
  // Goes through the bands rather than the invoices, so a band with nothing in it is still given,
  // with a zero sum.
  const overdue = OVERDUE_BANDS.map((name) => [
    name,
    sum(unpaid.flatMap(({ due, daysLate }) => (overdueBand(daysLate) === name ? due : []))),
  ]);
  const lifetimeSpend = spent(bills);
  // The oldest date is taken from the first unpaid invoice, so unpaidInvoices must give the oldest
  // first. The partial flag appears if some party branches are left out, and the whole balance
  // only where the shop has several branches.
  return {
    customerId: id,
    openInvoiceCount: unpaid.length,
    openInvoicesTotal: sum(unpaid.map(({ due }) => due)),
    oldestOpenInvoiceDate: unpaid[0]?.bill.invoiceDate ?? null,
    overdue: Object.fromEntries(overdue),
    lastPayment: lastPayment(call, id),
    ...(customerBranches.length < call.partyBranches.length && { partial: true }),
    ...(shop.branches.size > 1 && { wholeOutstanding: toRupees(customerBalance(shop, id)) }),
    billCount: bills.length,
    lifetimeSpend,
    currentYearSpend: spent(
      bills.filter((bill) => financialYearOf(bill.invoiceDate ?? bill.createdAt) === year),
    ),
    avgOrderValue: average(toPaise(lifetimeSpend), bills.length),
  };
}

/** The days choose who is listed; the balance is that of today. */
function parties(call: Call) {
  const { search, sort, from, to } = call.filters(LedgerPartiesQuerySchema);
  const { shop, customerBranches } = call;
  const found = listedHere(call, shop.customers.all()).flatMap((customer) => {
    const balance = customerBalance(shop, customer.id, customerBranches);
    const entries = shop.books.about(customer.id);
    // Dealings matter only when a from or to date is given; without either, customers with no
    // entries can be listed too.
    const isActive = entries.some(({ date }) => isWithin(date, from, to));
    // Whoever owes nothing is found by name, and doesn't fill the list.
    const isListed = search ? holds([customer.name, customer.phone], search) : balance !== 0n;
    const lastAt = entries.at(-1)?.createdAt ?? "";
    return isListed && (isActive || !(from || to)) ? { customer, balance, lastAt } : [];
  });
  // Kept as functions so that only the order asked for is worked out; the balance is the default.
  const orders = {
    name: () => sortedBy(found, ({ customer }) => customer.name.toLowerCase()),
    recent: () => sortedBy(found, ({ lastAt }) => lastAt, "desc"),
    balance: () => sortedBy(found, ({ balance }) => Number(balance), "desc"),
  };
  // A balance of zero or in the customer's favour is "settled" and needs no look at the invoices.
  return pageOf(
    call,
    orders[sort ?? "balance"](),
    ({ customer: { id, name, phone, defaultPriceTierId }, balance }): LedgerPartyRow => ({
      customerId: id,
      name,
      phone,
      priceTierName: shop.priceTiers.get(defaultPriceTierId)?.name ?? null,
      balance: toRupees(balance),
      ageBand: balance > 0n ? ageBand(call, id) : "settled",
    }),
  );
}

export const partyLedgerRoutes = [
  route("GET /ledger/parties", "customers.view", parties),
  route("GET /customers/{id}/financials", "customers.view", financials),
];
