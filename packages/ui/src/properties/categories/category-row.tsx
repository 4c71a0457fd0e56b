/*
 * Draws the list rows for categories at both levels and asks for confirmation before one is
 * deleted. Both rows end in the same Actions and report edit, delete and selection through
 * callbacks, holding no state themselves. The question in deleteCategory is worded from the counts
 * it is given, while the request needs only the category's id.
 */
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { api } from "#ui/api/endpoints.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { CategoryIcon } from "#ui/kit/icons/category-icon.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { ItemCount, itemCountText, ROW_CLASS, RowActions } from "../panel.tsx";

interface CategoryRowProps {
  category: CategoryResponse;
  /** Undefined while the server has not told it. */
  itemCount: number | undefined;
  canManage: boolean;
  onEdit: () => void;
  onDelete: () => void;
}

/**
 * Without canManage this returns false, which React draws as nothing, so the row keeps its name
 * and counts but loses its buttons.
 */
const Actions = ({ category, canManage, onEdit, onDelete }: CategoryRowProps) =>
  canManage && (
    <RowActions
      name={category.name}
      onEdit={onEdit}
      editGuide="inventory.properties.row-edit-btn"
      onDelete={onDelete}
      deleteGuide="inventory.properties.delete-btn"
    />
  );

export function SubCategoryRow(props: CategoryRowProps) {
  const { category, itemCount } = props;
  return (
    <li className={ROW_CLASS}>
      <CategoryIcon name={category.icon} className="text-ink-2" />
      <span title={category.name} className="min-w-0 flex-1 truncate font-medium">
        {category.name}
      </span>
      <ItemCount count={itemCount} />
      <Actions {...props} />
    </li>
  );
}

/**
 * What a top-level row needs beyond the shared props: its number of sub-categories, and whether it
 * is the selected one.
 */
interface TopCategoryRowProps extends CategoryRowProps {
  subCount: number;
  isSelected: boolean;
  onSelect: () => void;
}

/**
 * The rest object row holds just the shared props, so it can be passed on to Actions whole.
 */
export function TopCategoryRow({ subCount, isSelected, onSelect, ...row }: TopCategoryRowProps) {
  const { category, itemCount } = row;
  // The test is against undefined, so a count of 0 still gets its text. With 3 sub-categories and
  // an unknown item count the second entry is false, and filter(Boolean) drops it before the join,
  // leaving no stray separator.
  const counts = [
    pluralize(
      subCount,
      translate("inventory.properties.countSubOne"),
      translate("inventory.properties.countSubs"),
    ),
    itemCount !== undefined && itemCountText(itemCount),
  ];
  // Actions sits beside the selecting button and not inside it, because buttons must not nest and
  // a click on edit or delete should not select the row. The relative class on the row is what the
  // absolute accent bar of a selected row is placed against.
  return (
    <li
      className={classList(
        "group relative flex items-center border-b border-line-soft pr-2",
        isSelected
          ? "bg-accent-soft before:absolute before:inset-y-0 before:left-0 before:w-0.75 before:bg-accent"
          : "hover:bg-hover",
      )}
    >
      <PlainButton
        data-kb-row=""
        aria-pressed={isSelected}
        className="flex min-w-0 flex-1 items-center gap-3 py-2 pl-4 text-left -outline-offset-2"
        onClick={onSelect}
        guide="inventory.properties.row"
      >
        <CategoryIcon name={category.icon} className={isSelected ? "text-accent-ink" : "text-ink-2"} />
        <span className="min-w-0">
          <span title={category.name} className="block truncate font-medium">
            {category.name}
          </span>
          <span className="block truncate text-label text-ink-3">{counts.filter(Boolean).join(" · ")}</span>
        </span>
      </PlainButton>
      <Actions {...row} />
    </li>
  );
}

/**
 * Both counts must be known numbers here, unlike in a row, where the item count may still be
 * undefined.
 */
interface HeldByCategory {
  subCount: number;
  itemCount: number;
}

/**
 * Each warning appears only for a count above zero. With subCount 2 and itemCount 0 the text names
 * the 2 sub-categories and leaves out the danger note about items.
 */
export const deleteCategory = ({ id, name }: CategoryResponse, { subCount, itemCount }: HeldByCategory) =>
  askDeed({
    title: translate("inventory.properties.deleteConfirmTitle"),
    text: (
      <>
        <p>
          {translate("inventory.properties.deleteConfirmBody")}{" "}
          <strong className="font-semibold">{name}</strong>?
        </p>
        {subCount > 0 && (
          <p>
            {translate("inventory.properties.deleteAlsoRemoves")}{" "}
            <strong className="font-semibold">{subCount}</strong>{" "}
            {translate(
              subCount === 1 ? "inventory.properties.countSubOne" : "inventory.properties.countSubs",
            )}
            .
          </p>
        )}
        {itemCount > 0 && (
          <Note tone="danger" className="text-body">
            {itemCount}{" "}
            {translate(itemCount === 1 ? "inventory.properties.itemOne" : "inventory.properties.itemMany")}{" "}
            {translate("inventory.properties.deleteUncategorised")}
          </Note>
        )}
      </>
    ),
    // Passed as a function, so that building the question does not itself send the request.
    run: () => api.categories.delete(id),
    done: translate("inventory.properties.deleted"),
    guide: "inventory.properties.confirm-delete-btn",
  });
