import { notFound } from "./refusal.ts";

export interface ChangePage {
  rows: object[];
  deletedIds: string[];
  cursor: string | null;
  hasMore: boolean;
}

interface SavedTable<Row> {
  rows: Row[];
  changes: [id: string, at: number][];
}

/** Rows by id, with the order in which they last changed: what counters pull. */
export class Table<Row extends { id: string }> {
  readonly #name: string;
  readonly #blank: Partial<Row>;
  readonly #rows = new Map<string, Row>();
  /** The ids that changed and, at the same places, when. */
  readonly #changes: string[] = [];
  readonly #times: number[] = [];
  readonly #newest = new Map<string, number>();

  /** `blank`: what a row that an earlier version saved may lack. */
  constructor(name: string, blank: Partial<Row> = {}) {
    this.#name = name;
    this.#blank = blank;
  }

  get size(): number {
    return this.#rows.size;
  }

  /** Grows with every change. */
  get revision(): number {
    return this.#changes.length;
  }

  all(): Row[] {
    return [...this.#rows.values()];
  }

  get(id: string | null | undefined): Row | undefined {
    return id ? this.#rows.get(id) : undefined;
  }

  find(id: string): Row {
    const row = this.#rows.get(id);
    if (!row) throw notFound(`That ${this.#name}`);
    return row;
  }

  put(row: Row): Row {
    this.#rows.set(row.id, row);
    this.touch(row.id);
    return row;
  }

  change(id: string, changes: Partial<Row>): Row {
    return this.put({ ...this.find(id), ...changes });
  }

  remove(id: string): void {
    if (this.#rows.delete(id)) this.touch(id);
  }

  /** Something that counters see of this row has changed elsewhere. */
  touch(id: string): void {
    this.#newest.set(id, this.#changes.length);
    this.#changes.push(id);
    this.#times.push(Date.now());
  }

  /** The rows that changed after a revision, each once. */
  changedAfter(revision: number): Row[] {
    return this.#changes.slice(revision).flatMap((id, at) => {
      const row = this.#newest.get(id) === revision + at ? this.#rows.get(id) : undefined;
      return row ?? [];
    });
  }

  /** What changed behind a cursor, as `view` shows it: null for a row that is gone, undefined for one to pass over. */
  changedSince(
    cursor: string | undefined,
    limit: number,
    view: (row: Row) => object | null | undefined,
  ): ChangePage {
    const [last = 0, time] = (cursor ?? "").split("@").map(Number);
    // With the cursor of a shop that has since been set up anew, or restored from a backup, a counter pulls everything again.
    let position = time !== undefined && this.#times[last - 1] === time ? last : 0;
    const page: ChangePage = { rows: [], deletedIds: [], cursor: cursor ?? null, hasMore: false };
    for (; position < this.#changes.length; position++) {
      const id = this.#changes[position] ?? "";
      if (this.#newest.get(id) !== position) continue;
      if (page.rows.length + page.deletedIds.length === limit) {
        page.hasMore = true;
        break;
      }
      const row = this.#rows.get(id);
      const shown = row ? view(row) : null;
      if (shown)
        page.rows.push({ ...shown, updatedAt: microsecondTime(this.#times[position] ?? 0, position) });
      else if (shown === null) page.deletedIds.push(id);
    }
    if (position > 0) page.cursor = `${position}@${this.#times[position - 1]}`;
    return page;
  }

  save(): SavedTable<Row> {
    return { rows: this.all(), changes: this.#changes.map((id, at) => [id, this.#times[at] ?? 0]) };
  }

  restore(saved: SavedTable<Row>): void {
    this.#rows.clear();
    this.#newest.clear();
    this.#changes.length = 0;
    this.#times.length = 0;
    for (const row of saved.rows) this.#rows.set(row.id, { ...this.#blank, ...row });
    for (const [id, at] of saved.changes) {
      this.#newest.set(id, this.#changes.length);
      this.#changes.push(id);
      this.#times.push(at);
    }
  }
}

function microsecondTime(at: number, position: number): string {
  return new Date(at).toISOString().replace("Z", `${String(position % 1000).padStart(3, "0")}Z`);
}
