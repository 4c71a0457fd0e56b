import { api } from "#ui/api/endpoints.ts";
import { add } from "../plain/parts.ts";
import { hundredths, milli, paise } from "../texts.ts";
import type { World } from "../world.ts";
import { balances, viewsOf } from "./ledgers.ts";

/** What lies in each branch, and how the goods' own pages tell it. */
export async function checkShelves(world: World) {
  for (const { id, name, factor } of world.tracked) {
    const holds = (branch: string) => world.shelves.holds(branch, id) / factor;
    const { branches } = await world.read(() => api.stock.atBranches(id));
    for (const { branchId, qty } of branches)
      world.same(
        "stock",
        `${name} at ${world.nameOf(branchId)}`,
        hundredths(holds(branchId)),
        hundredths(milli(qty)),
      );

    const all = hundredths(add(world.branchIds.map(holds)));
    const { items, nextCursor } = await world.read(() => api.stock.movements(id, { limit: 100 }));
    const [newest] = items;
    if (newest)
      world.same("stock after the newest movement", name, all, hundredths(milli(newest.balanceAfter)));
    const moved = add(items.map(({ qtyDelta }) => milli(qtyDelta)));
    if (!nextCursor) world.same("all movements together", name, all, hundredths(moved));
    const { layers } = await world.read(() => api.stock.stockLayers(id));
    const left = add(layers.map(({ qtyRemaining }) => milli(qtyRemaining)));
    world.same("all batches together", name, all, hundredths(left));
  }
}

/** The stock report of each branch and of the shop, with what it is worth. */
export async function checkStockReport(world: World) {
  for (const view of viewsOf(world)) {
    const where = world.nameOf(view);
    const { rows, totals } = await world.read(() => api.reports.table("item-stock", { limit: 500 }), view);
    const worth = (await balances(world, view)).get("1400") ?? 0;
    world.same("the shelves and their account", where, worth, paise(String(totals?.stockValue)));
    for (const { id, name, factor } of world.tracked) {
      const cells = rows.find((row) => row.cells.item === name)?.cells;
      const held = world.within(view).map((at) => world.shelves.holds(at, id));
      const shown = hundredths(milli(String(cells?.stockQty ?? 0)));
      world.same("the stock report", `${name} of ${where}`, hundredths(add(held) / factor), shown);
      if (held.every((quantity) => quantity === 0) && Number(cells?.stockValue ?? 0) !== 0)
        world.wrong("nothing is worth something", `${name} of ${where}: ${cells?.stockValue}`);
    }
  }
}
