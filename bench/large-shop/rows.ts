/*
 * Makes the rows of a large shop by arithmetic on an index, with no random source and no clock
 * among the values set here. An id follows from a kind and an index, so a bill can name its
 * customer and a bill line its item without a lookup. Each call of largeShop builds all three
 * tables in memory, the bills with their lines inside them.
 */
import { pulledBill, pulledBillLine, pulledCustomer, pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import type { SyncBill, SyncBillItem } from "#shared/sync/tables.ts";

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
/**
 * The part before the point runs from 1 to most, the part after it from 10 to 99. money(0, 900)
 * gives 62.10, since 2654435761 leaves 61 when divided by 900.
 */
const money = (index: number, most: number) => `${1 + (scattered(index) % most)}.${10 + (index % 90)}`;
/**
 * id(1, 0) gives 9e3779b1-0001-4000-8000-000000000000. The kind must stay one digit to keep the
 * shape of a UUID. It also keeps an item and a customer of the same index apart, and the index at
 * the end keeps rows of one kind apart.
 */
const id = (kind: number, index: number) => {
  const spread = scattered(index).toString(16).padStart(8, "0");
  return `${spread}-000${kind}-4000-8000-${index.toString(16).padStart(12, "0")}`;
};
const many = <Row>(count: number, row: (index: number) => Row) =>
  Array.from({ length: count }, (_, i) => row(i));

export const ITEM_COUNT = 50_000;
export const CUSTOMER_COUNT = 100_000;
export const BILL_COUNT = 30_000;
const LINES_PER_BILL = 4;

/**
 * A scattered number has at most ten digits, so the barcode is always 13 long. Every tenth item
 * has a price for the one tier.
 */
const item = (index: number) =>
  pulledItem({
    id: id(1, index),
    name: `${pick(MAKERS, index)} ${pick(KINDS, index * 3)} ${pick(SIZES, index * 7)} ${index}`,
    aliasCode: `A${index}`,
    barcode: `890${String(scattered(index)).padStart(10, "0")}`,
    hsnCode: "0902",
    sellingPrice: money(index, 900),
    mrp: money(index, 999),
    categoryId: id(2, index % 40),
    stockHint: String(scattered(index) % 300),
    tierPrices: index % 10 === 0 ? [{ tierId: id(3, 1), price: money(index, 800) }] : [],
  });

const customer = (index: number) =>
  pulledCustomer({
    id: id(4, index),
    name: `${pick(FIRST_NAMES, index)} ${pick(LAST_NAMES, index * 3)} ${index}`,
    phone: `9${String(scattered(index) % 1_000_000_000).padStart(9, "0")}`,
    billingAddress: `${index % 400} Market Road, Indore`,
    state: "Madhya Pradesh",
  });

function line(billIndex: number, lineNo: number): SyncBillItem {
  const index = billIndex * LINES_PER_BILL + lineNo;
  return {
    ...pulledBillLine(id(6, index), lineNo),
    itemId: id(1, scattered(index) % ITEM_COUNT),
    name: `${pick(MAKERS, index)} ${pick(KINDS, index * 3)}`,
    quantity: "2",
    baseQuantity: "2",
    unitPrice: money(index, 400),
    taxAmount: "9.52",
    lineTotal: "200.00",
  };
}

function bill(index: number): SyncBill {
  // Bill 0 is the newest and has the highest number. Each further bill is 170 seconds older, so
  // 30,000 of them reach back about 59 days from 14 July 2026; the month counts from zero.
  const createdAt = new Date(Date.UTC(2026, 6, 14) - index * 170_000).toISOString();
  return pulledBill({
    id: id(5, index),
    updatedAt: createdAt,
    number: `INV/26-27/${String(BILL_COUNT - index).padStart(6, "0")}`,
    seq: BILL_COUNT - index,
    customerId: id(4, scattered(index) % CUSTOMER_COUNT),
    customerName: `${pick(FIRST_NAMES, index)} ${pick(LAST_NAMES, index * 3)}`,
    subtotal: "761.90",
    taxAmount: "38.10",
    total: "800.00",
    amountPaid: "800.00",
    invoiceDate: createdAt.slice(0, 10),
    finalizedAt: createdAt,
    createdAt,
    billedByName: "Asha Sharma",
    items: many(LINES_PER_BILL, (lineNo) => line(index, lineNo)),
    taxPolicy: "regular",
    supplyKind: "intra",
  });
}

export const largeShop = () => ({
  items: many(ITEM_COUNT, item),
  customers: many(CUSTOMER_COUNT, customer),
  bills: many(BILL_COUNT, bill),
});
