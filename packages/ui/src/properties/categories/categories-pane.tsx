import { type ReactNode, useState } from "react";
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { useCategories, useCategoryCounts } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { AddButton, PanelHeader, PanelList, PanelSearchBox } from "../panel.tsx";
import { searchByName } from "../search.ts";
import { BulkCategoriesDialog, BulkSubCategoriesDialog } from "./bulk-categories-dialog.tsx";
import { CategoryDialog } from "./category-dialog.tsx";
import type { CategoryTask } from "./category-form.ts";
import { SubCategoryRow, TopCategoryRow } from "./category-row.tsx";
import { deleteCategory } from "./delete-category.tsx";
import { subCategoriesOf, topLevel } from "./levels.ts";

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
  const counts = useCategoryCounts().data;
  const [opened, setOpened] = useState<Opened | null>(null);
  const close = () => setOpened(null);
  const open = (next: Opened) => () => setOpened(next);

  const categories = list.data ?? [];
  const listed = searchByName(topLevel(categories), search);
  const selected = categories.find(({ id }) => id === selectedId);
  const subs = subCategoriesOf(selected?.id, categories);
  const itemCount = (id: string) => counts && (counts.get(id) ?? 0);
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
      if ((await deleteCategory(category, held)) && category.id === selectedId) onSelect(null);
    },
  });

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
              label={translate("inventory.properties.newSub")}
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

const Hint = ({ children }: { children: ReactNode }) => (
  <p className="flex h-full items-center justify-center p-4 text-ink-3">{children}</p>
);
