import { type ReactNode, useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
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
  /** To draw once, where the hook is used. */
  dialogs: ReactNode;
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
  const [asked, setAsked] = useState<{ action: "archive" | "delete"; record: Item } | null>(null);
  const [isBusy, setIsBusy] = useState(false);

  async function run(change: () => Promise<unknown> | undefined) {
    setIsBusy(true);
    try {
      await change();
      // Another record may be asked about by now.
      setAsked((now) => (now === asked ? null : now));
    } catch (error) {
      toast({ tone: "error", message: errorText(error) });
    } finally {
      setIsBusy(false);
    }
  }

  const toggleArchive = (record: Item) =>
    record.status === "inactive"
      ? void run(() => onSetStatus(record, "active"))
      : setAsked({ action: "archive", record });
  const remove = (record: Item) => setAsked({ action: "delete", record });

  function itemsFor(record: Item): MenuAction[] {
    const items: MenuAction[] = [];
    if (canArchive) items.push({ ...archiveAction(record.status), onSelect: () => toggleArchive(record) });
    if (onDelete) {
      const label = translate("common.delete");
      items.push({ label, icon: "trash", danger: true, onSelect: () => remove(record) });
    }
    return items;
  }

  const isDelete = asked?.action === "delete";
  const words = { noun, name: asked?.record.name ?? "" };
  const dialogs = asked && (
    <ConfirmDialog
      open
      onClose={() => setAsked(null)}
      onConfirm={() =>
        void run(() => (isDelete ? onDelete?.(asked.record) : onSetStatus(asked.record, "inactive")))
      }
      title={fillPlaceholders(
        translate(isDelete ? "common.record.deleteTitle" : "common.record.archiveTitle"),
        words,
      )}
      confirmLabel={translate(isDelete ? "common.delete" : "common.record.archive")}
      tone={isDelete ? "danger" : "primary"}
      loading={isBusy}
      guide={`${guidePrefix}.confirm-${asked.action}-btn`}
      dialogGuide={`${guidePrefix}.${asked.action}-modal`}
    >
      {fillPlaceholders(
        translate(isDelete ? "common.record.deleteBody" : "common.record.archiveBody"),
        words,
      )}
    </ConfirmDialog>
  );

  return { itemsFor, dialogs, toggleArchive, remove };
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
