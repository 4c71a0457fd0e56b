import { api } from "#ui/api/endpoints.ts";
import { packed } from "../morning.ts";
import { portion } from "../plain/parts.ts";
import { rupees } from "../texts.ts";
import type { World } from "../world.ts";

// The office changes a record. What was issued before says what it said, whoever corrects it.

/** What is sold to him from now on is taxed by his new state. */
export async function changeCustomer(world: World) {
  const { luck } = world;
  const customer = luck.pick(world.customers);
  const { state } = luck.pick(world.grounds.branches);
  world.say(`${customer.name} of ${customer.state} has moved to ${state}`);
  if (!(await world.attempt(() => api.customers.update(customer.id, { state })))) return;
  customer.before = [...(customer.before ?? []), customer.state];
  customer.state = state;
}

/** The maker packs another number into a box. Drafts may still name the former one. */
export async function changePack(world: World) {
  const { luck, otherUnits } = world;
  const former = otherUnits.find(({ packId }) => packId);
  if (!former) return;
  const factor = luck.pick([6, 12, 24, 30].filter((size) => size !== former.factor));
  const box = { ...former, factor, price: portion(former.price, factor, former.factor) };
  const made = await world.attempt(() => packed(box, world.grounds.piece));
  if (!made) return;
  world.say(`there is a ${made.name} for ${rupees(box.price)} instead of a ${former.name}`);
  otherUnits.unshift({ ...box, ...made });
}

/** Invoices name the common bank account, or one that a branch keeps for itself: then the others name another. */
export async function changeInvoiceBank(world: World) {
  const accounts = await world.read(() => api.accounting.moneyAccounts());
  const usual = world.luck.pick(accounts.filter(({ accountNumber }) => accountNumber));
  world.say(`invoices name ${usual.name}`);
  await world.attempt(() => api.accounting.updateMoneyAccount(usual.id, { isInvoiceDefault: true }));
}

/** What is left of a batch costs more or less than the same goods of other ones. */
export async function priceLot(world: World) {
  const { luck } = world;
  const branch = world.someBranch();
  const lots = world.lotsAt(branch);
  if (lots.length === 0) return;
  const { goods, lot } = luck.pick(lots);
  const price = Math.max(1, portion(goods.price, luck.between(80, 130), 100));
  world.say(`a batch of ${goods.name} at ${world.nameOf(branch)} costs ${rupees(price)}`);
  const change = { sellingPrice: rupees(price) };
  if (!(await world.attempt(() => api.stock.setLayerPrice(lot, change), branch))) return;
  for (const line of world.deliveries.flatMap(({ lines }) => lines)) if (line.lot === lot) line.price = price;
}
