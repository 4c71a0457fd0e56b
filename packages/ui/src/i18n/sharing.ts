/** Statement-link dialog and default share messages. */
export const sharing = {
  ledger: {
    subtitle: "A read-only statement link for {name}",
    replaceNote: "A new link replaces the current one — the old link stops working.",
    rangeTo: " to ",
    title: "Share ledger",
    expiresOn: "expires",
    from: "From",
    to: "To",
    update: "Update link",
    generate: "Generate link",
    revoke: "Remove link",
  },
};
