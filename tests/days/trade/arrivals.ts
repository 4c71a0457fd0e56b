import type { BillRow } from "#dev/shop-server/store.ts";
import { ACCOUNT } from "./plain/accounts.ts";
import { add } from "./plain/parts.ts";
import type { Bill, Goods, Party } from "./records.ts";
import { bookCommission, bookSale, reckon, takeMoney, type Wanted } from "./sales.ts";
import { milli, paise, priceOf, rupees } from "./texts.ts";
import { dayAt, today, type World } from "./world.ts";

/** Takes what the counters sold into the plain sum, in the order in which it came to the books. */
export function bookArrivals(world: World) {
  const { books, bills } = world.shop.server.state.shop;
  const known = new Set(world.bills.map(({ id }) => id));
  for (const { source } of books.save()) {
    const row = bills.get(source.id);
    if (!row || known.has(row.id)) continue;
    known.add(row.id);
    arrive(world, row);
  }
  bookPoints(world);
}

/** Points are worth what they take off on the day on which they change; the shop owes that until they are spent. */
function bookPoints(world: World) {
  const { points, bills } = world.shop.server.state.shop;
  for (const { customerId, billId, createdAt } of points.slice(world.pointsSeen)) {
    world.pointsSeen += 1;
    const own = points.slice(0, world.pointsSeen).filter((entry) => entry.customerId === customerId);
    const { point } = world.pointValues.findLast(({ since }) => since <= createdAt) ?? world;
    const worth = point * add(own.map((entry) => entry.points));
    const document = `points ${customerId}`;
    const booked = add(
      world.ledger.rowsOf(document).map(({ key, size }) => (key.endsWith(ACCOUNT.points) ? size : 0)),
    );
    const branch = bills.get(billId)?.branchId ?? world.branchIds[0] ?? "";
    if (worth !== booked)
      world.ledger.book(document, dayAt(new Date(createdAt)), branch, [
        { account: ACCOUNT.points, paise: worth - booked },
        { account: ACCOUNT.pointsOwed, paise: booked - worth },
      ]);
  }
}

function arrive(world: World, row: BillRow) {
  const { id, branchId: branch, billNumber, salespersonId: salesperson } = row;
  const day = row.invoiceDate ?? today();
  const customer = row.customerId ? partyOf(world, row.customerId) : null;
  const reckoned = reckonAgain(world, row);
  if (!reckoned) return;
  const into = world.rung.findLast(({ mark }) => mark === row.notes)?.into;
  const bill: Bill = {
    ...{ id, number: billNumber ?? "", day, branch, customer, salesperson, ...reckoned },
    ...{ isInter: isInterOf(world, row, customer), isExact: row.roundOffWaived },
    isTaxed: row.taxPolicy === "regular",
    ...{ isVoid: false, isChanged: false, commission: 0 },
    ...{ begunAt: row.createdAt, bankNumber: row.bankAccountNumber },
    payments: row.payments.map((paid) => ({
      ...{ id: paid.id, method: paid.method, sum: paise(paid.amount) },
      ...(into && { account: into }),
    })),
  };
  for (const [at, line] of bill.lines.entries()) line.id = row.items[at]?.id ?? "";
  world.bills.push(bill);
  bookSale(world, bill, day);
  for (const payment of bill.payments) takeMoney(world, bill, payment, branch, day);
  world.payFromHeld(bill, world.dueOn(id), day);
  bookCommission(world, bill);
}

/** By the state in which its counter knew the buyer. */
function isInterOf(world: World, { branchId, supplyKind, billNumber }: BillRow, customer: Party | null) {
  const isInter = supplyKind === "inter";
  const states = [customer?.state ?? null, ...(customer?.before ?? [])];
  if (!states.some((state) => world.isInter(branchId, state) === isInter))
    world.wrong("a counter's invoice is taxed for another state", `${billNumber}: ${supplyKind}, ${states}`);
  return isInter;
}

/** What its lines come to, by the rules that its counter knew when it was made. */
function reckonAgain(world: World, row: BillRow) {
  const wanted = row.items.map((line) => asWanted(world, line));
  const terms = {
    billDiscount: paise(row.discountAmount),
    points: paise(row.pointsDiscount),
    charges: row.charges.map((charge) => ({ amount: paise(charge.amount), rate: Number(charge.gstRate) })),
  };
  const sums = world.terms
    .filter(({ discounts }) => (discounts === "afterTax") === row.discountAfterTax)
    .map((rules) => reckon(wanted, { ...terms, ...rules, ...(row.roundOffWaived && { rounding: "none" }) }));
  const isSame = ({ total, tax }: { total: number; tax: number }) =>
    total === paise(row.total) && tax === paise(row.taxAmount);
  const reckoned = sums.findLast(isSame);
  const mine = sums.map(({ total, tax }) => `${rupees(total)} with ${rupees(tax)} GST`);
  const shown = `${row.billNumber}: ${row.total} with ${row.taxAmount}`;
  if (!reckoned) world.wrong("a counter's invoice has another sum", `${shown}, not ${mine}`);
  return reckoned;
}

function asWanted(world: World, line: BillRow["items"][number]): Wanted {
  const isMeant = (own: Goods) =>
    own.id === line.itemId &&
    (!own.unitId || own.unitId === line.unitId) &&
    (!own.packId || own.factor === Number(line.unitFactor));
  const goods = world.otherUnits.find(isMeant) ?? world.goods.find(isMeant);
  if (!goods) throw new Error(`Nobody sells ${line.itemName}`);
  return {
    goods,
    quantity: milli(line.quantity),
    price: priceOf(line.unitPrice),
    discount: paise(line.discountAmount),
    rate: Number(line.gstRate),
    isInclusive: line.gstType === "inclusive",
  };
}

/** The counters add customers too. */
function partyOf(world: World, id: string): Party {
  const known = world.customers.find((customer) => customer.id === id);
  if (known) return known;
  const { name, state } = world.shop.server.state.shop.customers.find(id);
  const customer = { id, name, state };
  world.customers.push(customer);
  return customer;
}
