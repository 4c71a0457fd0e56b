import type { CartLine } from "../cart/line.ts";
import { billPartyOfCustomer, emptyBillParty } from "../cart/party.ts";
import { emptyContent, hasGoods, isBlankCustomLine, type OpenBill } from "./open-bill.ts";

export const MAX_OPEN_BILLS = 12;
export const BILL_MAX_AGE_MS = 12 * 60 * 60 * 1000;

export const openBillsKey = (tenantId: string) => `tobrenk.billing.tabs.${tenantId}`;

const withoutBlankLines = (bill: OpenBill): OpenBill => ({
  ...bill,
  lines: bill.lines.filter((line) => !isBlankCustomLine(line)),
});

// A keystroke changes one line of one bill: all others are not put into text again.
const texts = new WeakMap<object, string>();

function textOf<Part extends object>(part: Part, write: (part: Part) => string): string {
  const known = texts.get(part) ?? write(part);
  texts.set(part, known);
  return known;
}

function writeBill(bill: OpenBill): string {
  const { lines, ...rest } = withoutBlankLines(bill);
  const lineTexts = lines.map((line) => textOf(line, JSON.stringify));
  return `{"lines":[${lineTexts.join()}],${JSON.stringify(rest).slice(1)}`;
}

export function keepBills(tenantId: string, bills: readonly OpenBill[]): void {
  const kept = bills.filter(hasGoods).map((bill) => textOf(bill, writeBill));
  const key = openBillsKey(tenantId);
  try {
    if (kept.length) localStorage.setItem(key, `[${kept.join()}]`);
    else localStorage.removeItem(key);
  } catch {
    // The bills then last as long as the page.
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const LINE_TEXTS = ["uid", "name", "quantity", "unitPrice", "discountValue"];

const isLine = (line: unknown) =>
  isRecord(line) && LINE_TEXTS.every((field) => typeof line[field] === "string");

type Kept = Partial<OpenBill> & Pick<OpenBill, "id" | "createdAt" | "lines">;

// Only what would stop the screen is looked at: the page wrote these records itself.
function isRestorable(bill: unknown): bill is Kept {
  if (!isRecord(bill)) return false;
  const { id, createdAt, lines } = bill;
  const isYoung = typeof createdAt === "number" && createdAt > Date.now() - BILL_MAX_AGE_MS;
  return typeof id === "string" && isYoung && Array.isArray(lines) && lines.every(isLine);
}

/** What an earlier version of the page called the document behind a bill. */
interface EarlierBill {
  draft?: { id: string; number: string | null } | null;
  edit?: Omit<Extract<OpenBill["saved"], { kind: "issued" }>, "kind" | "pointsDiscount"> | null;
  estimate?: { id: string; purpose: "convert" | "edit"; number?: string } | null;
}

function savedBefore({ draft, edit, estimate }: EarlierBill): OpenBill["saved"] {
  if (draft) return { kind: "draft", ...draft };
  if (edit) return { kind: "issued", ...edit, pointsDiscount: "0" };
  return estimate?.purpose === "edit"
    ? { kind: "estimate", id: estimate.id, number: estimate.number ?? null }
    : null;
}

/** A bill that an earlier version kept may lack what came later. */
function completed(kept: Kept & EarlierBill): OpenBill {
  const { customer, details, party, estimate } = kept;
  const saved = kept.saved ?? savedBefore(kept);
  const hasParty = isRecord(party) && typeof party.name === "string" && typeof party.phone === "string";
  const hasDetails =
    isRecord(details) &&
    isRecord(details.party) &&
    isRecord(details.party.shipping) &&
    isRecord(details.extras);
  return {
    ...emptyContent(saved?.kind === "estimate" ? "estimate" : "invoice"),
    screen: "pos",
    sent: null,
    estimateId: estimate?.purpose === "convert" ? estimate.id : null,
    ...kept,
    saved,
    lines: kept.lines.map(completedLine),
    charges: Array.isArray(kept.charges) ? kept.charges : [],
    details: hasDetails ? details : null,
    party: hasParty ? party : customer ? billPartyOfCustomer(customer) : emptyBillParty(),
  };
}

const NO_PRICE_LISTS = { tierPrices: [], tierPrice: null, batchPrice: null, stock: null };

/** A line that knows no price lists keeps what it costs. */
const completedLine = (line: CartLine): CartLine => ({
  ...NO_PRICE_LISTS,
  ...line,
  typedPrice: line.typedPrice === undefined ? line.unitPrice : line.typedPrice,
});

/** The bills that were open when the page ended, so far as they are younger than half a day. */
export function readKeptBills(tenantId: string): OpenBill[] {
  try {
    const kept: unknown = JSON.parse(localStorage.getItem(openBillsKey(tenantId)) ?? "[]");
    if (!Array.isArray(kept)) return [];
    const bills = kept.filter(isRestorable).map(completed).map(withoutBlankLines);
    return bills.filter(hasGoods).slice(0, MAX_OPEN_BILLS);
  } catch {
    return [];
  }
}
