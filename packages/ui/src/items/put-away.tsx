import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed, type Deed } from "#ui/kit/overlay/deed.tsx";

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

interface PutAway extends Pick<Deed<unknown>, "guide" | "until"> {
  way: keyof typeof WAYS;
  itemId: string;
  /** Also when the question was left meanwhile. */
  onGone?: () => void;
}

/** Archives or deletes an item. */
export function putAway({ way, itemId, onGone, ...question }: PutAway) {
  const texts = WAYS[way];
  return askDeed({
    title: translate(texts.title),
    text: (
      <>
        <p>{translate(texts.body)}</p>
        {texts.note && <p className="text-body text-ink-3">{translate(texts.note)}</p>}
      </>
    ),
    confirmLabel: translate(texts.confirm),
    run: async () => {
      if (way === "archive") await api.items.update(itemId, { status: "archived" });
      else await api.items.delete(itemId);
      onGone?.();
    },
    done: translate(texts.done),
    ...question,
  });
}
