/*
 * Builds the rows of the stock reports. `stocked` takes a reading of each tracked item over the
 * viewed branches, and four reports group, filter or pass on its cells; the other two list
 * movements by reason. Stock is read without a date, so only the movement lists and the sales
 * behind dead stock depend on the range.
 */
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import { stockStatusOf } from "../trade/item-view.ts";
import { inPrimary, quantityText, stockFactorOf } from "../trade/quantities.ts";
import { billsBetween, itemsSold } from "../trade/sales-figures.ts";
import { stockOf, tracksStock, worthOf } from "../trade/stock.ts";
import { categoryOf, type Report } from "./report.ts";

const stocked = (call: Call) =>
  call.shop.items
    .all()
    .filter(tracksStock)
    .map((item) => {
      // With a factor of 12, a raw 24000 becomes 24, then 2. `quantityText` below takes the number
      // times 1000 again, so it gets 2000.
      const stock = stockOf(call.shop, item.id, call.viewedBranches) / 1000 / stockFactorOf(item);
      const cells = {
        item: item.name,
        itemCode: item.itemCode,
        category: categoryOf(call, item),
        stockQty: quantityText(stock * 1000),
        stockValue: toRupees(worthOf(call.shop, item.id, call.viewedBranches)),
      };
      return { item, stock, cells };
    });

const stockMovements = (wanted: (reason: string) => boolean): Report => ({
  columns: "date item movementType qtyDelta reference note",
  // The map holds lists of movements, hence the `flat`. They do not pass `standing`, so no status
  // takes one out.
  rows: (call, from, to) =>
    call.inView([...call.shop.movements.values()].flat()).flatMap((movement) => {
      // The timestamp becomes a business date first, so that the range and the date shown go by
      // the same day.
      const date = businessDate(movement.createdAt);
      return isWithin(date, from, to) && wanted(movement.reason)
        ? {
            date,
            item: call.shop.items.get(movement.itemId)?.name ?? null,
            movementType: movement.reason,
            qtyDelta: inPrimary(call.shop.items.get(movement.itemId), movement.quantity),
            reference: movement.reference,
            note: movement.note,
          }
        : [];
    }),
});

export const stockReports: Record<string, Report> = {
  "inv-sum": {
    columns: "category itemCount stockValue",
    rows: (call) => {
      const rows = stocked(call).map(({ cells }) => cells);
      return [...new Set(rows.map((row) => row.category))].map((category) => {
        const own = rows.filter((row) => row.category === category);
        const value = own.reduce((sum, row) => sum + toPaiseSigned(row.stockValue), 0n);
        return { category, itemCount: own.length, stockValue: toRupees(value) };
      });
    },
  },
  "item-stock": {
    columns: "item itemCode category stockQty stockValue",
    rows: (call) => stocked(call).map(({ cells }) => cells),
  },
  "low-stock": {
    columns: "item itemCode stockQty alertQty",
    // The alert quantity shown is the item's own, or else the shop's general one. An own quantity
    // of 0 counts as set and does not fall back.
    rows: (call) =>
      stocked(call)
        .filter(({ item, cells }) => {
          const status = stockStatusOf(cells.stockQty, item.lowStockAlertQty, call.settings.inventory);
          return status === "low" || status === "out";
        })
        .map(({ item, cells }) => ({
          ...cells,
          alertQty: item.lowStockAlertQty ?? call.settings.inventory.globalLowStockQty ?? null,
        })),
  },
  "dead-stock": {
    columns: "item itemCode category stockQty stockValue",
    rows: (call, from, to) => {
      // Sales count only within the range: an item last sold the day before it is still listed, if
      // more than 0 is left.
      const sold = new Set(itemsSold(billsBetween(call, from, to)).map((item) => item.itemId));
      return stocked(call)
        .filter(({ item, stock }) => stock > 0 && !sold.has(item.id))
        .map(({ cells }) => cells);
    },
  },
  "inv-adj": stockMovements((reason) => reason === "adjustment"),
  "stock-mov": stockMovements(() => true),
};
