import { type GuideRow, guidesOf } from "./registry.ts";

/** The cards of the owner's dashboard have their rows beside those of the insights. */
export const dashboardsGuides: GuideRow[] = [
  ...guidesOf("dashboard.home", [
    ["period", "select", "Period", "Chooses the days that the figures and cards cover."],
    ["view-all", "button", "View all insights", "Opens the insights for the same period."],
    ["empty", "panel", "No cards", "Stands here while every card is hidden, and leads to their list."],
    ["order-stock", "button", "Order stock", "Opens a new purchase order."],
  ]),
  ...guidesOf("dashboard.shift", [
    ["stat-bills", "panel", "My bills", "How many bills you have made today. Opens the list of bills."],
    ["stat-estimates", "panel", "My estimates", "How many estimates you have made today. Opens their list."],
    ["stat-returns", "panel", "My returns", "How many returns you have made today. Opens their list."],
    ["stat-collected", "panel", "Collected", "The money that you have taken today."],
    ["stat-avg-bill", "panel", "Average bill value", "What one of your bills of today comes to on average."],
    ["stat-dues", "panel", "Pending dues", "What customers still owe on your bills. Opens the customers."],
    ["quick-create", "panel", "Quick create", "Leads to what a shift does most."],
    ["new-bill", "button", "New bill", "Starts a bill at the counter."],
    ["new-invoice", "button", "New invoice", "Starts an invoice with all its details."],
    ["find-customer", "button", "Find a customer", "Opens the list of customers."],
    ["my-bills", "table", "My bills", "The bills that you made last. A row opens its bill."],
    ["view-all-bills", "button", "View all bills", "Opens the list of bills."],
    ["collections", "panel", "Collections", "What you have taken today, by payment method."],
    ["dues", "table", "Customer dues", "Customers who owe on your bills, with what they owe."],
    ["dues-search", "input", "Search dues", "Finds a customer who owes by name or phone."],
    ["dues-row", "button", "Customer who owes", "Opens the record of this customer."],
    ["view-all-dues", "button", "View all dues", "Opens the list of customers."],
    ["low-stock", "panel", "Low stock", "Items at or below their alert level."],
  ]),
];
