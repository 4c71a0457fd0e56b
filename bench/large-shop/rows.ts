import type { SyncBill, SyncBillItem, SyncCustomer, SyncItem } from "#shared/sync/tables.ts";

// Rows of a shop with 50,000 items, 100,000 customers and 30,000 recent bills, the same in every run.

const KINDS = ["Tea", "Rice", "Soap", "Lentils", "Biscuits", "Oil", "Sugar", "Shampoo", "Notebook", "Pickle"];
const MAKERS = ["Annapurna", "Sagar", "Vindhya", "Kaveri", "Himgiri", "Malabar", "Deccan", "Narmada"];
const SIZES = ["100 g", "250 g", "500 g", "1 kg", "2 kg", "5 kg", "small", "family pack"];
const FIRST_NAMES = [
  "Asha",
  "Ravi",
  "Meena",
  "Imran",
  "Lakshmi",
  "Suresh",
  "Farida",
  "Joseph",
  "Gita",
  "Manoj",
];
const LAST_NAMES = ["Sharma", "Patel", "Nair", "Khan", "Reddy", "Das", "Singh", "Iyer", "Fernandes", "Joshi"];

/** Spreads over the whole range in no order, as the server's ids do. */
const scattered = (index: number) => Math.imul(index + 1, 2654435761) >>> 0;
const pick = (list: readonly string[], index: number) => list[scattered(index) % list.length] ?? "";
const money = (index: number, most: number) => `${1 + (scattered(index) % most)}.${10 + (index % 90)}`;
const id = (kind: number, index: number) => {
  const spread = scattered(index).toString(16).padStart(8, "0");
  return `${spread}-000${kind}-4000-8000-${index.toString(16).padStart(12, "0")}`;
};
const updatedAt = "2026-07-14T09:30:00.123456Z";
const many = <Row>(count: number, row: (index: number) => Row) =>
  Array.from({ length: count }, (_, i) => row(i));

export const ITEM_COUNT = 50_000;
export const CUSTOMER_COUNT = 100_000;
export const BILL_COUNT = 30_000;
const LINES_PER_BILL = 4;

function item(index: number): SyncItem {
  return {
    id: id(1, index),
    updatedAt,
    name: `${pick(MAKERS, index)} ${pick(KINDS, index * 3)} ${pick(SIZES, index * 7)} ${index}`,
    aliasCode: `A${index}`,
    barcode: `890${String(scattered(index)).padStart(10, "0")}`,
    hsnCode: "0902",
    uom: "PCS",
    sellingPrice: money(index, 900),
    mrp: money(index, 999),
    minSellingPrice: null,
    gstRate: "5",
    gstType: "inclusive",
    itemType: "product",
    categoryId: id(2, index % 40),
    status: "active",
    stockHint: String(scattered(index) % 300),
    tierPrices: index % 10 === 0 ? [{ tierId: id(3, 1), price: money(index, 800) }] : [],
    taxCategory: "taxable",
  };
}

function customer(index: number): SyncCustomer {
  return {
    id: id(4, index),
    updatedAt,
    name: `${pick(FIRST_NAMES, index)} ${pick(LAST_NAMES, index * 3)} ${index}`,
    phone: `9${String(scattered(index) % 1_000_000_000).padStart(9, "0")}`,
    duesBalance: "0.00",
    defaultPriceTierId: null,
    defaultPaymentMode: null,
    gstin: null,
    billingAddress: `${index % 400} Market Road, Indore`,
    state: "Madhya Pradesh",
  };
}

function line(billIndex: number, lineNo: number): SyncBillItem {
  const index = billIndex * LINES_PER_BILL + lineNo;
  return {
    id: id(6, index),
    itemId: id(1, scattered(index) % ITEM_COUNT),
    name: `${pick(MAKERS, index)} ${pick(KINDS, index * 3)}`,
    quantity: "2",
    uom: "PCS",
    baseQuantity: "2",
    uomFactor: "1",
    unitPrice: money(index, 400),
    discount: "0.00",
    gstRate: "5",
    gstType: "inclusive",
    taxAmount: "9.52",
    lineTotal: "200.00",
    lineNo,
    billDiscountShare: "0.00",
    pointsShare: "0.00",
  };
}

function bill(index: number): SyncBill {
  const createdAt = new Date(Date.UTC(2026, 6, 14) - index * 170_000).toISOString();
  return {
    id: id(5, index),
    updatedAt: createdAt,
    number: `INV/26-27/${String(BILL_COUNT - index).padStart(6, "0")}`,
    seriesCode: "A",
    financialYear: "2627",
    seq: BILL_COUNT - index,
    status: "finalized",
    customerId: id(4, scattered(index) % CUSTOMER_COUNT),
    customerName: `${pick(FIRST_NAMES, index)} ${pick(LAST_NAMES, index * 3)}`,
    customerPhone: null,
    subtotal: "761.90",
    discountAmount: "0.00",
    taxAmount: "38.10",
    roundOff: "0.00",
    total: "800.00",
    amountPaid: "800.00",
    invoiceDate: createdAt.slice(0, 10),
    finalizedAt: createdAt,
    createdAt,
    voidedAt: null,
    voidReason: null,
    restoredAt: null,
    billedByName: "Asha Sharma",
    items: many(LINES_PER_BILL, (lineNo) => line(index, lineNo)),
    afterTaxDiscount: "0.00",
    discountAfterTax: false,
    invoiceSeriesId: null,
    taxPolicy: "regular",
    supplyKind: "intra",
    pointsRedeemed: 0,
    pointsDiscount: "0.00",
  };
}

export const largeShop = () => ({
  items: many(ITEM_COUNT, item),
  customers: many(CUSTOMER_COUNT, customer),
  bills: many(BILL_COUNT, bill),
});
