import { z } from "zod";
import { readJson } from "#main/read-json.ts";
import { type CounterNotice, CounterNoticeSchema, noticeId } from "#shared/sync/counter-notices.ts";
import { replaceFile } from "#shell/replace-file.ts";

/** What a newer version has written is passed over, and no reason to lose the others. */
const KeptSchema = z.array(CounterNoticeSchema.nullable().catch(null));

type OfKind<Kind extends CounterNotice["kind"]> = Extract<CounterNotice, { kind: Kind }>;

export interface Notices {
  list(): CounterNotice[];
  find<Kind extends CounterNotice["kind"]>(kind: Kind): OfKind<Kind> | null;
  /** In the place of the former one about the same. */
  say(notice: CounterNotice): void;
  close(id: string): void;
  onChange(tell: () => void): void;
  settled(): Promise<void>;
}

/**
 * What the counter must say until somebody has dealt with it. The file lies beside its store: an older copy of that which is put
 * back, or one that is built anew, silences nothing.
 */
export function openNotices(file: string): Notices {
  let notices = (readJson(file, KeptSchema) ?? []).flatMap((notice) => notice ?? []);
  let saving = Promise.resolve();
  let tellOthers = () => {};

  function replace(changed: CounterNotice[]) {
    notices = changed;
    // On a full disk it is said in this run alone.
    saving = saving.then(() => replaceFile(file, JSON.stringify(notices))).catch(() => {});
    tellOthers();
  }
  const others = (id: string) => notices.filter((notice) => noticeId(notice) !== id);

  return {
    list: () => notices,
    find: <Kind extends CounterNotice["kind"]>(kind: Kind) =>
      notices.find((notice): notice is OfKind<Kind> => notice.kind === kind) ?? null,
    say(notice) {
      const known = notices.some((other) => JSON.stringify(other) === JSON.stringify(notice));
      if (!known) replace([...others(noticeId(notice)), notice]);
    },
    close(id) {
      if (notices.some((notice) => noticeId(notice) === id)) replace(others(id));
    },
    onChange(tell) {
      tellOthers = tell;
    },
    settled: () => saving,
  };
}
