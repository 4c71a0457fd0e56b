/*
 * Collects the guide rows for taking payments, from the point of sale, the bills and the choice of
 * account; the rows for ways to pay follow from methodNames.
 */
import { methodNames } from "#ui/i18n/payment-methods.ts";
import { type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * Each method yields a button and an amount field. String replace swaps only the first underscore,
 * so a key may hold one at most, and a key "credit" would clash with the rows written below.
 */
export const paymentsGuides: GuideRow[] = [
  ...Object.entries(methodNames).flatMap(([method, label]) =>
    guidesOf("billing.pos", [
      [`pay-${method.replace("_", "-")}`, "button", label, "Adds this way to pay; it takes what is left to pay."],
      [`pay-amount-${method.replace("_", "-")}`, "input", `${label} amount`, "What is paid this way."],
    ]),
  ),
  ...guidesOf("billing.pos", [
    ["pay-credit", "button", "Credit", "Puts the unpaid remainder on the customer's account and needs a registered customer."],
    ["pay-amount-credit", "panel", "Credit amount", "The part that is not paid now."],
  ]),
  guide("billing.payment.received-into", "select", "Received into", "Asked only when a payment can go to more than one account."),
  ...guidesOf("billing.bills", [
    ["record-payment-reference", "button", "Add a reference", "For a UPI or cheque number."],
    ["record-payment-btn", "button", "Record payment", "Takes the money on this invoice."],
  ]),
];
