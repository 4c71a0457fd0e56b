/*
 * Puts the archive or delete question through askDeed and hands it the write to run. It is a plain
 * function without hooks, so it can be called from an event handler.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed, type Deed } from "#ui/kit/overlay/deed.tsx";
import { WrittenOff } from "./written-off.tsx";

const WAYS = {
  archive: {
    title: "inventory.list.archiveTitle",
    body: "inventory.list.archiveBody",
    note: null,
    confirm: "common.record.archive",
    done: "inventory.list.archived",
  },
  delete: {
    title: "inventory.form.deleteTitle",
    body: "inventory.form.deleteBody",
    note: "inventory.form.deleteNote",
    confirm: "common.delete",
    done: "inventory.form.deleted",
  },
} as const;

/**
 * Apart from its own three fields, a caller can set only guide and until; the rest of the deed is
 * settled here.
 */
interface PutAway extends Pick<Deed<unknown>, "guide" | "until"> {
  way: keyof typeof WAYS;
  item: ItemWithCostResponse;
  /** The item is gone; also told when the question was left before that was known. */
  onGone?: () => void;
}

/** Archives or deletes an item. */
export function putAway({ way, item, onGone, ...question }: PutAway) {
  const texts = WAYS[way];
  return askDeed({
    title: translate(texts.title),
    text: (
      <>
        <p>{translate(texts.body)}</p>
        {way === "delete" && <WrittenOff items={[item]} />}
        {texts.note && <p className="text-body text-ink-3">{translate(texts.note)}</p>}
      </>
    ),
    confirmLabel: translate(texts.confirm),
    // A failed request rejects out of run before onGone is reached, so onGone follows a finished
    // write only.
    run: async () => {
      if (way === "archive") await api.items.update(item.id, { status: "archived" });
      else await api.items.delete(item.id);
      onGone?.();
    },
    done: translate(texts.done),
    ...question,
  });
}
