/** Sales returns list, detail, invoice picker and composer. */
export const returns = {
  detail: {
    voidBody:
      "The goods go back off the shelf, and the invoice — and any bill its credit settled — owes that money again. The return stays on record as cancelled.",
    deleteBody:
      "The return is reversed with an entry dated today and removed from every list. Its number {number} is left as a gap.",
    voidedBannerBody:
      "This return was reversed. The goods it credited are returnable again and the ledger carries a reversing entry.",
  },
  picker: {
    emptyOffline:
      "Not in this counter’s offline copy. A bill older than 60 days, or one rung up on another day, needs a connection - reconnect to find it.",
    offlineNote:
      "Offline: showing this counter’s own copy. Invoices already returned in full cannot be filtered out until you reconnect.",
  },
  editBlocked: {
    "credit-used":
      "Its store credit already settled another invoice, so it cannot be edited. Cancel it instead.",
    "cross-branch":
      "This return credits another branch’s invoice, so it cannot be edited. Cancel it and take the return again.",
  },
  compose: {
    creditAskBody: "{amount} is due on their other invoices. Where should this return’s money go?",
    outsideWindow: "This shop allows returns within {days} days. This invoice is {age} days old.",
    refundCreditHint:
      "Credited to their account - it settles their other unpaid invoices first, and anything left stays on account.",
    editKeepsCash:
      "The refund method stays as issued. Anything above what the invoice still owes is paid out in cash.",
    editKeepsCredit:
      "The refund method stays as issued: anything above what the invoice still owes is held on the customer’s account.",
  },
  sort: {
    date: "Date",
    amount: "Amount",
    number: "Return #",
  },
};
