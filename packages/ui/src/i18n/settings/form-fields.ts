export const formFieldsSettings = {
  entity: {
    item: "Items",
    supplier: "Suppliers",
    customer: "Customers",
    purchaseOrder: "Purchase Orders",
    purchaseReceipt: "Goods Receipts",
    expense: "Expenses",
    salesperson: "Salespeople",
    bill: "Bills & Estimates",
  },
};
