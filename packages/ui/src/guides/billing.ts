import { type GuideRow, guide, guidesOf } from "./registry.ts";

export const billingGuides: GuideRow[] = [
  ...guidesOf("billing.batch-picker", [
    ["modal", "modal", "Which stock?", "Asks which batch an item is sold from."],
    ["list", "menu", "Batches", "The item's batches with their prices and what is left."],
    ["auto-btn", "button", "Let the shop decide", "Sells from the batch the shop picks."],
  ]),
  ...guidesOf("billing.edit", [
    ["excess-modal", "modal", "The new total is lower", "Asks what becomes of money paid too much."],
    ["excess-cancel", "button", "Cancel", "Goes back to the bill without saving it."],
    ["excess-advance", "button", "Keep as advance", "Keeps the money on the customer's account."],
    ["excess-refund", "button", "Refund", "Gives the money back and saves the bill."],
    ["back-to-list", "button", "Back to invoices", "Leaves an invoice that cannot be edited."],
    ["allow", "button", "Allow editing", "Opens the setting that keeps the invoice from being edited."],
  ]),
  guide("billing.draft.back-to-list", "button", "Back to invoices", "Leaves a draft that cannot be opened."),
];
