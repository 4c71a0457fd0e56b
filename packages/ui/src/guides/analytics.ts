import type { AnalyticsCard } from "#shared/reports/dashboards.ts";
import { type Control, type GuideRow, guidesOf } from "./registry.ts";

const CARDS: Record<Exclude<AnalyticsCard, "kpis">, readonly [label: string, description: string]> = {
  trend: ["Sales trend", "Sales through the period, beside the period before. Opens the sales in detail."],
  "profit-loss": ["Profit & Loss", "What is left of the income after all costs. Opens the statement."],
  payments: ["Sales by payment", "How customers paid. Opens the payment methods in detail."],
  "top-items": ["Top items", "What sold best in the period. Opens all items that were sold."],
  categories: ["Top categories", "Which categories sold best. Opens all of them."],
  dues: ["Customer dues", "What customers owe, and for how long. Opens the customers who owe."],
  counters: ["Sales by counter", "What each counter sold. Opens the counters in detail."],
  staff: ["Sales by staff", "What each member of staff sold. Opens the staff in detail."],
  "low-stock": ["Low stock", "Items at or below their alert level. Opens the whole list."],
  "item-performance": ["Item performance", "Items ranked by speed or margin. Opens the whole ranking."],
  "recent-invoices": ["Recent invoices", "The bills made last. Opens the list of bills."],
};

/** The cards of a home screen, given as "dashboard.home". */
export function analyticsCardGuideEntries(moduleScreen: string): GuideRow[] {
  return guidesOf(moduleScreen, [
    ["stat-revenue", "button", "Sales", "What was sold in the period. Opens the sales in detail."],
    ["stat-bills", "button", "Bills", "How many bills were made. Opens the sales in detail."],
    ["stat-avg-bill", "button", "Average bill value", "What one bill came to. Opens the sales in detail."],
    ["stat-outstanding", "button", "Customer dues", "What customers owe now. Opens the customers who owe."],
    ["counters-measure", "select", "Counter measure", "Ranks the counters by value or by number of bills."],
    ["staff-measure", "select", "Staff measure", "Ranks the staff by value or by number of bills."],
    ["low-stock", "panel", "Low stock card", "The items that need ordering first."],
    ["perf-ranking", "select", "Item ranking", "Chooses what the items are ranked by."],
    ...Object.entries(CARDS).map(([card, texts]): Control => [`card-${card}`, "button", ...texts]),
  ]);
}

const INSIGHT_DETAIL_TITLES = {
  sales: "Sales",
  payments: "Sales by payment",
  items: "Items and categories",
  counters: "Sales by counter",
  staff: "Sales by staff",
  dues: "Customer dues",
  stock: "Low stock",
  advice: "All insights",
  profit: "Profit & Loss",
  products: "Item performance",
};
type InsightDetail = keyof typeof INSIGHT_DETAIL_TITLES;

/** The controls of one page of details. */
const detailRows = (detail: InsightDetail, controls: readonly Control[]): GuideRow[] => guidesOf(`insights.detail-${detail}`, controls);

/** What every page of details has. Dues and stock are as of today: they have no period. */
export function insightDetailGuideEntries(detail: InsightDetail): GuideRow[] {
  const back: Control = ["back", "button", "Back to Insights", "Leads back to the insights, for the same period."];
  if (detail === "dues" || detail === "stock") return detailRows(detail, [back]);
  return detailRows(detail, [
    back,
    ["range-btn", "button", "Period", `Chooses the days that “${INSIGHT_DETAIL_TITLES[detail]}” covers.`],
    ["range-panel", "menu", "Period picker", "The usual periods, and a calendar for any other."],
    ["comparison", "panel", "Compared with", "The period before, with which the figures are compared."],
  ]);
}

const RANKING_SUBJECTS = { payments: "payment method", counters: "counter", staff: "member of staff" };

/** The pages that rank: payment methods, counters, staff. */
export function rankingDetailGuideEntries(detail: keyof typeof RANKING_SUBJECTS): GuideRow[] {
  const noun = RANKING_SUBJECTS[detail];
  return detailRows(detail, [
    ["stat-revenue", "panel", "Sales", "What was sold in the period."],
    ["stat-bills", "panel", "Bills", "How many bills were made in the period."],
    ["stat-avg-bill", "panel", "Average bill value", "What one bill came to on average."],
    ["stat-count", "panel", "How many", `Counts each ${noun} with sales in the period.`],
    ["ranking", "panel", "Ranking", `Every ${noun}, ranked by the chosen measure.`],
    ["measure", "select", "Measure", "Ranks by value or by number of bills."],
    ["trend", "panel", "Trend", `One ${noun} through the period.`],
    ["pick", "select", `Which ${noun}`, `Chooses the ${noun} of the trend. A row of the table does the same.`],
    ["table", "table", "In detail", `Every ${noun} with its figures.`],
  ]);
}

const DETAILS: readonly InsightDetail[] = ["sales", "payments", "items", "counters", "staff", "dues", "stock", "advice", "profit", "products"];

export const analyticsGuides: GuideRow[] = [
  ...analyticsCardGuideEntries("dashboard.home"),
  ...analyticsCardGuideEntries("insights.home"),
  ...DETAILS.flatMap(insightDetailGuideEntries),
  ...detailRows("sales", [
    ["stat-revenue", "panel", "Sales", "What was sold in the period."],
    ["stat-bills", "panel", "Bills", "How many bills were made in the period."],
    ["stat-avg-bill", "panel", "Average bill value", "What one bill came to on average."],
    ["stat-units", "panel", "Units sold", "How many units left the shop."],
    ["stat-customers", "panel", "Customers", "How many different customers bought."],
    ["stat-discount", "panel", "Discounts", "What was given away in discounts."],
    ["trend", "panel", "Sales trend", "Sales through the period, beside the period before."],
    ["measure", "select", "Measure", "Draws the trend by value, number of bills or average bill."],
    ["by-weekday", "panel", "By day of the week", "Shows on which days the shop sells most."],
    ["by-hour", "panel", "By hour of the day", "Shows at which hours the shop sells most."],
    ["table", "table", "In detail", "The figures of each hour, day or month of the trend."],
  ]),
  ...rankingDetailGuideEntries("payments"),
  ...rankingDetailGuideEntries("counters"),
  ...rankingDetailGuideEntries("staff"),
  ...detailRows("items", [
    ["ranking", "panel", "Top items", "The items that sold best in the period."],
    ["measure", "select", "Measure", "Ranks the items by value or by quantity."],
    ["table", "table", "In detail", "Every item that was sold, with its figures."],
    ["categories", "panel", "Top categories", "What each category sold."],
    ["category-table", "table", "Categories in detail", "Every category with its figures."],
  ]),
  ...detailRows("dues", [
    ["stat-total", "panel", "Customer dues", "Everything that customers owe today."],
    ["stat-customers", "panel", "Customers who owe", "How many customers owe something."],
    ["stat-overdue", "panel", "Overdue", "What should have been paid already."],
    ["stat-current", "panel", "Not yet due", "What customers still have time to pay."],
    ["aging", "panel", "How long it has been owed", "Dues by the days since they should have been paid."],
    ["table", "table", "Who owes you", "The customers who owe. A row opens its ledger."],
  ]),
  ...detailRows("stock", [
    ["stat-out", "panel", "Out of stock", "How many items are sold out."],
    ["stat-low", "panel", "Running low", "How many more are at or below their alert level."],
    ["table", "table", "Low stock", "The items to order. A row opens its item."],
  ]),
  ...detailRows("advice", [
    ["topics", "select", "Topics", "Shows the insights of one topic only."],
    ["group-attention", "panel", "Needs attention", "What costs money until somebody acts."],
    ["group-watch", "panel", "Watch", "What may become a problem."],
    ["group-opportunity", "panel", "Opportunities", "Where the shop could earn more."],
    ["group-good", "panel", "Good news", "What has become better."],
  ]),
  ...detailRows("profit", [
    ["stat-net", "panel", "Net profit", "What is left of the income after all costs."],
    ["stat-income", "panel", "Income", "What the shop earned in the period."],
    ["stat-expenses", "panel", "Expenses", "All costs of the period, the goods included."],
    ["stat-margin", "panel", "Margin", "The share of the income that is left."],
    ["flow", "panel", "Where the sales money went", "Parts the income into goods, other costs and profit."],
    ["costs", "panel", "Largest costs", "The accounts that cost the shop most."],
    ["table", "table", "Statement", "Income and costs, account by account."],
    ["open-report", "button", "Open full report", "Opens the profit and loss report."],
  ]),
  ...detailRows("products", [
    ["ranking", "select", "Item ranking", "Chooses what the items are ranked by."],
    ["chart", "panel", "Ranking", "The first items of the chosen ranking."],
    ["table", "table", "In detail", "Every item of the ranking. A row opens its item."],
  ]),
];
