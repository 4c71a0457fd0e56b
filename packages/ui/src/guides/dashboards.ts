import { type GuideRow, type GuideType, guide } from "./registry.ts";

const home = (control: string, type: GuideType, label: string, description: string) =>
  guide(`dashboard.home.${control}`, type, label, description);

const shift = (control: string, type: GuideType, label: string, description: string) =>
  guide(`dashboard.shift.${control}`, type, label, description);

/** The cards of the owner's dashboard have their rows beside those of the insights. */
export const dashboardsGuides: GuideRow[] = [
  home("period", "select", "Period", "Chooses the days that the figures and cards cover."),
  home("view-all", "button", "View all insights", "Opens the insights for the same period."),
  home("empty", "panel", "No cards", "Stands here while every card is hidden, and leads to their list."),
  home("order-stock", "button", "Order stock", "Opens a new purchase order."),
  shift("stat-bills", "panel", "My bills", "How many bills you have made today. Opens the list of bills."),
  shift(
    "stat-estimates",
    "panel",
    "My estimates",
    "How many estimates you have made today. Opens their list.",
  ),
  shift("stat-returns", "panel", "My returns", "How many returns you have made today. Opens their list."),
  shift("stat-collected", "panel", "Collected", "The money that you have taken today."),
  shift(
    "stat-avg-bill",
    "panel",
    "Average bill value",
    "What one of your bills of today comes to on average.",
  ),
  shift("stat-dues", "panel", "Pending dues", "What customers still owe on your bills. Opens the customers."),
  shift("quick-create", "panel", "Quick create", "Leads to what a shift does most."),
  shift("new-bill", "button", "New bill", "Starts a bill at the counter."),
  shift("new-invoice", "button", "New invoice", "Starts an invoice with all its details."),
  shift("find-customer", "button", "Find a customer", "Opens the list of customers."),
  shift("my-bills", "table", "My bills", "The bills that you made last. A row opens its bill."),
  shift("view-all-bills", "button", "View all bills", "Opens the list of bills."),
  shift("collections", "panel", "Collections", "What you have taken today, by payment method."),
  shift("dues", "table", "Customer dues", "Customers who owe on your bills, with what they owe."),
  shift("dues-search", "input", "Search dues", "Finds a customer who owes by name or phone."),
  shift("dues-row", "button", "Customer who owes", "Opens the record of this customer."),
  shift("view-all-dues", "button", "View all dues", "Opens the list of customers."),
  shift("low-stock", "panel", "Low stock", "Items at or below their alert level."),
];
