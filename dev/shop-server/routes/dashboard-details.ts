/*
 * Answers the detailed view behind each dashboard card. The window is resolved once into its bills
 * and those of the period before it, and the card's name then picks the builder. Counters, staff
 * and payments share one breakdown because their rows can take the same shape; sales, items and
 * products each build their own reply. The grouping of bills comes from the dashboard module, so a
 * card and its detail count alike.
 */
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { receivables } from "../trade/party-balances.ts";
import { billsBetween, hourOf, itemsSold, kpi, type SoldItem } from "../trade/sales-figures.ts";
import { type Bucket, bucketsOf, daysIn, grainOf, type Sales, salesIn } from "../trade/sales-trend.ts";
import { stockOf, tracksStock, worthOf } from "../trade/stock.ts";
import { windowOf } from "../trade/windows.ts";
import { categories, counters, figures, headline, payments, staff, trend } from "./dashboard.ts";

/**
 * The least number of days without a sale that puts an item among the slow ones.
 */
const SLOW_DAYS = 30;
/**
 * Goes out in the reply as a second threshold; the slow list is not filtered by it.
 */
const DEAD_DAYS = 90;

/**
 * The shape that counters, staff and payments are brought to, so that one function can compare
 * them. The key ties a row to its earlier self and to the trend points.
 */
interface Row {
  key: string;
  name: string | null;
  revenue: string;
  bills: number;
}

type Rows = (bills: BillRow[]) => Row[];

/**
 * Payment methods have no separate display name, so the method is the key and the name stays null.
 */
const paymentRows: Rows = (bills) =>
  payments(bills).map(({ method, amount, billCount }) => {
    return { key: method, name: null, revenue: amount, bills: billCount };
  });

/**
 * Calls rowsOf on the whole window, on the period before it and on each bucket of both, so rowsOf
 * must give a group the same key whichever bills it gets.
 */
function breakdown(card: string, own: Sales, rowsOf: Rows) {
  const { now, previous } = bucketsOf(own);
  const before = rowsOf(own.before);
  // A group with no bills in a bucket has no key there, rather than a zero.
  const points = (buckets: Bucket[]) =>
    buckets.map(({ label, bills }) => {
      const rows = rowsOf(bills);
      return {
        label,
        revenue: Object.fromEntries(rows.map((row) => [row.key, row.revenue])),
        bills: Object.fromEntries(rows.map((row) => [row.key, row.bills])),
      };
    });
  return {
    card,
    window: own.window,
    grain: grainOf(own.window),
    rows: rowsOf(own.bills).map((row) => {
      // Rows come from the current window, so a group seen only in the earlier period is not
      // listed. One that is new now is compared with zero.
      const earlier = before.find(({ key }) => key === row.key);
      return { ...row, previousRevenue: earlier?.revenue ?? "0.00", previousBills: earlier?.bills ?? 0 };
    }),
    trend: points(now),
    previousTrend: points(previous),
  };
}

function salesDetail(own: Sales) {
  const { bills, before } = own;
  const units = (rows: BillRow[]) => String(itemsSold(rows).reduce((sum, sold) => sum + sold.quantity, 0));
  // Counts different customers, not bills. Bills without a customer id are left out.
  const customers = (rows: BillRow[]) => String(new Set(rows.flatMap((bill) => bill.customerId ?? [])).size);
  // Adds the discount on the bill itself to those on its lines: 10.00 on the bill and 5.00 on one
  // line make 15.00.
  const discount = (rows: BillRow[]) =>
    toRupees(
      rows
        .flatMap((bill) => [bill, ...bill.items])
        .reduce((sum, { discountAmount }) => sum + toPaise(discountAmount), 0n),
    );
  // Gives a row for each slot from 0 up, also where nothing was sold, so charts keep all 7 days
  // and 24 hours.
  const slots = (count: number, slotOf: (bill: BillRow) => number) =>
    Array.from({ length: count }, (_, slot) => ({
      slot,
      ...figures(bills.filter((bill) => slotOf(bill) === slot)),
    }));
  // The weekday is read in UTC from midnight UTC of the invoice date, so the server's time zone
  // can't shift it. Slot 0 is Sunday.
  return {
    card: "sales",
    ...headline(own),
    unitsSold: kpi(units(bills), units(before)),
    customers: kpi(customers(bills), customers(before)),
    discount: kpi(discount(bills), discount(before)),
    trend: trend(own),
    byWeekday: slots(7, (bill) => new Date(`${bill.invoiceDate}T00:00Z`).getUTCDay()),
    byHour: slots(24, hourOf),
  };
}

function itemsDetail(call: Call, { window, bills, before }: Sales) {
  // Lines without an item id are matched by name instead. The lookup further down must build its
  // key the same way or the earlier figures are lost.
  const soldBefore = new Map(itemsSold(before).map((sold) => [sold.itemId ?? sold.name, sold]));
  const categoriesBefore = new Map(categories(call, before).map((row) => [row.name, row.revenue]));
  return {
    card: "items",
    window,
    items: itemsSold(bills).map(({ itemId, name, quantity, revenue, bills: count }) => {
      const earlier = soldBefore.get(itemId ?? name);
      return {
        itemId,
        name,
        bills: count,
        quantity: String(quantity),
        revenue: toRupees(revenue),
        previousQuantity: String(earlier?.quantity ?? 0),
        previousRevenue: toRupees(earlier?.revenue ?? 0n),
      };
    }),
    categories: categories(call, bills).map((row) => ({
      ...row,
      previousRevenue: categoriesBefore.get(row.name) ?? "0.00",
    })),
  };
}

/**
 * A sold row known to have an item id, which the stock and cost lookups need.
 */
type Product = SoldItem & { itemId: string };

/** How fast goods sell, which don't, and what they earn. */
function productsDetail(call: Call, { window, bills }: Sales) {
  const days = daysIn(window.from, window.to);
  const sold = itemsSold(bills).filter((row): row is Product => row.itemId !== null);
  // Stock is held in thousandths of a unit: 2500 becomes 2.5.
  const stockIn = (itemId: string) => stockOf(call.shop, itemId, call.viewedBranches) / 1000;
  const fast = sold
    .map(({ itemId, name, quantity, revenue, bills: count }) => {
      // Null marks goods whose stock is not tracked, which is different from having none left.
      const stock = tracksStock(call.shop.items.get(itemId)) ? stockIn(itemId) : null;
      // With 60 sold in 30 days, perDay is "2.00", and a stock of 45 covers 22 days, rounded down.
      // Stock below zero gives 0 days.
      return {
        itemId,
        name,
        quantity: String(quantity),
        revenue: toRupees(revenue),
        bills: count,
        perDay: (quantity / days).toFixed(2),
        stock: stock === null ? null : String(stock),
        daysCover: stock === null ? null : Math.max(0, Math.floor(stock / (quantity / days))),
      };
    })
    .sort((a, b) => Number(b.quantity) - Number(a.quantity));
  const maySeeCost = call.may("billing.margin.view");
  const costed = margins(call, sold);
  // Without the margin permission, the stock values, the margins and the uncosted count are left
  // out altogether. That last figure is the number of sold items that got no margin row.
  return {
    card: "products",
    window,
    slowDays: SLOW_DAYS,
    deadDays: DEAD_DAYS,
    fast,
    slow: slowProducts(call, stockIn).map(({ stockValue, ...row }) =>
      maySeeCost ? { ...row, stockValue } : row,
    ),
    ...(maySeeCost && { margins: costed, uncosted: sold.length - costed.length }),
  };
}

function slowProducts(call: Call, stockIn: (itemId: string) => number) {
  const today = businessDate(call.now);
  // Each later line overwrites the date before it, so this holds the latest sale as long as
  // billsBetween returns bills oldest first.
  const lastSold = new Map<string | null, string>();
  for (const bill of billsBetween(call, "", today)) {
    for (const line of bill.items) lastSold.set(line.itemId, bill.invoiceDate ?? "");
  }
  // An item never sold has null days and is treated as just slow enough, so it is listed. One sold
  // 29 days ago is not, and one sold 30 days ago is. Items with no stock drop out, and the largest
  // stock value comes first.
  return call.shop.items
    .all()
    .filter(tracksStock)
    .map((item) => {
      const last = lastSold.get(item.id);
      const stock = stockIn(item.id);
      return {
        itemId: item.id,
        name: item.name,
        stock: String(stock),
        daysSinceSale: last ? daysIn(last, today) - 1 : null,
        stockValue: toRupees(worthOf(call.shop, item.id, call.viewedBranches)),
      };
    })
    .filter((row) => Number(row.stock) > 0 && (row.daysSinceSale ?? SLOW_DAYS) >= SLOW_DAYS)
    .sort((a, b) => Number(b.stockValue) - Number(a.stockValue));
}

const margins = (call: Call, sold: Product[]) =>
  sold.flatMap(({ itemId, name, quantity, taxable, cost, bills }) => {
    // Items no longer in the table or without a cost are passed over; a zero cost would show the
    // whole sale as profit.
    if (!call.shop.items.get(itemId) || cost === 0n) return [];
    // Profit is measured on the taxable amount, not on revenue. Taxable 150.00 and cost 90.00 for
    // 4 units give a profit of 60.00, a margin of 40.00 percent and 15.00 per unit. With nothing
    // taxable the percentage is null, which avoids dividing by zero.
    const profit = taxable - cost;
    return [
      {
        itemId,
        name,
        quantity: String(quantity),
        bills,
        sales: toRupees(taxable),
        cost: toRupees(cost),
        profit: toRupees(profit),
        marginPct: taxable > 0n ? ((Number(profit) / Number(taxable)) * 100).toFixed(2) : null,
        profitPerUnit: (Number(profit) / 100 / quantity).toFixed(2),
      },
    ];
  });

function detail(call: Call) {
  const card = call.param("card");
  // Without a window in the query, today is used. The dues card ignores these sales and asks for
  // the receivables directly.
  const own = salesIn(call, windowOf(businessDate(call.now), call.query, "today"));
  if (card === "sales") return salesDetail(own);
  if (card === "dues") return { card, receivables: receivables(call) };
  if (card === "counters") return breakdown(card, own, (bills) => counters(call, bills));
  if (card === "staff") return breakdown(card, own, (bills) => staff(call, bills));
  if (card === "payments") return breakdown(card, own, paymentRows);
  return card === "items" ? itemsDetail(call, own) : productsDetail(call, own);
}

export const dashboardDetailRoutes = [route("GET /dashboard/detail/{card}", "reports.view", detail)];
