import type { ComponentProps, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { SplitButton } from "#ui/kit/button/split-button.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";

/** What heads a list: its name, and at the right the way to add to it. */
export function PanelHeader({ title, children }: { title: ReactNode; children?: ReactNode }) {
  return (
    <header className="flex h-10.5 flex-none items-center justify-between gap-2 border-b border-line pr-3 pl-4">
      <h2 className="min-w-0 truncate text-read font-semibold">{title}</h2>
      {children}
    </header>
  );
}

export const PanelSearchBox = (search: ComponentProps<typeof ListSearchBox>) => (
  <ListFilterBar>
    <ListSearchBox {...search} />
  </ListFilterBar>
);

interface AddButtonProps {
  /** Adds one; the button says so, and so does the first entry of its menu. */
  label: string;
  single: string;
  onSingle: () => void;
  /** Adds many by their names. */
  bulk: string;
  bulkHint: string;
  onBulk: () => void;
  /** "inventory.tags.new-tag": the ids of button, caret and menu begin with it. */
  guide: string;
  bulkGuide: string;
  variant?: "primary" | "ghost";
}

export function AddButton(props: AddButtonProps) {
  const { label, single, onSingle, bulk, bulkHint, onBulk, guide, bulkGuide, variant } = props;
  return (
    <SplitButton
      label={label}
      variant={variant}
      onClick={onSingle}
      guide={`${guide}-btn`}
      caretLabel={bulk}
      caretGuide={`${guide}-caret`}
      menuGuide={`${guide}-menu`}
      actions={[
        { label: single, icon: "plus", onSelect: onSingle },
        { label: bulk, hint: bulkHint, icon: "dashboard", onSelect: onBulk, guide: bulkGuide },
      ]}
    />
  );
}

interface PanelListProps {
  list: { data?: unknown; error: unknown; refetch: () => unknown };
  guide: string;
  /** Stands in place of the rows when there are none. */
  empty: ReactNode;
  children: readonly ReactNode[];
}

export function PanelList({ list, guide, empty, children }: PanelListProps) {
  const rows = children.length > 0 ? <ul>{children}</ul> : empty;
  return (
    <div className="min-h-0 flex-1 overflow-y-auto" {...guideId(guide)}>
      {list.data === undefined ? <RowsPending {...list} /> : rows}
    </div>
  );
}

/** Shown with the pointer or the focus on the row, which is a `group`. */
const ON_HOVER =
  "flex flex-none opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100";

interface RowActionsProps {
  name: string;
  onEdit: () => void;
  editGuide: string;
  /** Without it the row can only be edited. */
  onDelete?: () => void;
  deleteGuide: string;
}

export function RowActions({ name, onEdit, editGuide, onDelete, deleteGuide }: RowActionsProps) {
  const edit = translate("common.edit");
  const remove = translate("common.delete");
  return (
    <span className={ON_HOVER}>
      <IconButton icon="edit" label={`${edit} ${name}`} title={edit} onClick={onEdit} guide={editGuide} />
      {onDelete ? (
        <IconButton
          icon="trash"
          label={`${remove} ${name}`}
          title={remove}
          onClick={onDelete}
          guide={deleteGuide}
        />
      ) : (
        <span className="w-6.5" />
      )}
    </span>
  );
}

/** The lines run to the edge; what stands in them stays close to the name. */
export const ROW_CLASS =
  "group flex min-h-9 items-center gap-3 border-b border-line-soft pr-[max(0.75rem,calc(100%-48rem))] pl-4 hover:bg-hover";

export const itemCountText = (count: number) =>
  pluralize(count, translate("words.itemOne"), translate("words.itemMany"));

/** Stays empty while the count is not known. */
export function ItemCount({ count }: { count: number | undefined }) {
  return (
    <span className="w-20 flex-none text-right text-label whitespace-nowrap text-ink-3">
      {count !== undefined && itemCountText(count)}
    </span>
  );
}
