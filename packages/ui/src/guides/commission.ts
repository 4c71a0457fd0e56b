/*
 * Builds the help rows for the commission screens: the plan editor, the two plan controls on the
 * salesperson form, the ledger and the payout window. Each group goes through guidesOf with a
 * dotted screen id and a list of tuples, and the results are spread into one flat array that the
 * catalog spreads again into the registry. The tuples hold key, control kind, title and
 * description, in that order. Nothing here runs after the module has loaded; a change of wording
 * or key takes effect through the registry built from these rows.
 */
import { type GuideRow, guidesOf } from "./registry.ts";

/**
 * Passed to guidesOf as the common id of the plan editor's rows. Keys such as "save-btn" or
 * "back-btn" are short and come up on other screens too, so it is this id that tells them apart.
 */
const plans = "commission.commission-plans";
/**
 * Shared by the ledger's filters, search and pay buttons. The window that those pay buttons lead
 * to has an id of its own.
 */
const ledger = "commission.commission-ledger";
/**
 * The payout rows use bare keys such as "amount" and "submit", which say little without this id.
 */
const payout = "commission.pay-modal";

/**
 * Title and description are both prose and stand side by side, so a swap is easy to overlook. The
 * wording under "balance" fixes the sum: 1,000 earned, 200 reversed and 500 paid leaves 300 owed.
 * If 500 was earned and paid and 100 of it is then reversed, the result is 100 owed back, and a
 * later 400 earned pays out 300. The texts of "amount" and "pay-full" lean on the same figure, so
 * the three have to change together.
 */
export const commissionGuides: GuideRow[] = [
  ...guidesOf(plans, [
    ["back-btn", "button", "Back", "Goes back to the salespersons."],
    ["new-plan-btn", "button", "New plan", "Opens an empty plan."],
    ["plan-item", "button", "Commission plan", "Opens the plan at the right."],
    ["plan-name-input", "input", "Plan name", "What the plan is called on a salesperson's record."],
    ["type-flat", "button", "Flat per bill", "The same amount for every bill."],
    ["type-percentage", "button", "% of bill", "A share of every bill."],
    ["type-tiered", "button", "Tiered / target", "A rate that rises as the salesperson clears higher monthly slabs."],
    ["flat-amount-input", "input", "Amount per bill", "What every bill earns."],
    ["rate-input", "input", "Commission rate", "The percentage of each bill."],
    ["metric-toggle", "button", "Measure by", "Slabs measured in rupees per month or bills per month."],
    ["cap-per-bill-toggle", "button", "Cap commission per bill", "A ceiling on what one bill can earn, for percentage plans."],
    ["cap-per-bill-input", "input", "Most per bill", "The ceiling in rupees."],
    ["cap-per-month-toggle", "button", "Cap commission per month", "A ceiling on one salesperson's earnings in a calendar month."],
    ["cap-per-month-input", "input", "Most per month", "The ceiling in rupees."],
    ["add-slab-btn", "button", "Add slab", "Adds a slab above the last one."],
    ["save-btn", "button", "Save plan", "Saves the plan. Bills already earned on keep their terms."],
    ["cancel-btn", "button", "Cancel", "Closes the plan without saving."],
    ["delete-btn", "button", "Delete", "Removes the plan, after a question."],
    ["confirm-delete-btn", "button", "Delete", "Removes the plan from those who earn on it. What they have earned stays."],
    ["basis-discount", "select", "Before or after discounts", "The rate applies to the bill after discounts or to the items at full price."],
    ["basis-gst", "select", "With or without GST", "The rate applies with or without GST. Changing either basis starts a new plan version."],
  ]),
  ...guidesOf("commission.salesperson-form", [
    ["plan-select", "select", "Commission plan", "Which plan the salesperson earns on."],
    ["manage-plans-link", "nav", "Manage plans", "Opens the commission plans."],
  ]),
  ...guidesOf(ledger, [
    ["export-btn", "button", "Export", "Not available yet - nothing exports commission entries yet."],
    ["search-input", "input", "Search commission", "Finds entries by salesperson, bill or customer."],
    ["period-filter", "button", "Date range", "Which dates the ledger and its tiles cover."],
    ["period-panel", "panel", "Choose dates", "A usual period, or any from one day to another."],
    ["filter-btn", "button", "Filter", "Opens the filters. A dot says that some are set."],
    ["filter-panel", "panel", "Filter commission", "The salespersons to show. Save keeps the filter for next time."],
    ["filter-salesperson", "panel", "Salesperson filter", "Opens the list of salespersons."],
    ["filter-salesperson-list", "input", "Search salespersons", "Finds the salespersons to tick."],
    ["pay-btn", "button", "Pay commission", "Pays a salesperson any amount up to what they are owed."],
    ["pay-row-btn", "button", "Pay", "Pays the salesperson of this entry."],
    ["load-more", "button", "Load more", "Adds the next entries below the last one."],
  ]),
  ...guidesOf(payout, [
    ["salesperson", "select", "Salesperson", "Whom to pay. Beside each name stands what they are owed."],
    ["balance", "panel", "Owed", "Earned, less reversed, less already paid. A reversal of a paid commission shows as owed back and comes off the next payout."],
    ["amount", "input", "Amount", "Any amount up to what is owed."],
    ["pay-full", "button", "Pay full", "Enters all that is owed."],
    ["method", "select", "Payment method", "How the salesperson is paid."],
    ["date", "input", "Paid on", "The day on which the money left."],
    ["paid-from", "select", "Paid from", "The money account the payout left. By default the route for the method."],
    ["memo", "input", "Memo", "A cheque number or another reference."],
    ["cancel", "button", "Cancel", "Pays nothing."],
    ["submit", "button", "Pay", "Records the payout as one entry, Dr Commission Payable, Cr Cash or Bank."],
  ]),
];
