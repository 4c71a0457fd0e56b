/**
 * Hints on alert timing; before3, onDue and after7 count from the due date.
 */
export const notificationsSettings = {
  msmePaymentDesc: "A supplier payment nears the 45-day limit.",
  expiryWindowDesc: "Days ahead to warn.",
  before3: "3 days before",
  onDue: "On due date",
  after7: "7 days after",
};
