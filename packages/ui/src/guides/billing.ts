import { type GuideRow, guide } from "./registry.ts";

export const billingGuides: GuideRow[] = [
  guide("billing.batch-picker.modal", "modal", "Which stock?", "Asks which batch an item is sold from."),
  guide(
    "billing.batch-picker.list",
    "menu",
    "Batches",
    "The item's batches with their prices and what is left.",
  ),
  guide(
    "billing.batch-picker.auto-btn",
    "button",
    "Let the shop decide",
    "Sells from the batch the shop picks.",
  ),
  guide(
    "billing.edit.excess-modal",
    "modal",
    "The new total is lower",
    "Asks what becomes of money paid too much.",
  ),
  guide("billing.edit.excess-cancel", "button", "Cancel", "Goes back to the bill without saving it."),
  guide(
    "billing.edit.excess-advance",
    "button",
    "Keep as advance",
    "Keeps the money on the customer's account.",
  ),
  guide("billing.edit.excess-refund", "button", "Refund", "Gives the money back and saves the bill."),
  guide("billing.draft.back-to-list", "button", "Back to invoices", "Leaves a draft that cannot be opened."),
  guide(
    "billing.edit.back-to-list",
    "button",
    "Back to invoices",
    "Leaves an invoice that cannot be edited.",
  ),
];
