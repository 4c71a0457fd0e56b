import { errorText } from "#ui/api/errors.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";

type RecordStatus = "active" | "inactive";

interface StatusRecord {
  id: string;
  name: string;
  status: RecordStatus;
}

interface RecordStatusOptions<Item extends StatusRecord> {
  /** The kind of record in lower case: "customer". */
  noun: string;
  onSetStatus: (record: Item, status: RecordStatus) => Promise<unknown>;
  onDelete?: ((record: Item) => Promise<unknown>) | undefined;
  canArchive?: boolean;
  /** "customers.customer-list" */
  guidePrefix: string;
}

interface RecordStatusActions<Item extends StatusRecord> {
  itemsFor: (record: Item) => MenuAction[];
  /** Asks before it archives; brings back at once. */
  toggleArchive: (record: Item) => void;
  remove: (record: Item) => void;
}

/** Archives, brings back and deletes the records of a list. */
export function useRecordStatusConfirm<Item extends StatusRecord>(
  options: RecordStatusOptions<Item>,
): RecordStatusActions<Item> {
  const { noun, onSetStatus, onDelete, canArchive = true, guidePrefix } = options;
  const toast = useToast();

  const ask = (action: "archive" | "delete", record: Item, run: () => Promise<unknown>) => {
    const fill = (text: string) => fillPlaceholders(text, { noun, name: record.name });
    return askDeed({
      title: fill(translate(`common.record.${action}Title`)),
      text: fill(translate(`common.record.${action}Body`)),
      confirmLabel: translate(action === "delete" ? "common.delete" : "common.record.archive"),
      tone: action === "delete" ? "danger" : "primary",
      run,
      moves: "nothing",
      guide: `${guidePrefix}.confirm-${action}-btn`,
      dialogGuide: `${guidePrefix}.${action}-modal`,
    });
  };
  const toggleArchive = (record: Item) =>
    void (record.status === "inactive"
      ? onSetStatus(record, "active").catch((error) => toast({ tone: "error", message: errorText(error) }))
      : ask("archive", record, () => onSetStatus(record, "inactive")));
  const remove = (record: Item) => void ask("delete", record, async () => onDelete?.(record));

  function itemsFor(record: Item): MenuAction[] {
    const items: MenuAction[] = [];
    if (canArchive) items.push({ ...archiveAction(record.status), onSelect: () => toggleArchive(record) });
    if (onDelete) {
      const label = translate("common.delete");
      items.push({ label, icon: "trash", danger: true, onSelect: () => remove(record) });
    }
    return items;
  }

  return { itemsFor, toggleArchive, remove };
}

function archiveAction(status: RecordStatus): { label: string; icon: IconName } {
  return status === "inactive"
    ? { label: translate("common.record.unarchive"), icon: "restore" }
    : { label: translate("common.record.archive"), icon: "itemBox" };
}

interface RecordRowActionsProps {
  status: RecordStatus;
  onArchive?: (() => void) | undefined;
  onDelete?: (() => void) | undefined;
  /** "customers.customer-modal" */
  guidePrefix: string;
}

/** The same two actions in the head of a record's profile. */
export function RecordRowActions({ status, onArchive, onDelete, guidePrefix }: RecordRowActionsProps) {
  const archive = archiveAction(status);
  return (
    <>
      {onArchive && (
        <IconButton
          icon={archive.icon}
          label={archive.label}
          onClick={onArchive}
          guide={`${guidePrefix}.archive-btn`}
        />
      )}
      {onDelete && (
        <IconButton
          icon="trash"
          label={translate("common.delete")}
          danger
          onClick={onDelete}
          guide={`${guidePrefix}.delete-btn`}
        />
      )}
    </>
  );
}
