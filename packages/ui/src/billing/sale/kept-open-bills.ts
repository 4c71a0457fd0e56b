import { completed } from "#shared/rules/kept-records.ts";
import { isPlainRecord } from "#ui/lib/stored-json.ts";
import { blankCharge } from "../lines/charges.ts";
import { blankCartLine, type CartLine } from "../lines/line.ts";
import { customerAsNamed, typedBuyer } from "./buyer.ts";
import { emptyContent, hasGoods, isBlankCustomLine, type OpenBill } from "./open-bill.ts";

export const MAX_OPEN_BILLS = 12;
const BILL_MAX_AGE_MS = 12 * 60 * 60 * 1000;

export const openBillsKey = (tenantId: string) => `tobrenk.billing.tabs.${tenantId}`;

const withoutBlankLines = (bill: OpenBill): OpenBill => ({
  ...bill,
  lines: bill.lines.filter((line) => !isBlankCustomLine(line)),
});

const changesKey = (tenantId: string) => `${openBillsKey(tenantId)}.changes`;

/** So many letters of changes are written at most, before everything is written once more. */
const MOST_CHANGES = 32_000;

/** All bills as they were written last, under a name of their own, and where each line stands in that text. */
let whole: { tenantId: string; name: string; places: ReadonlyMap<CartLine, number> } | null = null;

/**
 * A scan changes one line of a long bill, and the browser takes its time for a long text. So the next text holds only what
 * has changed since the last whole one, which it names: whichever of the two a power cut leaves behind, none is misread.
 */
export function keepOpenBills(tenantId: string, bills: readonly OpenBill[]): void {
  const kept = bills.filter(hasGoods).map(withoutBlankLines);
  const key = openBillsKey(tenantId);
  const before = whole?.tenantId === tenantId ? whole : null;
  try {
    if (before && kept.length) {
      const { name, places } = before;
      const changed = kept.map((bill) => ({
        ...bill,
        lines: bill.lines.map((line) => places.get(line) ?? line),
      }));
      const text = JSON.stringify([name, ...changed]);
      if (text.length < MOST_CHANGES) {
        localStorage.setItem(changesKey(tenantId), text);
        return;
      }
    }
    whole = null;
    if (kept.length) {
      const name = crypto.randomUUID();
      localStorage.setItem(key, JSON.stringify([...kept, name]));
      const lines = kept.flatMap((bill) => bill.lines);
      whole = { tenantId, name, places: new Map(lines.map((line, place) => [line, place])) };
    } else localStorage.removeItem(key);
    localStorage.removeItem(changesKey(tenantId));
  } catch {
    // The bills then last as long as the page.
  }
}

const LINE_TEXTS = ["uid", "name", "quantity", "unitPrice", "discountValue"];

const isLine = (line: unknown) =>
  isPlainRecord(line) && LINE_TEXTS.every((field) => typeof line[field] === "string");

type Kept = Partial<OpenBill> & Pick<OpenBill, "id" | "createdAt" | "lines">;

// Only what would stop the screen is looked at: the page wrote these records itself.
function isRestorable(bill: unknown): bill is Kept {
  if (!isPlainRecord(bill)) return false;
  const { id, createdAt, lines } = bill;
  const isYoung = typeof createdAt === "number" && createdAt > Date.now() - BILL_MAX_AGE_MS;
  return typeof id === "string" && isYoung && Array.isArray(lines) && lines.every(isLine);
}

/** A bill that an earlier version kept may lack what came later. */
function completedBill(kept: Kept): OpenBill {
  const nobody = typedBuyer();
  const blank: Omit<OpenBill, "id" | "createdAt"> = {
    ...emptyContent(),
    screen: "pos",
    sent: null,
    lines: [blankCartLine()],
    charges: [blankCharge()],
    buyer:
      kept.buyer?.kind === "on file"
        ? { kind: "on file", record: customerAsNamed("", nobody.party), shipping: null }
        : nobody,
  };
  return completed(kept, { ...blank, id: kept.id, createdAt: kept.createdAt });
}

const linesOf = (bill: unknown): unknown[] =>
  isPlainRecord(bill) && Array.isArray(bill.lines) ? bill.lines : [];

/** The last whole text with the changes that were made to it. */
function readTexts(tenantId: string): unknown[] {
  const read = (key: string): unknown => JSON.parse(localStorage.getItem(key) ?? "[]");
  const kept = read(openBillsKey(tenantId));
  if (!Array.isArray(kept)) return [];
  const changes = read(changesKey(tenantId));
  const [name, ...changed]: unknown[] = Array.isArray(changes) ? changes : [];
  if (typeof name !== "string" || name !== kept.at(-1)) return kept;
  const lines = kept.flatMap(linesOf);
  return changed.map((bill) => ({
    ...(isPlainRecord(bill) && bill),
    lines: linesOf(bill).map((line) => (typeof line === "number" ? lines[line] : line)),
  }));
}

/** The bills that were open when the page ended, so far as they are younger than half a day. */
export function readOpenBills(tenantId: string): OpenBill[] {
  whole = null;
  try {
    const bills = readTexts(tenantId).filter(isRestorable).map(completedBill).map(withoutBlankLines);
    return bills.filter(hasGoods);
  } catch {
    return [];
  }
}
