import { accountSplitsByRate } from "#shared/accounting/rate-ledgers.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { StatementRatePart } from "#shared/reports/party-statements.ts";
import type { Entry, Line } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { Shop } from "../store.ts";
import { accountFor } from "./postings.ts";

/**
 * One event on a party's account. What an edit took back and booked anew is one, and so is what one payment
 * settled at several branches.
 */
export interface Movement {
  entry: Entry;
  /** Above zero a debit. */
  paise: Paise;
  /** The kind of document, whether it was made, corrected or cancelled. */
  document: string;
  isCorrection: boolean;
  /** The account on the other side. */
  contra: string | null;
}

const CORRECTION = /_(edit|edit_reversal|edit_release|void|restore|cancel)$/;

/** What happened on a customer's or a supplier's account at these branches, oldest first, until the last day asked for. */
export function movementsOf(
  call: Call,
  partyId: string,
  branches: readonly string[] = call.shop.customers.get(partyId) ? call.customerBranches : call.partyBranches,
): Movement[] {
  const { shop, query } = call;
  const { from = "", to = "9999" } = query;
  const all = sortedBy(asRecorded(call, shop.books.about(partyId)), ({ date }) => date);
  // What was owed at the start was so on every day, whenever it was written down.
  const isBefore = ({ date, source }: Entry) => date < from || source.type.startsWith("opening_balance");
  const before = all.filter(isBefore);
  const asked = all.filter((entry) => !isBefore(entry) && entry.date <= to);
  const isOwn = (line: Line) => line.customerId === partyId || line.supplierId === partyId;
  const found = new Map<string, Movement>();
  for (const entry of [...visible(call, before), ...visible(call, asked)]) {
    if (!branches.includes(entry.branchId)) continue;
    const { type, id } = entry.source;
    const own = entry.lines.reduce((sum, line) => (isOwn(line) ? sum + line.paise : sum), 0n);
    // A return and the money paid out for it are two.
    const side = type.includes("_edit") || type === "credit_used" ? "" : own > 0n;
    const key = `${id} ${entry.createdAt} ${side}`;
    found.set(key, {
      entry,
      paise: (found.get(key)?.paise ?? 0n) + own,
      document: type.replace(CORRECTION, ""),
      isCorrection: CORRECTION.test(type),
      contra: shop.accounts.get(contraOfParty(shop, entry, own)?.accountId)?.name ?? null,
    });
  }
  return [...found.values()].filter(({ paise }) => paise !== 0n);
}

/** In a shop that rewrites its records, a corrected document was so from its own day on. */
function asRecorded({ shop, settings }: Call, entries: readonly Entry[]): Entry[] {
  if (settings.billing.editRecordMode !== "rewrite") return [...entries];
  return entries.map((entry) => {
    const { id, type } = entry.source;
    const first = type.includes("_edit") && shop.books.about(id).find(({ source }) => source.id === id);
    return first
      ? { ...entry, date: first.date, source: { ...entry.source, type: first.source.type } }
      : entry;
  });
}

/**
 * A shop that rewrites its records sees neither what was taken back nor what took it back, where both lie in the days
 * shown: alone, either one changes what they come to.
 */
export function visible({ shop, settings }: Call, entries: readonly Entry[]): readonly Entry[] {
  if (settings.billing.editRecordMode !== "rewrite") return entries;
  const shown = new Set(entries.map(({ id }) => id));
  const counterpart = ({ id, reverses }: Entry) => reverses ?? shop.books.reversalOf(id)?.id ?? "";
  return entries.filter((entry) => !shown.has(counterpart(entry)));
}

/**
 * The largest line on the other side of an entry; tax comes last. A sale also moves goods at their cost: those two lines
 * stand for each other, and the customer's for the sale.
 */
export function contraOf(shop: Shop, entry: Entry, paise: Paise, accountId?: string): Line | undefined {
  const atCost = [accountFor(shop, "inventory"), accountFor(shop, "cogs")];
  const isSale = atCost.every((id) => entry.lines.some((line) => line.accountId === id));
  const isOfSamePair = (line: Line) =>
    !isSale || atCost.includes(line.accountId) === atCost.includes(accountId ?? "");
  const size = (line: Line) => (line.paise < 0n ? -line.paise : line.paise);
  const isTax = (line: Line) => shop.accounts.get(line.accountId)?.taxHead !== null;
  return entry.lines
    .filter((line) => line.paise > 0n !== paise > 0n && isOfSamePair(line))
    .reduce<Line | undefined>((best, line) => {
      if (!best || (isTax(best) && !isTax(line))) return line;
      return isTax(line) === isTax(best) && size(line) > size(best) ? line : best;
    }, undefined);
}

/** What was paid at another branch lies there: the account between the two tells a customer nothing. */
function contraOfParty(shop: Shop, entry: Entry, paise: Paise): Line | undefined {
  const contra = contraOf(shop, entry, paise);
  const clearing = accountFor(shop, "branch_clearing");
  if (contra?.accountId !== clearing) return contra;
  const lines = shop.books
    .about(entry.source.id)
    .filter(({ branchId, createdAt }) => branchId !== entry.branchId && createdAt === entry.createdAt)
    .flatMap((elsewhere) => elsewhere.lines.filter(({ accountId }) => accountId !== clearing));
  return contraOf(shop, { ...entry, lines }, paise) ?? contra;
}

/** The taxable value of an entry at each rate, where the shop shows its ledgers by rate. */
export function ratesOf({ shop, settings }: Call, entry: Entry): StatementRatePart[] | undefined {
  if (!settings.accounting.rateLedgers?.on) return undefined;
  return entry.lines.flatMap((line) => {
    const account = shop.accounts.get(line.accountId);
    const isValue = account && accountSplitsByRate(account) && !account.taxHead && line.supplyKind;
    if (!isValue) return [];
    const returns = entry.source.type.startsWith("sales_return");
    const rate = { rate: line.gstRate ?? null, kind: line.supplyKind ?? null, returns, untagged: false };
    return { rate, amount: toRupees(returns ? line.paise : -line.paise) };
  });
}
