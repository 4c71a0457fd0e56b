/** Purchase orders, receiving goods, purchase type. */
export const purchasing = {
  list: {
    bulkCancelBody:
      "{n} orders will be cancelled. Nothing is posted to the books by an order, so there is nothing to reverse - but the supplier should be told separately.",
    editOnlyDraft:
      "Goods have arrived against this order, so it can no longer be edited. Raise a new order instead.",
    receiveOnlySent: "Goods can only be received against a sent or partly received order.",
    colPoNumber: "PO#",
  },
  filter: {
    oneSupplierOnly: "Pick one supplier at a time.",
    all: "All",
  },
  taxType: {
    forcedSupplier:
      "This supplier has no GSTIN, so no GST can be claimed. Add their GSTIN to the supplier to change this.",
    gst_itc: "GST — claim input credit",
    gst_no_itc: "GST — no input credit",
  },
  receive: {
    overReceiving: "Over-receipt: {extra} {unit} more than ordered",
    keepExistingNeedsPrice:
      "Type a new price first - stock on the shelf keeps its price unless you change it",
    paymentNote:
      "Reduces what this supplier is owed. It is not allocated to this delivery - see the supplier ledger for what it settles.",
    pickOrderOutstanding: "{count} still outstanding",
    colItem: "Item",
    colReceiveNow: "Receive now",
    colUnitCost: "Unit cost",
    colValue: "Value",
    supplierCard: "Who delivered",
    detailsCard: "Purchase details",
    paymentMemo: "Paid on delivery",
    postError: "Couldn't post this receipt.",
  },
  cancel: {
    body: "Cancel {poNumber}? The order stays on the list with a Cancelled badge - nothing is deleted.",
  },
  form: {
    estimateNote: "Estimated using each item's last purchase price. Actual cost is recorded upon receipt.",
    frozenNotice: "This order is {status}, so it can no longer be edited. Only a draft is editable.",
    colUnit: "Unit",
    colLastPaid: "Prev Cost",
    colAskPrice: "Ask",
    inStock: "In stock",
  },
  status: {
    partialShort: "Partial Recv",
  },
  receipts: {
    paymentPending: "Unpaid",
    paymentPartial: "Part paid",
    paymentPaid: "Paid",
  },
  sort: {
    expected: "PO date",
    supplier: "Supplier",
    total: "Total",
    status: "Status",
    poDate: "PO date",
    poNumber: "PO #",
  },
  detail: {
    moreItems: "more items",
    gstin: "GSTIN",
  },
};
