/**
 * Names of the records whose forms can be configured. Each key plus "Fields" is a group in
 * settings: purchase_order leads to purchase_orderFields, hence the underscore.
 */
export const formFieldsSettings = {
  entity: {
    item: "Items",
    supplier: "Suppliers",
    customer: "Customers",
    purchase_order: "Purchase Orders",
    purchase_receipt: "Goods Receipts",
    expense: "Expenses",
    salesperson: "Salespeople",
    bill: "Bills & Estimates",
  },
};
