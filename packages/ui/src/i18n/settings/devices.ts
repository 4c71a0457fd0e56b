/**
 * Texts for renaming and revoking a counter's machine. Renaming leaves the counter code alone,
 * while revoking uses it up for the financial year.
 */
export const devicesSettings = {
  renameHint: "What the shop calls this machine. The counter code does not change.",
  revokeBody:
    "This machine will stop syncing and billing. Issued invoices stay on record, and any it has not sent yet can still be delivered. Its counter code cannot be reused this financial year. This cannot be undone.",
  revokeCounterNote: "Counter code {code} will be retired for the rest of this financial year.",
};
