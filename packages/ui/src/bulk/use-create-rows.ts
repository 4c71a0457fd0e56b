import { useState } from "react";
import type { Page } from "#ui/api/calls.ts";
import { findRecord, type NewestFirst, PAGE_ROWS } from "#ui/data/find-record.ts";
import { AlreadySavedError, noWritesUnderWay, openOnce, shows } from "#ui/data/once.ts";
import { translate } from "#ui/i18n/translate.ts";
import { normalizeName } from "#ui/lib/names.ts";
import { mapInParallel } from "#ui/lib/parallel.ts";

export interface CreateRoad<Payload, Created> {
  /** The key goes along where the server can know a repeated request by it. */
  create: (payload: Payload, key: string) => Promise<Created>;
  list: (query: NewestFirst) => Promise<Page<Created>>;
  /** By what the shop knows a record again: its name, or a phone. */
  mark: (record: Payload | Created) => string | null;
  /** Where two records may have one mark. */
  isOther?: (record: Created, payload: Payload) => boolean;
}

interface NewRow<Payload> {
  id: string;
  payload: Payload;
}

/** Creates one record for each row, once, whatever happens to the answers. */
export function useCreateRows<Payload extends object, Created extends { id: string }>(
  road: CreateRoad<Payload, Created>,
) {
  const [{ writes, openings, taken }] = useState(() => ({
    writes: noWritesUnderWay(),
    openings: new Map<string, ReturnType<typeof openOnce>>(),
    /** Two rows may well be alike: each has a record of its own. */
    taken: new Set<string>(),
  }));

  const find = (payload: Payload, isMeant: (record: Created) => boolean) =>
    findRecord(road.list, road.mark(payload) ?? "", isMeant);

  async function create({ id, payload }: NewRow<Payload>): Promise<{ record: Created; warning?: string }> {
    const once = openings.get(id) ?? openOnce(writes);
    openings.set(id, once);
    const write = {
      send: road.create,
      about: () => id,
      madeBefore: (earlier: Payload) =>
        find(earlier, (record) => {
          const isMade = !taken.has(record.id) && shows(record, earlier);
          if (isMade) taken.add(record.id);
          return isMade;
        }),
    };
    try {
      const record = await once(write, payload);
      taken.add(record.id);
      return { record };
    } catch (error) {
      if (!(error instanceof AlreadySavedError)) throw error;
      return { record: error.answer as Created, warning: translate("inventory.bulk.alreadyCreated") };
    }
  }

  /** The rows that the shop has already, as after the same file a second time. Asks in whichever way takes fewer requests. */
  async function findKnown(rows: readonly NewRow<Payload>[]): Promise<ReadonlySet<string>> {
    const fresh = rows.filter(({ id }) => !openings.has(id));
    if (fresh.length === 0) return new Set();
    const markOf = (record: Payload | Created) => normalizeName(road.mark(record) ?? "");
    const isSame = (record: Created, payload: Payload) =>
      markOf(record) === markOf(payload) && !road.isOther?.(record, payload);

    let page = await road.list({ sort: "recent", limit: PAGE_ROWS, cursor: null, withTotal: true });
    if (fresh.length * PAGE_ROWS < (page.total ?? 0)) {
      const found = await mapInParallel(fresh, ({ payload }) =>
        find(payload, (record) => isSame(record, payload)),
      );
      return new Set(fresh.filter((_, index) => found[index]).map(({ id }) => id));
    }
    const stored = new Map<string, Created[]>();
    for (;;) {
      for (const record of page.items)
        stored.set(markOf(record), [...(stored.get(markOf(record)) ?? []), record]);
      if (!page.nextCursor) break;
      page = await road.list({ sort: "recent", limit: PAGE_ROWS, cursor: page.nextCursor });
    }
    const isKnown = ({ payload }: NewRow<Payload>) =>
      stored.get(markOf(payload))?.some((record) => isSame(record, payload));
    return new Set(fresh.filter(isKnown).map(({ id }) => id));
  }

  return { create, findKnown };
}
