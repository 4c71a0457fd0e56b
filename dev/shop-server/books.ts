import { JOURNAL_SOURCE_TYPES, type JournalSourceType } from "#shared/accounting/journal-sources.ts";
import type { LineSupplyKind } from "#shared/accounting/rate-ledgers.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { financialYearStartYear } from "#shared/rules/business-date.ts";
import { seededId } from "./seed/ids.ts";

export interface Line {
  accountId: string;
  /** Above zero a debit, below a credit. */
  paise: Paise;
  customerId?: string | null | undefined;
  supplierId?: string | null | undefined;
  /** The invoice or the delivery whose debt the line raises or settles. */
  documentId?: string | null | undefined;
  /** On accounts that split by rate. */
  gstRate?: string | null | undefined;
  supplyKind?: LineSupplyKind | null | undefined;
  memo?: string | null | undefined;
}

/** The document behind an entry, with its number as it was. */
interface Source {
  type: JournalSourceType;
  id: string;
  number: string | null;
}

export interface Entry {
  id: string;
  number: string;
  /** The day on which it counts. */
  date: string;
  branchId: string;
  source: Source;
  narration: string | null;
  createdAt: string;
  /** The entry that this one takes back. */
  reverses: string | null;
  lines: readonly Line[];
}

type Posting = Omit<Entry, "id" | "number" | "reverses">;

interface Question {
  account?: string;
  customer?: string;
  supplier?: string;
  document?: string;
  branches?: readonly string[];
  upTo?: string;
}

/** No money comes or goes by these: a payment or a return settles another invoice than before. */
export const MOVES_BETWEEN_INVOICES: readonly JournalSourceType[] = ["bill_edit_release", "credit_used"];

/** The shop's journal: entries are only ever added, and every balance is a sum over them. */
export class Books {
  readonly #entries: Entry[] = [];
  /** Entries by the documents and parties that they are about. */
  readonly #about = new Map<string, Entry[]>();
  /** Everybody who ever had to do with the shop's money. */
  readonly customers = new Set<string>();
  readonly #reversals = new Map<string, Entry>();
  /** How many entries each financial year has. */
  readonly #posted = new Map<number, number>();
  readonly #onPost: (entry: Entry) => void;
  #inOrder: Entry[] | null = null;

  constructor(onPost: (entry: Entry) => void = () => {}) {
    this.#onPost = onPost;
  }

  /** Refuses what does not balance. */
  post(posting: Posting, reverses: string | null = null): Entry {
    const lines = posting.lines.filter(({ paise }) => paise !== 0n);
    const over = lines.reduce((sum, { paise }) => sum + paise, 0n);
    if (over !== 0n) throw new Error(`${posting.narration} is out of balance by ${toRupees(over)}`);
    const year = financialYearStartYear(posting.date);
    const next = (this.#posted.get(year) ?? 0) + 1;
    const number = `JE-${year % 100}-${String(next).padStart(6, "0")}`;
    const entry = {
      ...posting,
      lines,
      id: seededId("journal entry", this.#entries.length),
      number,
      reverses,
    };
    this.#add(entry);
    this.#onPost(entry);
    return entry;
  }

  /** Takes back what stands of a document, on the day named or else on its own. */
  reverse(
    documentId: string,
    {
      isEdit = false,
      ...undone
    }: Pick<Entry, "createdAt" | "narration"> & { date?: string; isEdit?: boolean },
  ): Entry[] {
    return this.standing(documentId).map((entry) => {
      const source = { ...entry.source, type: reversalType(entry.source.type, isEdit) };
      const lines = entry.lines.map((line) => ({ ...line, paise: -line.paise }));
      return this.post({ ...entry, ...undone, source, lines }, entry.id);
    });
  }

  /** The entries that a document made and that nothing has taken back. */
  standing(documentId: string): Entry[] {
    return this.about(documentId).filter((entry) => entry.source.id === documentId && this.stands(entry));
  }

  stands({ id, reverses }: Entry): boolean {
    return reverses === null && !this.#reversals.has(id);
  }

  /** The entry that shows a document: the latest that neither takes it back nor moves its money between invoices. */
  entryOf(documentId: string): Entry | undefined {
    return this.about(documentId).findLast(
      ({ source, reverses }) =>
        source.id === documentId && !reverses && !MOVES_BETWEEN_INVOICES.includes(source.type),
    );
  }

  reversalOf(entryId: string): Entry | undefined {
    return this.#reversals.get(entryId);
  }

  balance(question: Question): Paise {
    const { account, customer, supplier, document, branches, upTo } = question;
    const about = document ?? customer ?? supplier;
    let sum = 0n;
    for (const entry of about === undefined ? this.#entries : this.about(about)) {
      if ((upTo && entry.date > upTo) || (branches && !branches.includes(entry.branchId))) continue;
      for (const line of entry.lines) {
        const isMeant =
          (!account || line.accountId === account) &&
          (!customer || line.customerId === customer) &&
          (!supplier || line.supplierId === supplier) &&
          (!document || line.documentId === document);
        if (isMeant) sum += line.paise;
      }
    }
    return sum;
  }

  /** What a document, a customer or a supplier has to do with, in the order of posting. */
  about(id: string): readonly Entry[] {
    return this.#about.get(id) ?? [];
  }

  /** By their day, and on one day in the order of posting. */
  all(): readonly Entry[] {
    this.#inOrder ??= this.#entries.toSorted((a, b) => (a.date < b.date ? -1 : a.date > b.date ? 1 : 0));
    return this.#inOrder;
  }

  save(): readonly Entry[] {
    return this.#entries;
  }

  /** Amounts are texts in a saved journal. */
  restore(saved: readonly Entry[]): void {
    for (const entry of saved) {
      this.#add({ ...entry, lines: entry.lines.map((line) => ({ ...line, paise: BigInt(line.paise) })) });
    }
  }

  #add(entry: Entry): void {
    this.#entries.push(entry);
    this.#inOrder = null;
    const year = financialYearStartYear(entry.date);
    this.#posted.set(year, (this.#posted.get(year) ?? 0) + 1);
    if (entry.reverses) this.#reversals.set(entry.reverses, entry);
    this.#note(entry.source.id, entry);
    for (const { customerId, supplierId, documentId } of entry.lines) {
      if (customerId) {
        this.customers.add(customerId);
        this.#note(customerId, entry);
      }
      if (supplierId) this.#note(supplierId, entry);
      if (documentId) this.#note(documentId, entry);
    }
  }

  #note(id: string, entry: Entry): void {
    const known = this.#about.get(id);
    if (!known) this.#about.set(id, [entry]);
    else if (known.at(-1) !== entry) known.push(entry);
  }
}

/** A bill is cancelled by "bill_void" and corrected by "bill_edit_reversal"; some documents have one name for both. */
function reversalType(type: JournalSourceType, isEdit: boolean): JournalSourceType {
  const document = type.replace(/_(edit|restore)$/, "");
  const endings = isEdit ? ["edit_reversal", "edit", "void"] : ["void", "cancel", "edit_reversal"];
  const names = endings.map((ending) => `${document}_${ending}`);
  return names.flatMap((name) => JOURNAL_SOURCE_TYPES.find((known) => known === name) ?? [])[0] ?? type;
}
