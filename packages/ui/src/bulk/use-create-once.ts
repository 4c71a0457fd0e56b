import { useRef } from "react";
import { ApiError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";

export interface CreateRoad<Payload, Created> {
  /** The key goes along where the server can know a repeated request by it. */
  create: (payload: Payload, key: string) => Promise<Created>;
  /** Finds the records that may come from a request with these contents. */
  search: (payload: Payload) => Promise<{ items: readonly Created[] }>;
}

/** The server has said no: nothing was created. */
const isRefusal = (error: unknown) => error instanceof ApiError && error.status >= 400 && error.status < 500;

/**
 * Creates one record for each row, also when the answer to a request was lost: the record may exist then, and is
 * looked for before anything is sent again.
 */
export function useCreateOnce<Payload extends object, Created extends { id: string }>({
  create,
  search,
}: CreateRoad<Payload, Created>) {
  const unanswered = useRef(new Map<string, { payload: Payload; key: string }>());
  /** Two rows may well be alike: each has a record of its own. */
  const taken = useRef(new Set<string>());

  return async (rowId: string, payload: Payload): Promise<Created> => {
    const last = unanswered.current.get(rowId);
    const isSame = JSON.stringify(last?.payload) === JSON.stringify(payload);
    let record =
      last &&
      (await search(last.payload)).items.find(
        (found) => !taken.current.has(found.id) && isMadeFrom(found, last.payload),
      );
    if (record && !isSame) {
      // As a refusal, so that the row shows it and stays.
      throw new ApiError("ALREADY_CREATED", translate("inventory.bulk.alreadyCreated"), 409);
    }
    if (!record) {
      const key = last && isSame ? last.key : crypto.randomUUID();
      unanswered.current.set(rowId, { payload, key });
      try {
        record = await create(payload, key);
      } catch (error) {
        if (isRefusal(error)) unanswered.current.delete(rowId);
        throw error;
      }
    }
    unanswered.current.delete(rowId);
    taken.current.add(record.id);
    return record;
  };
}

/** What was left empty says nothing: the server may have filled it. Lists come back in another form. */
function isMadeFrom(record: object, payload: object): boolean {
  const stored = new Map(Object.entries(record));
  return Object.entries(payload).every(
    ([field, sent]) =>
      typeof sent === "object" || stored.get(field) === undefined || isSameValue(sent, stored.get(field)),
  );
}

const plain = (value: unknown) => String(value).trim().toLowerCase();

/** An amount comes back with other decimals than it was typed with. */
const isSameValue = (sent: unknown, stored: unknown) =>
  plain(sent) === plain(stored) ||
  (/^[\d.]+$/.test(plain(sent)) && stored !== null && Number(sent) === Number(stored));
