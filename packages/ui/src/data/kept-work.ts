import { useEffect, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatMoment } from "#ui/lib/date-format.ts";
import { isPlainRecord, readStoredJson, writeStoredJson } from "#ui/lib/stored-json.ts";
import { useMe } from "#ui/session/me.ts";
import type { Attempt, KeptTry } from "./once-write.ts";

/** Each writing takes the whole draft along: keys that follow each other share one. */
const WRITE_AFTER_MS = 250;

interface Kept<Draft> {
  draft: Draft;
  /** When it was written last. */
  at: string;
}

/** Open in this page, or still being saved by it: no other form takes it for left behind. */
const inHand = new Set<string>();

/** The last of this kind that no form has any more. */
function findLeft<Draft>(
  kind: string,
  isMeant: (draft: Draft) => boolean,
): (Kept<Draft> & { key: string }) | undefined {
  const keys = Object.keys(localStorage).filter((key) => key.startsWith(kind) && !inHand.has(key));
  const left = keys.flatMap((key) => {
    const kept = readStoredJson(key);
    return isPlainRecord(kept) && isPlainRecord(kept.draft) && typeof kept.at === "string"
      ? { key, at: kept.at, draft: kept.draft as Draft }
      : [];
  });
  return left
    .filter(({ draft }) => isMeant(draft))
    .sort((one, other) => one.at.localeCompare(other.at))
    .at(-1);
}

/** `kind`: whose work it is, and on what. Null keeps nothing. */
function openKeptWork<Draft extends object>(
  kind: string | null,
  isMeant: (draft: Draft) => boolean = () => true,
) {
  const begin = `tobrenk.work.${kind}.`;
  const found = kind === null ? undefined : findLeft(begin, isMeant);
  const key = found?.key ?? begin + crypto.randomUUID();
  const triesOf = `tobrenk.sent.${key}.`;
  let latest: Draft | null = null;
  let waiting: ReturnType<typeof setTimeout> | undefined;
  let isOver = kind === null;
  let users = 0;

  function flush() {
    if (waiting === undefined) return;
    clearTimeout(waiting);
    waiting = undefined;
    writeStoredJson(key, latest && { draft: latest, at: new Date().toISOString() });
  }
  /** Nothing of it would be missed any more. What is kept afterwards is a new beginning. */
  function forget() {
    clearTimeout(waiting);
    waiting = undefined;
    writeStoredJson(key, null);
    for (const name of Object.keys(localStorage)) if (name.startsWith(triesOf)) writeStoredJson(name, null);
  }
  /** In hand until the answer is called. */
  function use() {
    users += 1;
    inHand.add(key);
    return () => {
      users -= 1;
      if (users === 0) inHand.delete(key);
    };
  }
  return {
    /** As it stood when its page ended. */
    found,
    use,
    keep(draft: Draft) {
      if (isOver) return;
      latest = draft;
      waiting ??= setTimeout(flush, WRITE_AFTER_MS);
    },
    /** Writes at once what is not written yet. */
    flush,
    forget,
    /** Posted or discarded: what still changes until the next screen is there belongs to nobody. */
    end() {
      forget();
      isOver = true;
    },
    /** For a save that may outlive its screen. */
    async during<Answer>(save: Promise<Answer>): Promise<Answer> {
      return save.finally(use());
    },
    /**
     * For `OnceWrite.kept`: what one write has sent, with its key. It stays after the answer, which the page may not have
     * lived to see. In a list of many writes, one that is kept as done forgets its own by `write(null)`.
     */
    tryOf: (write: string): KeptTry => ({
      read: () => (readStoredJson(triesOf + write) as Attempt | undefined) ?? null,
      write: (attempt) => isOver || writeStoredJson(triesOf + write, attempt),
    }),
  };
}

export type KeptWork<Draft extends object> = ReturnType<typeof openKeptWork<Draft>>;

/**
 * What somebody types for an hour outlives its page: after a power cut it is there again for whoever typed it, until it is
 * posted or discarded. Says so, too. `name` is the kind of work ("delivery"); null keeps nothing. `isMeant` picks among several.
 */
export function useKeptWork<Draft extends object>(
  name: string | null,
  isMeant?: (draft: Draft) => boolean,
): KeptWork<Draft> {
  const toast = useToast();
  const me = useMe().data;
  const [work] = useState(() =>
    openKeptWork<Draft>(name && me ? `${me.tenantId}.${me.user.id}.${name}` : null, isMeant),
  );
  useEffect(() => {
    const leave = work.use();
    const closed = new AbortController();
    if (work.found) {
      const message = translate("common.broughtBack", { when: formatMoment(work.found.at) });
      toast({ tone: "info", message, duration: 0, until: closed.signal });
    }
    return () => {
      closed.abort();
      work.flush();
      leave();
    };
  }, [work, toast]);
  return work;
}
