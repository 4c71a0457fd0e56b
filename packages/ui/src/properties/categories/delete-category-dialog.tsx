/*
 * Asks before a category is deleted, by filling the shared DeletePropertyDialog with a category's
 * texts and its delete mutation. Confirming sends only the category's id; the counts serve the
 * wording alone.
 */
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { useDeleteCategory } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { DeletePropertyDialog } from "../delete-dialog.tsx";

interface DeleteCategoryDialogProps {
  category: CategoryResponse;
  subCount: number;
  itemCount: number;
  onClose: () => void;
  /**
   * Called after a successful deletion and before onClose; a failure calls onClose alone.
   */
  onDeleted: () => void;
}

export function DeleteCategoryDialog(props: DeleteCategoryDialogProps) {
  const { category, subCount, itemCount, onClose, onDeleted } = props;
  // The hook is called inside the props, so this return must stay unconditional: an early return
  // above it would change the order of hooks. With subCount 1 and itemCount 0 the body adds one
  // sentence in the singular and no danger note.
  return (
    <DeletePropertyDialog
      title={translate("inventory.properties.deleteConfirmTitle")}
      deletion={useDeleteCategory()}
      input={category.id}
      done={translate("inventory.properties.deleted")}
      onClose={onClose}
      onDeleted={onDeleted}
      guide="inventory.properties.confirm-delete-btn"
    >
      <p>
        {translate("inventory.properties.deleteConfirmBody")}{" "}
        <strong className="font-semibold">{category.name}</strong>?
      </p>
      {subCount > 0 && (
        <p className="mt-2">
          {translate("inventory.properties.deleteAlsoRemoves")}{" "}
          <strong className="font-semibold">{subCount}</strong>{" "}
          {translate(
            subCount === 1 ? "inventory.properties.subCategoryOne" : "inventory.properties.subCategoryMany",
          )}
          .
        </p>
      )}
      {itemCount > 0 && (
        <Note tone="danger" className="mt-3 text-body">
          {itemCount}{" "}
          {translate(itemCount === 1 ? "inventory.properties.itemOne" : "inventory.properties.itemMany")}{" "}
          {translate("inventory.properties.deleteUncategorised")}
        </Note>
      )}
    </DeletePropertyDialog>
  );
}
