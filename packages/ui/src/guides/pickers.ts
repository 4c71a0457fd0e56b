import { type GuideRow, guide } from "./registry.ts";

export const pickersGuides: GuideRow[] = [
  guide("billing.invoice.cust-search", "input", "Find a customer", "Finds a customer by name or phone."),
  guide("billing.invoice.cust-result", "button", "Customer found", "Picks this customer."),
  guide("billing.invoice.cust-new", "button", "New customer", "Opens an empty customer form."),
];
