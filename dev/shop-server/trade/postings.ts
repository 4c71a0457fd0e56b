import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import {
  type MoneyDirection,
  type MoneyMethod,
  resolveMoneyAccount,
} from "#shared/accounting/money-accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import type { SupplyKind, TaxCategory } from "#shared/money/gst.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Entry, Line } from "../books.ts";
import type { Call } from "../call.ts";
import type { Shop } from "../store.ts";

/** The account that the shop's posting rules name for a role. */
export function accountFor(shop: Shop, role: PostingRole): string {
  const id = shop.postingRules.get(role);
  if (!id) throw new Error(`No account is set for ${role}`);
  return id;
}

/** The account asked for, the one that the shop's routing names, else the usual one of the method. */
export function moneyAccountFor(
  { shop, settings }: Call,
  branchId: string,
  direction: MoneyDirection,
  method: MoneyMethod,
  askedId?: string | null,
): string {
  if (askedId) return shop.moneyAccounts.find(askedId).id;
  const { moneyAccounts, accounting } = settings;
  const routed = resolveMoneyAccount(moneyAccounts, accounting.moneyRouting, branchId, direction, method);
  return routed?.id ?? accountFor(shop, method === "cash" ? "cash" : "bank");
}

/** A document as its entry names it. */
interface Booked {
  id: string;
  number: string | null;
  branchId: string;
  /** The day on which it counts. */
  date: string;
  narration: string | null;
}

/** A line that belongs to another branch than its document's. */
type LineOf = Line & { branchId?: string };

/**
 * An invoice, a delivery or a debt is settled in the books of its own branch: what another branch took or paid for it
 * stands between the two.
 */
export function post(
  { shop, time: createdAt }: Pick<Call, "shop" | "time">,
  type: JournalSourceType,
  document: Booked,
  lines: LineOf[],
): Entry {
  const { id, number, ...known } = document;
  const posting = { ...known, source: { type, id, number }, createdAt };
  const branchOf = ({ branchId, documentId }: LineOf) =>
    branchId ??
    (shop.bills.get(documentId) ?? shop.goodsReceipts.get(documentId))?.branchId ??
    document.branchId;
  // A voucher stays line by line as somebody wrote it.
  const isVoucher = type.startsWith("voucher");
  const linesAt = (wanted: string) => {
    const stateTax = isVoucher ? new Map<string, string>() : territoryTax(shop, wanted);
    return lines
      .filter((line) => branchOf(line) === wanted)
      .map(({ branchId: _, accountId, ...line }): Line => {
        return { ...line, accountId: stateTax.get(accountId) ?? accountId };
      });
  };
  const written = isVoucher ? (own: Line[]) => own : merged;
  const home = linesAt(document.branchId);
  let elsewhere: Entry | undefined;
  for (const branchId of new Set(lines.map(branchOf))) {
    if (branchId === document.branchId) continue;
    const own = linesAt(branchId);
    const paise = own.reduce((sum, line) => sum + line.paise, 0n);
    const clearing = { accountId: accountFor(shop, "branch_clearing"), paise };
    const lines = written([...own, { ...clearing, paise: -paise }]);
    elsewhere = shop.books.post({ ...posting, branchId, lines });
    home.push(clearing);
  }
  if (elsewhere && home.every(({ paise }) => paise === 0n)) return elsewhere;
  return shop.books.post({ ...posting, lines: written(home) });
}

/** A union territory's half of the tax has accounts of its own. */
function territoryTax(shop: Shop, branchId: string): Map<string, string> {
  const registration = shop.registrations.get(shop.branches.get(branchId)?.registrationId);
  if (!registration || !isUnionTerritory(registration)) return new Map();
  return new Map(
    (["input", "output"] as const).map((side) => [
      accountFor(shop, `${side}_sgst`),
      accountFor(shop, `${side}_utgst`),
    ]),
  );
}

/** What is cancelled or corrected is taken back today; the entries of its own day stay. */
export const takeBack = (call: Call, documentId: string, narration: string, isEdit = false) =>
  call.shop.books.reverse(documentId, {
    date: businessDate(call.now),
    createdAt: call.time,
    narration,
    isEdit,
  });

/** Lines that differ in nothing but their amount become one. */
function merged(lines: Line[]): Line[] {
  const found = new Map<string, Line>();
  for (const line of lines) {
    const key = JSON.stringify({ ...line, paise: 0 });
    const known = found.get(key);
    found.set(key, known ? { ...known, paise: known.paise + line.paise } : line);
  }
  return [...found.values()];
}

export const negated = (lines: Line[]) => lines.map((line) => ({ ...line, paise: -line.paise }));

interface Taxed {
  gstRate: string;
  taxCategory?: TaxCategory | undefined;
}

/** The row that a supply sums into on accounts that split by rate. */
export function rateTag({ gstRate, taxCategory = "nil" }: Taxed, supplyKind: SupplyKind) {
  if (Number(gstRate)) return { gstRate, supplyKind };
  return { supplyKind: taxCategory === "taxable" ? ("nil" as const) : taxCategory };
}

/** The tax on one line of a document, by head: split line by line, it adds up the same in every report. */
export function taxLines(
  shop: Shop,
  side: "input" | "output",
  tax: Paise,
  gstRate: string,
  supplyKind: SupplyKind,
): Line[] {
  const heads = splitGstHeads(toRupees(tax), supplyKind);
  return (["cgst", "sgst", "igst"] as const)
    .map((head) => ({ head, paise: toPaise(heads[head]) }))
    .filter(({ paise }) => paise !== 0n)
    .map(({ head, paise }) => ({
      accountId: accountFor(shop, `${side}_${head}`),
      paise,
      gstRate,
      supplyKind,
    }));
}

/** Goods that came onto the shelf or, below zero, left it; what nobody paid for them is the cost of sales. */
export const goodsLines = (shop: Shop, worth: Paise, paid: Paise = 0n): Line[] => [
  { accountId: accountFor(shop, "inventory"), paise: worth },
  { accountId: accountFor(shop, "cogs"), paise: paid - worth },
];
