/*
 * Keeps the loyalty points of customers as a list of signed entries in `shop.points`; a balance is
 * their sum and is stored nowhere else. `loyaltyQuote` works out what a bill earns and may redeem,
 * `bookPoints` writes that down, and `turnPoints`, `turnReturnedPoints` and `lapsePoints` correct
 * it by adding further entries, not by changing old ones. They all write through `addPoints`,
 * which then brings the ledger in line with what the customer's points are now worth. An entry
 * pushed past `addPoints` would leave the books behind until that customer's next entry.
 */
import { randomUUID } from "node:crypto";
import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { LoyaltyQuote, LoyaltySettings, LoyaltyTier, LoyaltyTxnType } from "#shared/settings/loyalty.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { settingsOf } from "../call.ts";
import { invalid } from "../refusal.ts";
import { seededId } from "../seed/ids.ts";
import type { BillRow, Shop } from "../store.ts";
import { accountFor, post } from "./postings.ts";
import { returnableLines, returnsOf, standsReturn } from "./returns.ts";

/**
 * Redeemed, reversed and expired points are stored as negative numbers, so a plain sum gives the
 * balance. It can fall below zero when points that were already spent are taken back.
 */
export const pointsOf = (shop: Shop, customerId: string) =>
  shop.points
    .filter((entry) => entry.customerId === customerId)
    .reduce((sum, entry) => sum + entry.points, 0);

/**
 * Finalized bills less the returns that stand, so a return can bring a customer back under a
 * tier's threshold.
 */
export function spendOf(shop: Shop, customerId: string): string {
  const isOwn = (document: { customerId: string | null }) => document.customerId === customerId;
  const bought = shop.bills.all().filter((bill) => isOwn(bill) && bill.status === "finalized");
  const back = shop.returns.all().filter((made) => isOwn(made) && standsReturn(made));
  const sumOf = (rows: { total: string }[]) => rows.reduce((sum, { total }) => sum + toPaise(total), 0n);
  return toRupees(sumOf(bought) - sumOf(back));
}

export function tierOf(settings: SettingsBundle, spend: string): LoyaltyTier | undefined {
  // `filter` makes a new array, so the sort below doesn't reorder the tiers in the settings. With
  // thresholds of 0, 10000 and 50000, a spend of 12000 gives the tier at 10000; if none is reached
  // the result is undefined.
  const reached = settings.loyalty.tiers.filter((tier) => Number(tier.minLifetimeSpend) <= Number(spend));
  return reached.sort((a, b) => Number(b.minLifetimeSpend) - Number(a.minLifetimeSpend))[0];
}

interface BillFigures {
  customerId?: string | null | undefined;
  subtotal: string;
  total: string;
  goodsValue?: string | undefined;
}

export function loyaltyQuote(shop: Shop, settings: SettingsBundle, bill: BillFigures): LoyaltyQuote {
  const { loyalty } = settings;
  // Null says that there is no customer, where 0 says that the customer has no points.
  const balance = bill.customerId ? pointsOf(shop, bill.customerId) : null;
  const tier = bill.customerId ? tierOf(settings, spendOf(shop, bill.customerId)) : undefined;
  const capPaise = (toPaise(bill.total) * BigInt(loyalty.maxRedeemPercent)) / 100n;
  const goods = toPaise(bill.goodsValue ?? bill.subtotal);
  // A percentage of 0 means no percentage limit, not that nothing may be redeemed. The value of
  // the goods is the limit either way: with a total of ₹1180, 50 percent and goods of ₹1000, the
  // most is ₹590.
  const most = loyalty.maxRedeemPercent === 0 || capPaise > goods ? goods : capPaise;
  // Turns that money into points, rounded down: at 100 points for ₹10, ₹590 buys 59000 × 100 /
  // 1000 = 5900 points. The `1n` avoids a division by zero when a block is worth nothing.
  const affordable = Number(
    (most * BigInt(loyalty.redeemBlockPoints)) / (toPaise(loyalty.redeemBlockValue) || 1n),
  );
  const step = loyalty.redeemInBlocks ? loyalty.redeemBlockPoints : 1;
  // Rounds down to whole blocks where the shop wants them: a balance of 250 with blocks of 100
  // gives 200.
  const whole = Math.floor(Math.min(balance ?? 0, affordable) / step) * step;
  // Below the minimum nothing is offered at all, and a negative balance is shown as 0 redeemable
  // points.
  const redeemablePoints = loyalty.enabled && whole >= loyalty.minRedeemPoints ? Math.max(0, whole) : 0;
  return {
    enabled: loyalty.enabled,
    programName: loyalty.programName,
    pointName: loyalty.pointName,
    earns: loyalty.enabled ? earned(settings, bill, tier) : 0,
    balance,
    tierName: tier?.name ?? null,
    earnMultiplier: tier?.earnMultiplier ?? 1,
    redeemablePoints,
    redeemableValue: worthOf(settings, redeemablePoints),
    redeemBlockPoints: loyalty.redeemBlockPoints,
    redeemBlockValue: loyalty.redeemBlockValue,
    redeemInBlocks: loyalty.redeemInBlocks,
    minRedeemPoints: loyalty.minRedeemPoints,
  };
}

function earned({ loyalty }: SettingsBundle, bill: BillFigures, tier: LoyaltyTier | undefined): number {
  const base = Number(loyalty.earnBase === "pre_gst" ? bill.subtotal : bill.total);
  const plain =
    loyalty.earningMethod === "per_amount"
      ? base / loyalty.earnPerAmount
      : (base * loyalty.earnPercent) / 100;
  // The tier's multiplier comes before rounding, and the cap after both. ₹1250 at one point per
  // ₹100 and a multiplier of 1.5 is 18.75: 19 when rounded to the nearest, otherwise 18. A cap of
  // 0 means no cap.
  const points = plain * (tier?.earnMultiplier ?? 1);
  const whole = loyalty.rounding === "nearest" ? Math.round(points) : Math.floor(points);
  return loyalty.capPointsPerBill > 0 ? Math.min(whole, loyalty.capPointsPerBill) : whole;
}

/**
 * Multiplies before dividing, so part of a block keeps its worth: 250 points at ₹10 per 100 are
 * ₹25, not ₹20. Fractions of a paisa are cut off. `BigInt` throws on a fractional number, so
 * points must be whole.
 */
export const worthOf = ({ loyalty }: SettingsBundle, points: number) =>
  toRupees((BigInt(points) * toPaise(loyalty.redeemBlockValue)) / BigInt(loyalty.redeemBlockPoints));

/** What redeemed points take off a bill; refuses those that the customer can't spend. */
export function pointsValue(
  shop: Shop,
  settings: SettingsBundle,
  customerId: string | null,
  points: number,
): string {
  // Comes before the checks, so a bill without redeemed points passes even when the programme is
  // off or there is no customer.
  if (points === 0) return "0.00";
  const { enabled, minRedeemPoints, redeemInBlocks, redeemBlockPoints } = settings.loyalty;
  if (!enabled) throw invalid("The loyalty programme is switched off");
  if (!customerId) throw invalid("Points can be redeemed only for a customer on file");
  if (points > pointsOf(shop, customerId)) throw invalid("The customer doesn't have that many points");
  if (points < minRedeemPoints) throw invalid(`Redeem at least ${minRedeemPoints} points`);
  if (redeemInBlocks && points % redeemBlockPoints !== 0)
    throw invalid(`Redeem points in blocks of ${redeemBlockPoints}`);
  return worthOf(settings, points);
}

type Issued = Pick<
  BillDetailResponse,
  "id" | "billNumber" | "customerId" | "subtotal" | "total" | "pointsRedeemed"
>;

export function bookPoints(shop: Shop, settings: SettingsBundle, bill: Issued, time: string): void {
  if (!bill.customerId) return;
  const { earns } = loyaltyQuote(shop, settings, bill);
  // The input holds redeemed points as a positive number; the sign is turned here, as an entry
  // that lowers the balance has to be negative.
  if (bill.pointsRedeemed) addPoints(shop, bill, "redeem", -bill.pointsRedeemed, time);
  if (earns > 0) addPoints(shop, bill, "earn", earns, time);
}

/** Takes back what the bill did to the points. */
export function turnPoints(shop: Shop, { loyalty }: SettingsBundle, bill: Issued, time: string): void {
  // Works from the net of what was booked, including earlier corrections. If 50 were earned and 20
  // already reversed, 30 are taken back; a second call finds a net of zero and writes nothing.
  const booked = shop.points.filter((entry) => entry.billId === bill.id);
  const spent = sum(booked, ["redeem", "unredeem"]);
  const gained = sum(booked, ["earn", "reverse", "restore"]);
  if (spent !== 0) addPoints(shop, bill, "unredeem", -spent, time);
  turnEarned(shop, loyalty, bill, -gained, time);
}

/** Those of them that have lapsed were taken already. */
function turnEarned(shop: Shop, loyalty: LoyaltySettings, bill: Issued, gain: number, time: string): void {
  if (gain === 0) return;
  addPoints(shop, bill, gain < 0 ? "reverse" : "restore", gain, time);
  const earned = shop.points.findLast(({ type, billId }) => type === "earn" && billId === bill.id);
  // Without an expiry the cutoff is an empty string, and no text sorts before that, so the bill
  // doesn't count as old.
  const isOld = earned && earned.createdAt < lapsedBefore(loyalty, new Date(time));
  const own = shop.points.filter((entry) => entry.customerId === bill.customerId);
  // Gives back what expiry took already, or the same points would be lost twice. If 50 old points
  // expired and their goods come back, the reversal of -50 is met by +50 under "expire". For a
  // restore `-gain` is negative, so nothing is added.
  const lapsed = isOld ? Math.min(-gain, -sum(own, ["expire"])) : 0;
  if (lapsed > 0) addPoints(shop, { customerId: bill.customerId }, "expire", lapsed, time);
}

/** Points go with the goods: those earned are taken back, those spent are given back, and undoing a return turns both. */
export function turnReturnedPoints(shop: Shop, { loyalty }: SettingsBundle, time: string): void {
  const changed = shop.returns.changedAfter(shop.returnsSeenForPoints);
  // The mark moves on even when the programme is off. Returns changed during that time aren't
  // caught up later, unless returns of the same bill change again.
  shop.returnsSeenForPoints = shop.returns.revision;
  if (!loyalty.enabled) return;
  // Each bill is handled once however many of its returns changed, because the figures below come
  // from all its returns together.
  for (const billId of new Set(changed.map((made) => made.billId))) {
    const bill = shop.bills.get(billId);
    const booked = shop.points.filter((entry) => entry.billId === billId);
    if (bill?.status !== "finalized" || booked.length === 0) continue;
    const kept = 1 - returnedShare(shop, bill);
    const earned = booked.findLast((entry) => entry.type === "earn");
    // Target less what is booked, so the same line serves a return and its undoing. With 50 earned
    // and a quarter returned, floor(37.5) - 50 = -13; once the return is undone, 50 - 37 = 13 come
    // back.
    const gain = Math.floor((earned?.points ?? 0) * kept) - sum(booked, ["earn", "reverse", "restore"]);
    if (loyalty.reverseOnReturn) turnEarned(shop, loyalty, bill, gain, time);
    // Rounded up, so a fraction of a point counts as spent. With 100 redeemed and a quarter
    // returned, 75 stay spent and -75 + 100 = 25 are refunded. `reverseOnReturn` governs the
    // earned points alone, not these.
    const spent = Math.ceil((bill.pointsRedeemed ?? 0) * kept);
    const refund = -spent - sum(booked, ["redeem", "unredeem"]);
    if (refund !== 0) addPoints(shop, bill, refund < 0 ? "redeem" : "unredeem", refund, time);
  }
}

/** How much of a bill came back, by what it was sold for. */
function returnedShare(shop: Shop, bill: BillRow): number {
  // When nothing is left to return the share is exactly 1, even if rounding made the returns add
  // up to a little less than the bill.
  if (returnableLines(shop, bill).every((line) => Number(line.quantityReturnable) === 0)) return 1;
  const back = returnsOf(shop, bill.id).reduce((total, made) => total + toPaise(made.total), 0n);
  // The zero check also keeps a bill with a total of 0 from giving 0 / 0.
  return back === 0n ? 0 : Math.min(1, Number(back) / Number(toPaise(bill.total)));
}

/** Empty where points last for ever. */
function lapsedBefore({ expiryMonths }: LoyaltySettings, now: Date): string {
  if (!expiryMonths) return "";
  const since = new Date(now);
  since.setUTCMonth(since.getUTCMonth() - expiryMonths);
  // An ISO time in UTC sorts as text in the order of time, which the comparisons with `createdAt`
  // rely on.
  return since.toISOString();
}

/** What nobody spent within the shop's time is gone; the oldest points are spent first. */
export function lapsePoints(shop: Shop, { loyalty }: SettingsBundle, now: Date): void {
  const since = lapsedBefore(loyalty, now);
  if (!loyalty.enabled || !since) return;
  for (const customerId of new Set(shop.points.map((entry) => entry.customerId))) {
    const own = shop.points.filter((entry) => entry.customerId === customerId);
    // What goods that came back take away are the points of their own bill, however late that is.
    const gainedAt = ({ type, billId, createdAt }: PointsEntry, at: number) => {
      const isTurned = type === "reverse" || type === "restore";
      // Looks only at entries before this one for the bill's earning. A later reversal thus gets
      // the date of the points it takes away and lowers the old points, not the recent ones.
      const earned = own.slice(0, at).findLast((entry) => entry.type === "earn" && entry.billId === billId);
      return (isTurned && earned?.createdAt) || createdAt;
    };
    const isSpent = ({ type, points }: PointsEntry) =>
      ["redeem", "unredeem", "expire"].includes(type) || (type === "adjust" && points < 0);
    // Old gains less all spending, whenever it happened. With 100 earned before the cutoff, 40
    // after it and 70 spent, 30 expire. Earlier expiries count as spending, so running this again
    // at once takes nothing more.
    const left = own
      .filter((entry, at) => isSpent(entry) || gainedAt(entry, at) < since)
      .reduce((total, { points }) => total + points, 0);
    // Zero or less means that spending has used up the old points already.
    if (left > 0) addPoints(shop, { customerId }, "expire", -left, now.toISOString());
  }
}

type PointsEntry = Shop["points"][number];

const sum = (entries: PointsEntry[], types: LoyaltyTxnType[]) =>
  entries.filter((entry) => types.includes(entry.type)).reduce((total, entry) => total + entry.points, 0);

export function addPoints(
  shop: Shop,
  bill: Partial<Issued>,
  type: LoyaltyTxnType,
  points: number,
  createdAt: string,
  note: string | null = null,
): void {
  const customer = shop.customers.find(bill.customerId ?? "");
  // The entry has to be in the list before `bookWorth` runs, which sums the list to find the new
  // balance.
  shop.points.push({
    id: randomUUID(),
    customerId: customer.id,
    customerName: customer.name,
    type,
    points,
    billId: bill.id ?? null,
    billNumber: bill.billNumber ?? null,
    amount: bill.total ?? null,
    note,
    createdAt,
  });
  bookWorth(shop, customer.id, bill, BOOKED_AS[type], createdAt);
}

/**
 * `satisfies` makes the compiler demand a journal source for each transaction type, so a new type
 * can't be added without one.
 */
const BOOKED_AS = {
  earn: "loyalty_accrual",
  restore: "loyalty_restore",
  unredeem: "loyalty_restore",
  redeem: "loyalty_reversal",
  reverse: "loyalty_reversal",
  expire: "loyalty_reversal",
  adjust: "loyalty_edit",
} as const satisfies Record<LoyaltyTxnType, JournalSourceType>;

/** What a customer's points are worth is owed, and a cost until they are spent: then the bill is lower by it. */
function bookWorth(
  shop: Shop,
  customerId: string,
  { id: billId, billNumber = null }: Partial<Issued>,
  type: JournalSourceType,
  time: string,
): void {
  // One id per customer ties all these postings together. It must come out the same each time, or
  // the earlier postings wouldn't be found and the full worth would be booked again.
  const id = seededId(`points ${customerId}`, 0);
  // Reads the first line of each entry as the cost, so the expense line must stay first in the
  // posting below.
  const booked = shop.books.about(id).reduce((sum, { lines: [cost] }) => sum + (cost?.paise ?? 0n), 0n);
  // Posts just the difference between the worth now and what is booked. If ₹25 is booked and the
  // points left are worth ₹15, -₹10 is posted, which swaps debit and credit. A changed block value
  // is therefore settled for the whole balance at the customer's next entry.
  const paise = toPaiseSigned(worthOf(settingsOf(shop), pointsOf(shop, customerId))) - booked;
  if (paise === 0n) return;
  // Entries without a bill, such as expiries, go to the shop's first branch.
  const branchId = shop.bills.get(billId)?.branchId ?? shop.branches.all()[0]?.id ?? "";
  const narration = `Points of ${shop.customers.find(customerId).name}`;
  post({ shop, time }, type, { id, number: billNumber, branchId, date: businessDate(time), narration }, [
    { accountId: accountFor(shop, "loyalty_expense"), paise },
    { accountId: accountFor(shop, "loyalty_liability"), paise: -paise },
  ]);
}
