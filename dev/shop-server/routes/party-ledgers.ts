import type { CustomerFinancials } from "#shared/commerce/customer-financials.ts";
import type { LedgerAgeBand, LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, pageOf } from "../engine.ts";
import { route } from "../router.ts";

function ageBand(call: Call, customerId: string): LedgerAgeBand {
  const today = Date.parse(businessDate(call.now));
  const oldest = call.shop.bills
    .all()
    .find((bill) => bill.customerId === customerId && Number(bill.balanceDue) > 0);
  const days = oldest?.invoiceDate ? (today - Date.parse(oldest.invoiceDate)) / 86_400_000 : 0;
  if (days > 60) return "days60Plus";
  return days > 30 ? "days31To60" : "days0To30";
}

function financials(call: Call): CustomerFinancials {
  const { id } = call.shop.customers.find(call.param("id"));
  const bills = call.shop.bills.all().filter((bill) => bill.customerId === id && bill.status === "finalized");
  const open = bills.filter((bill) => Number(bill.balanceDue) > 0);
  const sum = (amounts: string[]) => toRupees(amounts.reduce((total, amount) => total + toPaise(amount), 0n));
  const spend = sum(bills.map((bill) => bill.total));
  const due = sum(open.map((bill) => bill.balanceDue));
  const last = call.shop.receipts.all().findLast((receipt) => receipt.customerId === id);
  return {
    customerId: id,
    openInvoiceCount: open.length,
    openInvoicesTotal: due,
    oldestOpenInvoiceDate: open[0]?.invoiceDate ?? null,
    overdue: { current: due, days1To30: "0.00", days31To60: "0.00", days61To90: "0.00", days90Plus: "0.00" },
    lastPayment: last ? { date: last.receiptDate, amount: last.amount } : null,
    billCount: bills.length,
    lifetimeSpend: spend,
    currentYearSpend: spend,
    avgOrderValue: toRupees(bills.length ? toPaise(spend) / BigInt(bills.length) : 0n),
  };
}

export const partyLedgerRoutes = [
  route("GET /ledger/parties", "customers.view", (call) => {
    const { search, sort } = call.query;
    const rows = call.shop.customers
      .all()
      .filter(
        // Whoever owes nothing is found by name, and doesn't fill the list.
        ({ name, phone, balance }) => (search ? holds([name, phone], search) : Number(balance) !== 0),
      )
      .sort((a, b) => (sort === "name" ? (a.name < b.name ? -1 : 1) : Number(b.balance) - Number(a.balance)));
    return pageOf(
      call,
      rows,
      ({ id, name, phone, balance, defaultPriceTierId }): LedgerPartyRow => ({
        customerId: id,
        name,
        phone,
        priceTierName: call.shop.priceTiers.get(defaultPriceTierId)?.name ?? null,
        balance,
        ageBand: Number(balance) > 0 ? ageBand(call, id) : "settled",
      }),
    );
  }),
  route("GET /customers/{id}/financials", "customers.view", financials),
];
