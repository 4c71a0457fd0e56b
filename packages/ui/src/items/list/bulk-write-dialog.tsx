/*
 * Confirms and runs one bulk write over the given items, then reports how it went. The chosen
 * write picks both the texts and the hook that does the work; while it runs, the hook's progress
 * puts the dialog in its loading state and draws a bar. The answer lists the ids that failed, from
 * which the ids for the owner and the message are derived.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useBulkArchiveItems, useBulkDeleteItems } from "#ui/data/item-writes.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { namesOf } from "../names-of.ts";
import { itemCount } from "./item-count.ts";

/**
 * Translation keys for each write; the name of the write also goes into the guide id. A null note
 * draws no paragraph.
 */
const WRITES = {
  archive: {
    title: "inventory.list.bulkArchiveTitle",
    body: "inventory.list.bulkArchiveBody",
    note: null,
    confirm: "common.record.archive",
    progress: "inventory.list.bulkArchiveProgress",
    done: "inventory.list.bulkArchived",
    failed: "inventory.list.bulkArchiveFailed",
  },
  delete: {
    title: "inventory.list.bulkDeleteTitle",
    body: "inventory.list.bulkDeleteBody",
    note: "inventory.list.bulkDeleteNote",
    confirm: "common.delete",
    progress: "inventory.list.bulkDeleteProgress",
    done: "inventory.list.bulkDeleted",
    failed: "inventory.list.bulkDeleteFailed",
  },
} as const;

interface BulkWriteDialogProps {
  write: keyof typeof WRITES;
  items: readonly ItemWithCostResponse[];
  onClose: () => void;
  /** Every item was tried; these have left the list. */
  onDone: (ids: readonly string[]) => void;
}

/** Asks before several items are archived or deleted. Draw it while it is open. */
export function BulkWriteDialog({ write, items, onClose, onDone }: BulkWriteDialogProps) {
  const toast = useToast();
  // Hooks must run in the same order on every render, so both are set up although a run uses just
  // one of them.
  const archive = useBulkArchiveItems();
  const remove = useBulkDeleteItems();
  // Only the hook in use has progress to report, so the one that is not null is shown.
  const progress = archive.progress ?? remove.progress;
  const texts = WRITES[write];

  const run = async () => {
    const ids = items.map(({ id }) => id);
    const answer = await (write === "archive" ? archive : remove).mutateAsync(ids);
    const failed = items.filter(({ id }) => answer.failed.includes(id));
    const succeeded = items.length - failed.length;
    // Called even when all items failed, then with an empty list. With five items of which one
    // failed, the owner gets four ids and the toast counts 4 and 1.
    onDone(ids.filter((id) => !answer.failed.includes(id)));
    toast(
      failed.length === 0
        ? { tone: "success", message: `${itemCount(succeeded)} ${translate(texts.done)}` }
        : {
            tone: "error",
            message: `${succeeded} ${translate(texts.done)} · ${failed.length} ${translate(texts.failed)}: ${namesOf(failed)}`,
          },
    );
  };
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={() => void run()}
      title={translate(texts.title)}
      confirmLabel={translate(progress ? "common.loading" : texts.confirm)}
      loading={progress !== null}
      guide={`inventory.item-list.bulk-${write}-confirm`}
    >
      <p>
        {itemCount(items.length)} {translate(texts.body)}
      </p>
      {texts.note && <p className="mt-2 text-body text-ink-3">{translate(texts.note)}</p>}
      {progress && <BulkProgress {...progress} label={translate(texts.progress)} />}
    </ConfirmDialog>
  );
}

interface BulkProgressProps {
  done: number;
  total: number;
  /** With "{done}" and "{total}". */
  label: string;
}

function BulkProgress({ done, total, label }: BulkProgressProps) {
  const text = fillPlaceholders(label, { done, total });
  // Guards against dividing by zero; 3 of 7 gives 43.
  const share = total === 0 ? 0 : Math.round((done / total) * 100);
  return (
    <div className="mt-3 flex flex-col gap-1">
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
