/*
 * Turns the shop's custom field definitions for a bill line into cart columns: their ids, their
 * labels and whether they hold text. The hook reads the definitions and hands them to
 * `lineFieldsOf`, which needs no React; all that it returns works on one filtered list.
 */
import { useMemo } from "react";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import {
  type CartColumnId,
  CartColumnIdSchema,
  CUSTOM_CART_COLUMN_PREFIX,
  customCartColumnKey,
  isCustomCartColumn,
} from "#shared/settings/billing.ts";
import { useCustomFields } from "#ui/data/custom-fields.ts";
import { translate } from "#ui/i18n/translate.ts";
import { POS_CART_COLUMN_LABEL_KEYS } from "../constants.ts";

/** The shop's own fields of a bill line, which are columns of the cart. */
export function useBillLineFields() {
  const { data } = useCustomFields("bill_line");
  // The same object comes back until the data changes, and the memos in `useCartColumns` hang on
  // its `columnIds`.
  return useMemo(() => lineFieldsOf(data ?? []), [data]);
}

export function lineFieldsOf(definitions: readonly CustomFieldDefResponse[]) {
  const defs = definitions.filter(({ isActive, fieldType }) => isActive && fieldType !== "address");
  const def = (id: CartColumnId) =>
    isCustomCartColumn(id) ? defs.find(({ key }) => key === customCartColumnKey(id)) : undefined;
  return {
    defs,
    columnIds: defs.flatMap(({ key }) => {
      // A key that the schema refuses gets no column, though its field stays in `defs`.
      const id = CartColumnIdSchema.safeParse(CUSTOM_CART_COLUMN_PREFIX + key);
      return id.success ? [id.data] : [];
    }),
    def,
    /** Whether the column holds words, not figures. */
    isText(id: CartColumnId) {
      const type = def(id)?.fieldType;
      // Built-in columns, and those whose field is gone or inactive, have no type here and so do
      // not count as text.
      return type !== undefined && type !== "number" && type !== "formula";
    },
    label: (id: CartColumnId) =>
      isCustomCartColumn(id)
        ? (def(id)?.label ?? customCartColumnKey(id))
        : translate(POS_CART_COLUMN_LABEL_KEYS[id]),
  };
}
