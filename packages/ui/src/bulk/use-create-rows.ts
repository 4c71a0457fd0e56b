import { useState } from "react";
import type { Page } from "#ui/api/calls.ts";
import { findRecord, type NewestFirst, PAGE_ROWS } from "#ui/data/find-record.ts";
import { AlreadySavedError, noWritesUnderWay, openOnce, shows } from "#ui/data/once-write.ts";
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

  /** What the shop has of these already. Asks in whichever way takes fewer requests. */
  async function findStored(payloads: readonly Payload[]): Promise<(Created | null | undefined)[]> {
    const markOf = (record: Payload | Created) => normalizeName(road.mark(record) ?? "");
    const isSame = (record: Created, payload: Payload) =>
      markOf(record) === markOf(payload) && !road.isOther?.(record, payload);

    let page = await road.list({ sort: "recent", limit: PAGE_ROWS, cursor: null, withTotal: true });
    if (payloads.length * PAGE_ROWS < (page.total ?? 0))
      return mapInParallel(payloads, (payload) => find(payload, (record) => isSame(record, payload)));
    const stored = new Map<string, Created[]>();
    for (;;) {
      for (const record of page.items)
        stored.set(markOf(record), [...(stored.get(markOf(record)) ?? []), record]);
      if (!page.nextCursor) break;
      page = await road.list({ sort: "recent", limit: PAGE_ROWS, cursor: page.nextCursor });
    }
    return payloads.map((payload) => stored.get(markOf(payload))?.find((record) => isSame(record, payload)));
  }

  /** The rows that the shop has already, as after the same file a second time, with its records. */
  async function findKnown(rows: readonly NewRow<Payload>[]): Promise<ReadonlyMap<string, Created>> {
    const fresh = rows.filter(({ id }) => !openings.has(id));
    const stored = fresh.length > 0 ? await findStored(fresh.map(({ payload }) => payload)) : [];
    return new Map(
      fresh.flatMap(({ id }, index) => {
        const record = stored[index];
        return record ? [[id, record] as const] : [];
      }),
    );
  }

  return { create, findKnown };
}
