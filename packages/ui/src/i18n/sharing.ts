/** Share windows of bills and statements, and default share messages. */
export const sharing = {
  invoice: {
    title: "Share invoice",
    paymentPending: "Payment pending",
    expiresOn: "This link expires on",
  },
  ledger: {
    replaceNote: "A new link replaces the current one — the old link stops working.",
    rangeTo: " to ",
    title: "Share ledger",
    expiresOn: "expires",
    from: "From",
    to: "To",
    update: "Update link",
    generate: "Generate link",
    revoke: "Remove link",
    linkOutdated: "The link shows other dates. Update it to send it.",
    customerAhead: "{amount} in your favour",
    supplierAhead: "{amount} paid ahead",
  },
  message: {
    default: {
      invoice: "Hello {customer},\nYour invoice {number} from {shop} for {amount} is ready.\nView it here: {link}\nThank you!",
      estimate: "Hello {customer},\nYour estimate {number} from {shop} for {amount} is ready.\nView it here: {link}\nThank you!",
      customerLedger: "Hello {customer},\nYour statement from {shop} for {number} is ready. Balance: {amount}.\nView it here: {link}",
      supplierLedger: "Hello {customer},\nYour account statement with {shop} for {number} is ready. Balance: {amount}.\nView it here: {link}",
    },
  },
};
