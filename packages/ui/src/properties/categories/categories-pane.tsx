/*
 * Manages categories in two columns: picking one at the left shows its sub-categories at the
 * right. The parent owns the search text and the selection, and this code reads the categories
 * from one query, from which both columns, the selected entry and the dialogs' name lists are
 * derived. A single state tells which dialog is open; row and button handlers set it and closing
 * resets it. Bulk dialogs at the end add many names at once, with one rate or one parent applied
 * to the whole list.
 */
import { type ReactNode, useState } from "react";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import type { GstRate } from "#shared/money/gst.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCategories, useCategoryCounts } from "#ui/data/properties.ts";
import { useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { BulkNamesDialog } from "../bulk-names/bulk-names-dialog.tsx";
import { AddButton, PanelHeader, PanelList, PanelSearchBox } from "../panel.tsx";
import { searchByName } from "../search.ts";
import { CategoryDialog } from "./category-dialog.tsx";
import type { CategoryTask } from "./category-form.ts";
import { deleteCategory, SubCategoryRow, TopCategoryRow } from "./category-row.tsx";
import { GstDefaultSelect } from "./gst-default-select.tsx";
import { subCategoriesOf, topLevel } from "./levels.ts";

/**
 * The kind picks the dialog, and create and edit carry what CategoryDialog needs; a single value
 * of this type keeps two dialogs from being open together.
 */
type Opened = CategoryTask | { kind: "bulk" } | { kind: "bulkSubs" };

interface CategoriesPaneProps {
  canManage: boolean;
  search: string;
  onSearch: (text: string) => void;
  selectedId: string | null;
  onSelect: (id: string | null) => void;
}

/** The top level at the left, and the sub-categories of the selected category beside it. */
export function CategoriesPane({ canManage, search, onSearch, selectedId, onSelect }: CategoriesPaneProps) {
  const list = useCategories();
  // A second query, so rows can appear before their counts do.
  const counts = useCategoryCounts().data;
  const [opened, setOpened] = useState<Opened | null>(null);
  const close = () => setOpened(null);
  // Returns a handler instead of opening at once, so it can be called while rendering; calling
  // setOpened directly there would loop.
  const open = (next: Opened) => () => setOpened(next);

  const categories = list.data ?? [];
  // Search narrows the left column alone; the selection and its sub-categories do not depend on
  // it.
  const listed = searchByName(topLevel(categories), search);
  // Looked up in the full list, so it survives a search that hides its row. An id that is no
  // longer there gives undefined, and the right column falls back to the prompt.
  const selected = categories.find(({ id }) => id === selectedId);
  const subs = subCategoriesOf(selected?.id, categories);
  // undefined while the counts have not arrived, 0 when they have but lack this id; a row can thus
  // tell unknown from none.
  const itemCount = (id: string) => counts && (counts.get(id) ?? 0);
  // Props common to rows of both levels, spread into them below.
  const row = (category: CategoryResponse) => ({
    category,
    canManage,
    itemCount: itemCount(category.id),
    onEdit: open({ kind: "edit", category }),
    onDelete: async () => {
      const held = {
        subCount: subCategoriesOf(category.id, categories).length,
        itemCount: itemCount(category.id) ?? 0,
      };
      // The deletion is awaited first, and a falsy answer leaves the selection alone. Deleting the
      // selected category clears it, since its id would point to nothing; deleting another one,
      // such as a sub-category of it, does not.
      if ((await deleteCategory(category, held)) && category.id === selectedId) onSelect(null);
    },
  });

  // bulkSubs needs selected as well, because its dialog starts from that category's id.
  // CategoryDialog gets parentId null from the left button and the selected id from the right one.
  return (
    <div className="flex min-h-0 flex-1">
      <section className="flex w-80 flex-none flex-col border-r border-line">
        <PanelHeader title={translate("inventory.properties.tabCategories")}>
          {canManage && (
            <AddButton
              label={translate("inventory.properties.newShort")}
              single={translate("inventory.properties.bulk.newCategory")}
              onSingle={open({ kind: "create", parentId: null })}
              bulk={translate("inventory.properties.bulk.addCategories")}
              bulkHint={translate("inventory.properties.bulk.addCategoriesSub")}
              onBulk={open({ kind: "bulk" })}
              guide="inventory.properties.new-category"
              bulkGuide="inventory.properties.bulk-add-btn"
            />
          )}
        </PanelHeader>
        <PanelSearchBox
          value={search}
          onChange={onSearch}
          label={translate("inventory.properties.searchPlaceholder")}
          guide="inventory.properties.search-input"
        />
        <PanelList
          list={list}
          guide="inventory.properties.list"
          empty={
            <ListNotice
              icon="tag"
              title={translate("inventory.properties.empty")}
              hint={translate("inventory.properties.emptyHint")}
            />
          }
        >
          {listed.map((category) => (
            <TopCategoryRow
              key={category.id}
              {...row(category)}
              subCount={subCategoriesOf(category.id, categories).length}
              isSelected={category.id === selectedId}
              onSelect={() => onSelect(category.id)}
            />
          ))}
        </PanelList>
      </section>
      <section className="flex min-w-0 flex-1 flex-col">
        <PanelHeader
          title={
            selected ? (
              <>
                <span className="font-normal text-ink-2">{translate("inventory.properties.subsIn")}</span>{" "}
                {selected.name}
              </>
            ) : (
              <span className="font-normal text-ink-2">{translate("inventory.properties.selectPrompt")}</span>
            )
          }
        >
          {selected && canManage && (
            <AddButton
              variant="ghost"
              label={translate("inventory.properties.bulk.newSub")}
              single={translate("inventory.properties.bulk.newSub")}
              onSingle={open({ kind: "create", parentId: selected.id })}
              bulk={translate("inventory.properties.bulk.addSubs")}
              bulkHint={translate("inventory.properties.bulk.addSubsSub")}
              onBulk={open({ kind: "bulkSubs" })}
              guide="inventory.properties.new-sub"
              bulkGuide="inventory.properties.bulk-add-subs-btn"
            />
          )}
        </PanelHeader>
        <div className="min-h-0 flex-1 overflow-y-auto">
          {subs.length > 0 ? (
            <ul>
              {subs.map((category) => (
                <SubCategoryRow key={category.id} {...row(category)} />
              ))}
            </ul>
          ) : (
            <Hint>
              {translate(selected ? "inventory.properties.noSubs" : "inventory.properties.selectPrompt")}
            </Hint>
          )}
        </div>
      </section>
      {(opened?.kind === "create" || opened?.kind === "edit") && (
        <CategoryDialog task={opened} parents={topLevel(categories)} onClose={close} onSaved={onSelect} />
      )}
      {opened?.kind === "bulk" && <BulkCategoriesDialog categories={categories} onClose={close} />}
      {opened?.kind === "bulkSubs" && selected && (
        <BulkSubCategoriesDialog categories={categories} openedId={selected.id} onClose={close} />
      )}
    </div>
  );
}

/**
 * Fills the height of its scrolling box so that the text sits in the middle.
 */
const Hint = ({ children }: { children: ReactNode }) => (
  <p className="flex h-full items-center justify-center p-4 text-ink-3">{children}</p>
);

/**
 * Gives a category the id and label shape that the bulk dialog compares names with.
 */
const nameOf = ({ id, name }: CategoryResponse) => ({ id, label: name });

interface BulkCategoriesDialogProps {
  categories: readonly CategoryResponse[];
  onClose: () => void;
}

function BulkCategoriesDialog({ categories, onClose }: BulkCategoriesDialogProps) {
  const { mutateAsync } = useWrite(api.categories.create);
  // Shared by the whole batch: create reads it for each name, and null goes out when no rate was
  // picked.
  const [defaultGstRate, setGstRate] = useState<GstRate | null>(null);
  // Typed names are compared with topLevel() entries alone, as the new ones get parentId null and
  // stand beside those.
  return (
    <BulkNamesDialog
      title={translate("inventory.properties.bulk.addCategories")}
      label={translate("inventory.properties.bulk.categoryNamesLabel")}
      placeholder={translate("inventory.properties.bulk.categoriesPlaceholder")}
      existing={topLevel(categories).map(nameOf)}
      longest={120}
      create={(name) => mutateAsync({ name, parentId: null, defaultGstRate })}
      onClose={onClose}
      guide="inventory.properties"
    >
      <GstDefaultSelect
        label={translate("inventory.properties.bulk.gstAppliesToAll")}
        value={defaultGstRate}
        onChange={setGstRate}
        guide="inventory.properties.bulk-gst-select"
      />
    </BulkNamesDialog>
  );
}

interface BulkSubCategoriesDialogProps extends BulkCategoriesDialogProps {
  /** The category that is open. */
  openedId: string;
}

function BulkSubCategoriesDialog({ categories, openedId, onClose }: BulkSubCategoriesDialogProps) {
  const { mutateAsync } = useWrite(api.categories.create);
  // Begins at the opened category but may be changed in the select, without moving the selection
  // in the pane behind.
  const [parentId, setParentId] = useState(openedId);
  // Both existing and create use parentId: after a change of parent the typed names are classified
  // against the new parent's sub-categories and created there.
  return (
    <BulkNamesDialog
      title={translate("inventory.properties.bulk.addSubs")}
      label={translate("inventory.properties.bulk.subNamesLabel")}
      placeholder={translate("inventory.properties.bulk.subsPlaceholder")}
      existing={subCategoriesOf(parentId, categories).map(nameOf)}
      longest={120}
      create={(name) => mutateAsync({ name, parentId, defaultGstRate: null })}
      onClose={onClose}
      guide="inventory.properties"
    >
      <SelectField
        label={translate("inventory.properties.bulk.parentAppliesToAll")}
        value={parentId}
        onChange={setParentId}
        guide="inventory.properties.bulk-parent-select"
      >
        <NamedOptions of={topLevel(categories)} />
      </SelectField>
    </BulkNamesDialog>
  );
}
