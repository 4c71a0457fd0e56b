import type { BillTab } from "./bill-tab.ts";
import { isBlankCustomLine } from "./bill-tab.ts";

export const MAX_BILL_TABS = 12;
export const BILL_TAB_MAX_AGE_MS = 12 * 60 * 60 * 1000;

export const billTabsStorageKey = (tenantId: string) => `tobrenk.billing.tabs.${tenantId}`;

const withoutBlankLines = (tab: BillTab): BillTab => ({
  ...tab,
  lines: tab.lines.filter((line) => !isBlankCustomLine(line)),
});

// A keystroke changes one line of one bill: all others are not put into text again.
const texts = new WeakMap<object, string>();

function textOf<Part extends object>(part: Part, write: (part: Part) => string): string {
  const known = texts.get(part) ?? write(part);
  texts.set(part, known);
  return known;
}

function writeTab(tab: BillTab): string {
  const { lines, ...rest } = withoutBlankLines(tab);
  const lineTexts = lines.map((line) => textOf(line, JSON.stringify));
  return `{"lines":[${lineTexts.join()}],${JSON.stringify(rest).slice(1)}`;
}

export function keepBillTabs(tenantId: string, tabs: readonly BillTab[]): void {
  const kept = tabs.filter((tab) => !tab.lines.every(isBlankCustomLine)).map((tab) => textOf(tab, writeTab));
  const key = billTabsStorageKey(tenantId);
  try {
    if (kept.length) localStorage.setItem(key, `[${kept.join()}]`);
    else localStorage.removeItem(key);
  } catch {
    // The bills then last as long as the page.
  }
}

type Stored = Partial<Record<keyof BillTab, unknown>>;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const LINE_TEXTS = ["uid", "name", "quantity", "unitPrice", "discountValue"];

const isLine = (line: unknown) =>
  isRecord(line) && LINE_TEXTS.every((field) => typeof line[field] === "string");

// Only what would stop the screen is looked at: the page wrote these records itself.
function isRestorable(tab: unknown): tab is BillTab {
  if (!isRecord(tab)) return false;
  const { id, createdAt, lines }: Stored = tab;
  const isYoung = typeof createdAt === "number" && createdAt > Date.now() - BILL_TAB_MAX_AGE_MS;
  return typeof id === "string" && isYoung && Array.isArray(lines) && lines.every(isLine);
}

/** A tab that an earlier version kept may lack what came later. */
function completed(tab: BillTab): BillTab {
  const { charges, draft, edit, details, party }: Stored = tab;
  const hasParty = isRecord(party) && typeof party.name === "string" && typeof party.phone === "string";
  const hasDetails =
    isRecord(details) &&
    isRecord(details.party) &&
    isRecord(details.party.shipping) &&
    isRecord(details.extras);
  return {
    ...tab,
    charges: Array.isArray(charges) ? tab.charges : [],
    draft: draft ? tab.draft : null,
    edit: edit ? tab.edit : null,
    details: hasDetails ? tab.details : null,
    party: hasParty ? tab.party : undefined,
  };
}

/** The bills that were open when the page ended, so far as they are younger than half a day. */
export function loadSavedBillTabs(tenantId: string): BillTab[] {
  try {
    const saved: unknown = JSON.parse(localStorage.getItem(billTabsStorageKey(tenantId)) ?? "[]");
    if (!Array.isArray(saved)) return [];
    const tabs = saved.filter(isRestorable).map(completed).map(withoutBlankLines);
    return tabs.filter((tab) => tab.lines.length > 0).slice(0, MAX_BILL_TABS);
  } catch {
    return [];
  }
}
