/*
 * Builds complete rows of the pulled tables out of an id and a few overrides. Where a builder
 * takes a row, its fields are spread last and win over the defaults; even a key given as
 * `undefined` replaces its default. No schema runs here, so defaults that parsing would add are
 * absent unless a builder names them.
 */
import type { SyncBill, SyncCustomer, SyncItem } from "./tables.ts";

// Small rows as the server sends them; a test names only what it is about.

const updatedAt = "2026-07-14T09:30:00.123456Z";

/**
 * The id doubles as the name, so a test can tell rows apart without naming them.
 */
export const pulledItem = (row: Partial<SyncItem> & { id: string }): SyncItem => ({
  updatedAt,
  name: row.id,
  aliasCode: null,
  barcode: null,
  hsnCode: null,
  uom: "PCS",
  sellingPrice: "100.00",
  mrp: null,
  minSellingPrice: null,
  gstRate: "5",
  gstType: "inclusive",
  itemType: "product",
  categoryId: null,
  status: "active",
  stockHint: null,
  tierPrices: [],
  taxCategory: "taxable",
  displayName: null,
  printNote: null,
  ...row,
});

export const pulledCustomer = (row: Partial<SyncCustomer> & { id: string }): SyncCustomer => ({
  updatedAt,
  name: row.id,
  phone: null,
  duesBalance: "0.00",
  defaultPriceTierId: null,
  defaultPaymentMode: null,
  gstin: null,
  billingAddress: null,
  state: null,
  ...row,
});

/**
 * The sums agree with the single default line: 100.00 + 5.00 = 105.00, paid in full. They are not
 * worked out from `items`, so a test that changes one has to change the other. Each bill gets
 * `seq` 1 unless told otherwise, whatever its number.
 */
export const pulledBill = (row: Partial<SyncBill> & { id: string }): SyncBill => ({
  updatedAt,
  number: row.id,
  seriesCode: "A",
  financialYear: "2627",
  seq: 1,
  status: "finalized",
  customerId: null,
  customerName: null,
  customerPhone: null,
  subtotal: "100.00",
  discountAmount: "0.00",
  taxAmount: "5.00",
  roundOff: "0.00",
  total: "105.00",
  amountPaid: "105.00",
  invoiceDate: "2026-07-14",
  finalizedAt: "2026-07-14T09:30:00.000Z",
  createdAt: "2026-07-14T09:30:00.000Z",
  voidedAt: null,
  voidReason: null,
  restoredAt: null,
  billedByName: "Asha",
  items: [pulledBillLine(`${row.id}-1`)],
  afterTaxDiscount: "0.00",
  discountAfterTax: false,
  invoiceSeriesId: null,
  pointsRedeemed: 0,
  pointsDiscount: "0.00",
  ...row,
});

/**
 * The price includes the tax, so 105.00 is also the line's total. Bill "b1" gives its line the id
 * "b1-1".
 */
export const pulledBillLine = (id: string, lineNo = 1): SyncBill["items"][number] => ({
  id,
  itemId: null,
  name: "Tea",
  quantity: "1",
  uom: "PCS",
  baseQuantity: "1",
  uomFactor: "1",
  unitPrice: "105.00",
  discount: "0.00",
  gstRate: "5",
  gstType: "inclusive",
  taxAmount: "5.00",
  lineTotal: "105.00",
  lineNo,
  billDiscountShare: "0.00",
  pointsShare: "0.00",
});

export const pulledSetting = (id: string, key: string, value: unknown) => ({
  id,
  updatedAt,
  scope: "company",
  scopeId: "",
  key,
  value,
});

export const pulledUser = (id: string, permissions: string[] = []) => ({
  id,
  updatedAt,
  name: id,
  pinHash: null,
  pinUpdatedAt: null,
  permissions,
  roleName: null,
  branchIds: [],
});

/**
 * The open row type lets any field through, so a misspelt one is not caught by the compiler.
 * `numberMode` and `gstFrom` are left out, as in a row of an older server.
 */
export const pulledBranch = (row: { id: string } & Record<string, unknown>) => ({
  updatedAt,
  name: row.id,
  code: row.id,
  invoiceCode: null,
  isTrading: true,
  isActive: true,
  registrationId: "r1",
  gstin: null,
  scheme: "regular",
  state: null,
  ...row,
});
