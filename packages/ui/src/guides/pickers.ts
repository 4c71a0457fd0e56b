/*
 * Describes the customer picker of an invoice; its ids begin with "billing.invoice", which also
 * sets module and screen.
 */
import { guidesOf } from "./registry.ts";

export const pickersGuides = guidesOf("billing.invoice", [
  ["cust-search", "input", "Find a customer", "Finds a customer by name or phone."],
  ["cust-result", "button", "Customer found", "Picks this customer."],
  ["cust-new", "button", "New customer", "Opens an empty customer form."],
]);
