import { api } from "#ui/api/endpoints.ts";
import { GOODS } from "../plain/accounts.ts";
import { add } from "../plain/parts.ts";
import { paise } from "../texts.ts";
import { today, type World } from "../world.ts";

export const viewsOf = ({ branchIds }: World) => ["all", ...branchIds];

/** Every account of the chart, in each branch and in the whole shop. */
export async function checkAccounts(world: World) {
  for (const view of viewsOf(world)) {
    const shown = await balances(world, view);
    const mine = (code: string) => standing(world, code, view, today());
    for (const [code, sum] of shown)
      if (world.shelves.areCostsKnown || !GOODS.includes(code))
        world.same("an account", `${code} of ${world.nameOf(view)}`, mine(code), sum);
    const goods = add(GOODS.map((code) => shown.get(code) ?? 0));
    // With the year the costs begin anew, and nobody can say what belonged to the old one.
    if (world.bills.every(({ day }) => day >= yearOf(today())))
      world.same("goods and what they cost", world.nameOf(view), add(GOODS.map(mine)), goods);
  }
}

/** The first day of its financial year. */
function yearOf(day: string): string {
  const [year = "", month = ""] = day.split("-");
  return `${month < "04" ? Number(year) - 1 : year}-04-01`;
}

/** At the end of a day. What was earned and spent is counted anew in each financial year. */
export function standing(world: World, code: string, view: string, day: string): number {
  const begins = yearOf(day);
  const isMeant = (row: { day: string }) => row.day <= day && (/^[1-3]/.test(code) || row.day >= begins);
  return world.ledger.account((account) => account === code, world.within(view), isMeant);
}

export async function balances(world: World, view: string): Promise<Map<string, number>> {
  const { items } = await world.read(() => api.accounting.accounts({ limit: 100 }), view);
  return new Map(
    items
      .filter(({ isGroup }) => !isGroup)
      .map(({ code, balance, direction }) => [
        code,
        direction === "credit" ? -paise(balance) : paise(balance),
      ]),
  );
}
