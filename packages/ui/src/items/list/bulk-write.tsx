/*
 * Offers a hook whose function asks before several items are archived or deleted and runs the
 * write once that is confirmed. The question, its button text and the work are handed to askDeed
 * as one description, and the work draws its progress through the callback it is given. When the
 * write is through, the caller learns which ids succeeded and a toast sums up the result.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { archiveItems, deleteItems } from "#ui/data/item-writes.ts";
import { namesOf } from "#ui/goods/names-of.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { WrittenOff } from "../written-off.tsx";
import { itemCount } from "./item-count.ts";

/**
 * Both run functions take the ids and a progress callback and resolve to the ids that failed;
 * another write added here has to keep to that.
 */
const WRITES = {
  archive: {
    title: "inventory.list.bulkArchiveTitle",
    body: "inventory.list.bulkArchiveBody",
    note: null,
    run: archiveItems,
    confirm: "common.record.archive",
    progress: "inventory.list.bulkArchiveProgress",
    done: "inventory.list.bulkArchived",
    failed: "inventory.list.bulkArchiveFailed",
  },
  delete: {
    title: "inventory.list.bulkDeleteTitle",
    body: "inventory.list.bulkDeleteBody",
    note: "inventory.list.bulkDeleteNote",
    run: deleteItems,
    confirm: "common.delete",
    progress: "inventory.list.bulkDeleteProgress",
    done: "inventory.list.bulkDeleted",
    failed: "inventory.list.bulkDeleteFailed",
  },
} as const;

/** Archives or deletes several items; tells which have left the list. */
export function useBulkWrite(onGone: (ids: readonly string[]) => void) {
  const toast = useToast();
  return (write: keyof typeof WRITES, items: readonly ItemWithCostResponse[]) => {
    const texts = WRITES[write];
    // Taken once per call, so the progress total and the result speak of the same items as the
    // question.
    const ids = items.map(({ id }) => id);
    return askDeed({
      title: translate(texts.title),
      text: (
        <>
          <p>
            {itemCount(items.length)} {translate(texts.body)}
          </p>
          {write === "delete" && <WrittenOff items={items} />}
          {texts.note && <p className="text-body text-ink-3">{translate(texts.note)}</p>}
        </>
      ),
      confirmLabel: translate(texts.confirm),
      run: async (_, showProgress) => {
        const show = (done: number) =>
          showProgress(<BulkProgress done={done} total={ids.length} label={translate(texts.progress)} />);
        // Draws the bar at zero before the write makes its first report.
        show(0);
        const failed = await texts.run(ids, show);
        // With five ids and one failed, this holds one item, onGone gets four ids and the toast
        // counts 4 and 1. A single failure is enough to make the toast an error.
        const left = items.filter(({ id }) => failed.includes(id));
        const done = `${itemCount(items.length - left.length)} ${translate(texts.done)}`;
        onGone(ids.filter((id) => !failed.includes(id)));
        toast(
          left.length === 0
            ? { tone: "success", message: done }
            : {
                tone: "error",
                message: `${items.length - left.length} ${translate(texts.done)} · ${left.length} ${translate(texts.failed)}: ${namesOf(left)}`,
              },
        );
      },
      guide: `inventory.item-list.bulk-${write}-confirm`,
    });
  };
}

interface BulkProgressProps {
  done: number;
  total: number;
  /** With "{done}" and "{total}". */
  label: string;
}

function BulkProgress({ done, total, label }: BulkProgressProps) {
  const text = fillPlaceholders(label, { done, total });
  // 2 of 3 gives 67; without the check a total of zero would give NaN as the width.
  const share = total === 0 ? 0 : Math.round((done / total) * 100);
  return (
    <div className="flex flex-col gap-1">
      <span className="text-label text-ink-3">{text}</span>
      <div
        role="progressbar"
        aria-label={text}
        aria-valuemin={0}
        aria-valuemax={total}
        aria-valuenow={done}
        className="h-1.5 overflow-hidden rounded-full bg-press"
      >
        <div className="h-full bg-accent transition-[width] duration-300" style={{ width: `${share}%` }} />
      </div>
    </div>
  );
}
