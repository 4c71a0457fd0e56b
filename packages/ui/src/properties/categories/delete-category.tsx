/*
 * Builds the delete question for a category and passes it to askDeed together with the request to
 * run. The counts of sub-categories and items only decide which warnings the text carries.
 */
import type { CategoryResponse } from "#shared/commerce/categories.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";

interface HeldByCategory {
  subCount: number;
  itemCount: number;
}

/**
 * A count of zero leaves its warning out, and exactly 1 picks the singular text. With subCount 1
 * and itemCount 5 both warnings show, the first in the singular and the second in the plural.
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
              subCount === 1 ? "inventory.properties.subCategoryOne" : "inventory.properties.subCategoryMany",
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
    confirmLabel: translate("common.delete"),
    // Wrapped in a function so the request waits until askDeed calls it.
    run: () => api.categories.delete(id),
    done: translate("inventory.properties.deleted"),
    guide: "inventory.properties.confirm-delete-btn",
  });
