/*
 * Measures what a scan costs in a cart of 200 lines, first as plain computation and then on the
 * screen. The cart is built once when the module loads, and each timed round merges one item into
 * it and reckons the totals. The same lines, turned into inputs before the clock starts, go to
 * computeDocument alone as the baseline. The three figures for the screen come from a single call
 * of measureCartWindow and have a budget of their own.
 */
import { computeDocument } from "#shared/rules/computation.ts";
import { documentLine } from "#ui/billing/lines/amounts.ts";
import { type CartItem, type CartLine, cartLineFromItem, mergeItemIntoCart } from "#ui/billing/lines/line.ts";
import { cartTotals } from "#ui/billing/reckoning/totals.ts";
import { type Measurement, usualTime } from "./measurement.ts";
import { measureCartWindow, type ScriptTimes } from "./window/full-cart.ts";

const LINES = 200;
const BUDGET_MS = 8;
const ROUNDS = 300;
/** One frame. */
const WINDOW_BUDGET_MS = 16;

/**
 * The index alone decides the item. Item 8 costs 43.18 without tax at a rate of 40, and its cart
 * line has the quantity 2.8 and no discount. The part after the point runs from 10 to 99, so it
 * keeps two digits.
 */
const item = (index: number): CartItem => ({
  id: `item-${index}`,
  name: `Item ${index}`,
  itemCode: `I${index}`,
  categoryName: null,
  hsnCode: null,
  unitId: "piece",
  uom: "pcs",
  sellableUnits: [],
  gstRate: ["5", "18", "40"][index % 3] ?? "5",
  gstType: index % 2 ? "inclusive" : "exclusive",
  sellingPrice: `${19 + index * 3}.${10 + (index % 90)}`,
  mrp: null,
  minSellingPrice: null,
  tierPrices: [],
});

const cart: CartLine[] = Array.from({ length: LINES }, (_, index) => ({
  ...cartLineFromItem(item(index), `${1 + (index % 7)}.${index % 10}`),
  discountValue: index % 3 ? "" : "2.5",
}));

export async function run(): Promise<Measurement[]> {
  const value = usualTime(ROUNDS, (round) => {
    // Rounds 200 to 299 scan items 0 to 99 again. The id is one that the cart already holds.
    const lines = mergeItemIntoCart(cart, item(round % LINES));
    return cartTotals(lines, { cartDiscount: "5", roundOff: true, pointsDiscount: "150" });
  });
  const inputs = cart.map((line) => documentLine(line, true));
  const onScreen = await measureCartWindow(LINES);
  const inWindow = (name: string, action: keyof ScriptTimes): Measurement => ({
    name: `${name}, ${LINES} lines on the screen`,
    value: onScreen.full[action],
    baseline: onScreen.short[action],
    unit: "ms",
    budget: `under ${WINDOW_BUDGET_MS} ms of script; baseline: 2 lines`,
    passed: onScreen.full[action] < WINDOW_BUDGET_MS,
  });
  const bare = { lines: inputs, billDiscount: "499.99", pointsDiscount: "150", mode: "beforeTax" } as const;
  return [
    {
      name: `a scan into a cart of ${LINES} lines, totals included`,
      value,
      baseline: usualTime(ROUNDS, () => computeDocument(bare)),
      unit: "ms",
      budget: `under ${BUDGET_MS} ms, half a frame`,
      passed: value < BUDGET_MS,
    },
    inWindow("a scan", "scan"),
    inWindow("a digit in a quantity", "quantity"),
    inWindow("a key in the item search", "searchKey"),
  ];
}
