import type { BillingSettings } from "#shared/settings/billing.ts";
import { api } from "#ui/api/endpoints.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { clock, sleep } from "../../world/clock.ts";
import { portion } from "../plain/parts.ts";
import { rupees } from "../texts.ts";
import { today, type World } from "../world.ts";

// The office changes what holds from now on. What was sold, ordered or delivered before stays as it was.

async function change(world: World, changes: BillingSettings): Promise<boolean> {
  const { billing } = await world.read(() => api.settings.get());
  return (await world.attempt(() => api.settings.update("billing", { ...billing, ...changes }))) !== null;
}

export async function changeRounding(world: World) {
  const rounding = world.luck.pick(["nearest", "up", "down", "none"] as const);
  world.say(`totals are rounded: ${rounding}`);
  const isOn = rounding !== "none";
  if (await change(world, { enableRoundOff: isOn, ...(isOn && { roundOffMode: rounding }) }))
    world.terms.push({ ...world.termsNow, rounding });
}

export async function changeDiscounts(world: World) {
  const discounts = world.termsNow.discounts === "beforeTax" ? "afterTax" : "beforeTax";
  world.say(`discounts count ${discounts}`);
  if (await change(world, { discountTaxMode: discounts })) world.terms.push({ ...world.termsNow, discounts });
}

/** Points that were spent before keep their worth. */
export async function changePoints(world: World) {
  const point = world.luck.pick([10, 50, 200]);
  world.say(`a point is worth ${rupees(point)}`);
  const { loyalty } = await world.read(() => api.settings.get());
  const value = { ...loyalty, redeemBlockValue: rupees(100 * point) };
  const since = clock.now().toISOString();
  if (await world.attempt(() => api.settings.update("loyalty", value)))
    world.pointValues.push({ since, point });
}

/** Corrections stand beside what they correct, or in its place. */
export async function changeCorrections(world: World) {
  const editRecordMode = world.luck.pick(["rewrite", "correction"] as const);
  world.say(`corrections: ${editRecordMode}`);
  await change(world, { editRecordMode });
}

export async function changePrice(world: World) {
  const { luck } = world;
  const goods = luck.pick(world.goods);
  const price = Math.max(1, portion(goods.price, luck.between(90, 115), 100));
  world.say(`${goods.name} costs ${rupees(price)} instead of ${rupees(goods.price)}`);
  if (!(await world.attempt(() => api.items.update(goods.id, { sellingPrice: rupees(price) })))) return;
  goods.before.push({ price: goods.price, rate: goods.rate });
  goods.price = price;
}

export async function changeRate(world: World) {
  const { luck } = world;
  const goods = luck.pick(world.goods.filter(({ rate }) => rate > 0));
  const gstRate = luck.pick(["5", "18", "40"] as const);
  world.say(`${goods.name} has ${gstRate} % GST instead of ${goods.rate} %`);
  if (!(await world.attempt(() => api.items.update(goods.id, { gstRate })))) return;
  goods.before.push({ price: goods.price, rate: goods.rate });
  for (const own of [goods, ...world.otherUnits.filter(({ id }) => id === goods.id)])
    own.rate = Number(gstRate);
}

/** The first registration becomes a composition dealer, who charges no GST and gets none back, or a regular one. */
export async function changeScheme(world: World) {
  const [main] = world.grounds.branches;
  if (!main) return;
  const isRegular = world.untaxed.has(main.registration);
  const scheme = isRegular ? "regular" : "composition";
  world.say(`${main.name} is a ${scheme} dealer`);
  const changes = { scheme, compositionRate: isRegular ? null : "1" } as const;
  if (!(await world.attempt(() => api.gstRegistrations.update(main.registration, changes)))) return;
  if (isRegular) world.untaxed.delete(main.registration);
  else world.untaxed.add(main.registration);
}

/** The second branch gets a cash account of its own, and cards go through their machine's. */
export async function changeTills(world: World) {
  const { tin, machine } = world.grounds;
  const [, side = ""] = world.branchIds;
  const hasOwnTills = !world.hasOwnTills;
  world.say(`${world.nameOf(side)} has ${hasOwnTills ? "its own cash" : "the common cash"}`);
  const { accounting } = await world.read(() => api.settings.get());
  const moneyRouting = hasOwnTills
    ? {
        shop: { in: { card: machine.id } },
        branches: { [side]: { in: { cash: tin.id }, out: { cash: tin.id } } },
      }
    : {};
  const value = { ...accounting, moneyRouting };
  if (await world.attempt(() => api.settings.update("accounting", value))) world.hasOwnTills = hasOwnTills;
}

/** The front counter looks at another branch, at all of them, or at its own; what it writes stays its own. */
export async function lookElsewhere(world: World) {
  const view = world.luck.pick(["all", ...world.branchIds]);
  world.say(`the front counter looks at ${world.nameOf(view)}`);
  branchViewStore.setSelection(view);
}

/** Somebody is dismissed, or comes back; what waits at a counter of his is still the shop's. */
export async function changeStaff(world: World) {
  const username = world.luck.pick(["manager", "cashier", "cashier2"]);
  const { people, shop } = world.shop.server.state;
  const id = people.all().find((person) => person.username === username)?.id ?? "";
  const status = shop.members.find(id).status === "active" ? "inactive" : "active";
  world.say(`the ${username} is ${status}`);
  await world.attempt(() => api.users.update(id, { status }));
}

/**
 * Nobody is there until the same time of another day. The shop's holidays take it into the next month, or further. Then
 * somebody signs in anew at the front counter.
 */
export async function sleepTillMorning(world: World) {
  clock.jump(world.luck.pick([1, 1, 1, 9, 31]) * 24 * 3_600_000);
  world.say(`it is ${today()}`);
  const { front } = world.shop.counters;
  if (!front.isOff) await Promise.race([front.signIn("owner").catch(() => {}), sleep(60_000)]);
}

/** From now on goods are sold that have not come yet. */
export async function sellAhead(world: World) {
  world.say("goods are sold before they come");
  world.sellsAhead = true;
}
