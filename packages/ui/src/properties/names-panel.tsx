/*
 * Draws a searchable panel of named entries with controls to add, edit and delete them. The owner
 * supplies the list, the texts and the functions that create, edit and remove an entry; the panel
 * keeps only the search text and what is open. Buttons set the opened state, which picks either
 * the bulk dialog or the owner's editor, and close clears it again. Without canManage the buttons
 * that add, edit or delete are not drawn.
 */
import { type ReactNode, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { BulkNamesDialog } from "./bulk-names/bulk-names-dialog.tsx";
import {
  AddButton,
  ItemCount,
  PanelHeader,
  PanelList,
  PanelSearchBox,
  ROW_CLASS,
  RowActions,
} from "./panel.tsx";
import { searchByName } from "./search.ts";

interface NamedEntry {
  id: string;
  name: string;
  itemCount: number;
}

/**
 * The wrapper tells a new entry apart from nothing being open: the first is an object with a null
 * entry, the second is plain null.
 */
interface Opened<Entry> {
  /** Null adds a new one. */
  entry: Entry | null;
}

interface NamesPanelProps<Entry> {
  /** "inventory.tags": the ids of the controls begin with it. */
  guide: string;
  /** "tag": the ids of what adds one have it in the middle. */
  noun: string;
  /**
   * Given in full, unlike the other ids, which are put together from guide and noun:
   * "inventory.tags" and "tag" make "inventory.tags.new-tag".
   */
  deleteGuide: string;
  texts: Record<
    "title" | "add" | "single" | "bulk" | "bulkHint" | "names" | "placeholder" | "search" | "empty",
    TextKey
  >;
  /**
   * Shown only when there are no entries at all, not when a search finds none.
   */
  emptyHint?: string;
  icon: IconName;
  canManage: boolean;
  list: { data?: readonly Entry[]; error: unknown; refetch: () => unknown };
  /** How many letters a name may have. */
  longest: number;
  /** Creates one of a pasted list. */
  create: (name: string) => Promise<unknown>;
  /** Before the name. */
  mark?: (entry: Entry) => ReactNode;
  /**
   * Draws the dialog for one entry, or for a new one when given null. It is called only while
   * something other than the bulk dialog is open, and it must call close to go away.
   */
  editor: (entry: Entry | null, close: () => void) => ReactNode;
  /** Asks first. */
  remove: (entry: Entry) => unknown;
}

/** Tags or brands: entries that are little more than their names. */
export function NamesPanel<Entry extends NamedEntry>(props: NamesPanelProps<Entry>) {
  const { guide, noun, deleteGuide, texts, emptyHint, icon, canManage, list, create, mark } = props;
  const [search, setSearch] = useState("");
  // One value for both kinds of dialog, so the bulk dialog and the editor cannot be open together.
  const [opened, setOpened] = useState<Opened<Entry> | "bulk" | null>(null);
  const close = () => setOpened(null);
  // While data is missing this is empty, which also hides the search box. PanelList gets the list
  // itself, with its error and refetch.
  const entries = list.data ?? [];
  const bulk = translate(texts.bulk);

  // The empty notice depends on the unfiltered entries: if there are some, the search has hidden
  // them all, otherwise the list really has none. The bulk dialog also gets the unfiltered entries
  // as existing ones, so a name hidden by the search is still among them.
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <PanelHeader title={translate(texts.title)}>
        {canManage && (
          <AddButton
            label={translate(texts.add)}
            single={translate(texts.single)}
            onSingle={() => setOpened({ entry: null })}
            bulk={bulk}
            bulkHint={translate(texts.bulkHint)}
            onBulk={() => setOpened("bulk")}
            guide={`${guide}.new-${noun}`}
            bulkGuide={`${guide}.bulk-add-btn`}
          />
        )}
      </PanelHeader>
      {entries.length > 0 && (
        <PanelSearchBox
          value={search}
          onChange={setSearch}
          label={translate(texts.search)}
          guide={`${guide}.search-input`}
        />
      )}
      <PanelList
        list={list}
        guide={`${guide}.list`}
        empty={
          entries.length > 0 ? (
            <ListNotice icon={icon} title={translate("inventory.properties.noMatch")} />
          ) : (
            <ListNotice icon={icon} title={translate(texts.empty)} hint={emptyHint} />
          )
        }
      >
        {searchByName(entries, search).map((entry) => (
          <li key={entry.id} className={ROW_CLASS} {...guideId(`${guide}.row`)}>
            {mark?.(entry)}
            <span title={entry.name} className="min-w-0 flex-1 truncate font-medium">
              {entry.name}
            </span>
            <ItemCount count={entry.itemCount} />
            {canManage && (
              <RowActions
                name={entry.name}
                onEdit={() => setOpened({ entry })}
                editGuide={`${guide}.row-edit-btn`}
                onDelete={() => props.remove(entry)}
                deleteGuide={deleteGuide}
              />
            )}
          </li>
        ))}
      </PanelList>
      {opened === "bulk" && (
        <BulkNamesDialog
          title={bulk}
          label={translate(texts.names)}
          placeholder={translate(texts.placeholder)}
          existing={entries.map(({ id, name }) => ({ id, label: name }))}
          longest={props.longest}
          create={create}
          onClose={close}
          guide={guide}
        />
      )}
      {opened && opened !== "bulk" && props.editor(opened.entry, close)}
    </div>
  );
}
