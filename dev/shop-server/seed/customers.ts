/*
 * Invents customers whose details follow from their index alone, except for the opening balance,
 * which is drawn from a seeded sequence. Remainders of the index decide who is a business, who
 * lives in another state and who already owes money. Each row starts from one blank that has
 * passed the schema, and the shop's price tiers must exist beforehand because businesses are given
 * one.
 */
import { CustomerResponseSchema } from "#shared/commerce/customers.ts";
import { blankOf } from "../blank.ts";
import type { CustomerRow, Shop } from "../store.ts";
import { seededGstin, seededId, seededRandom } from "./ids.ts";

const FIRST = [
  "Aravel",
  "Bhumit",
  "Chetasi",
  "Devarun",
  "Eshvika",
  "Girvan",
  "Hemali",
  "Ilesh",
  "Jivanti",
  "Keyurak",
];
/**
 * Ten more first names: nameOf joins them to the list above.
 */
const MIDDLE = [
  "Lokesha",
  "Mrudani",
  "Nivrit",
  "Ojasvan",
  "Parnika",
  "Rituvan",
  "Sahili",
  "Tanvesh",
  "Urvaja",
  "Yashin",
];
const LAST = [
  "Adhikaran",
  "Bolarkar",
  "Chandole",
  "Dhavani",
  "Ekbote",
  "Ghorpal",
  "Hirekal",
  "Jogdande",
  "Kolhar",
  "Mandvi",
];
const CITIES = ["Chandpur", "Rampeth", "Nadigaon", "Sonwadi"];
const STATE = "Karnataka";

/** Phone numbers that begin 60000 and count up. */
const phoneOf = (index: number) => String(6_000_100_000 + index);

/**
 * The first name changes with each customer and the last name after every 20, which gives 200
 * pairs before a number is added. Index 245 takes first name 5, last name 2 and the number 2:
 * "Girvan Chandole 2".
 */
function nameOf(index: number): string {
  const first = [...FIRST, ...MIDDLE][index % 20];
  return `${first} ${LAST[Math.floor(index / 20) % 10]}${index >= 200 ? ` ${Math.floor(index / 200) + 1}` : ""}`;
}

export function seedCustomers(shop: Shop, count: number, createdAt: string): void {
  const random = seededRandom(23);
  const blank = CustomerResponseSchema.parse({
    ...Object(blankOf(CustomerResponseSchema)),
    openingBalance: "0.00",
  });
  const tiers = shop.priceTiers.all();
  for (let index = 0; index < count; index++) {
    // Customers 7, 15, 23 and so on are businesses. Those at 15, 31 and so on are also far away,
    // so a far customer is always a business, and its state matches the first two digits of its
    // GSTIN.
    const isBusiness = index % 8 === 7;
    const isFar = index % 16 === 15;
    // Must come to 14 characters, to which seededGstin adds the check character. The remainder
    // keeps the number at four digits: customer 15 gets 27AAAAA0015A1Z.
    const gstinStart = `${isFar ? 27 : 29}AAAAA${String(index % 10_000).padStart(4, "0")}A1Z`;
    // Between 100 and 4099 rupees. These indexes are even and those of businesses odd, so a
    // business never starts with a debt.
    const owes = index % 6 === 2 ? `${100 + Math.floor(random() * 4000)}.00` : "0.00";
    const customer: CustomerRow = {
      ...blank,
      id: seededId("customer", index),
      name: nameOf(index),
      phone: phoneOf(index),
      email: index % 5 === 0 ? `customer${index + 1}@mail.example` : null,
      companyName: isBusiness ? `${LAST[index % 10]} Stores` : null,
      gstin: isBusiness ? seededGstin(gstinStart) : null,
      defaultPriceTierId: isBusiness ? (tiers.at(-1)?.id ?? null) : null,
      defaultPaymentMode: isBusiness ? "credit" : null,
      addressLine1: `${1 + (index % 90)}, Market Road`,
      city: CITIES[index % CITIES.length] ?? null,
      state: isFar ? "Maharashtra" : STATE,
      pincode: `5600${String(10 + (index % 80))}`,
      openingBalance: owes,
      creditLimit: isBusiness ? "25000.00" : null,
      status: "active",
      tagIds: [],
      createdAt,
      updatedAt: createdAt,
    };
    shop.customers.put(customer);
  }
}
