/*
 * Keeps which optional columns the line table shows and in what order, in component state only.
 */
import { useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { movedColumn, toggledColumn } from "#ui/kit/list/column-prefs.ts";
import type { ColumnPrefsControl } from "#ui/kit/list/use-column-prefs.ts";

/**
 * The type and the labels follow from this list; a new key also needs a case in OptionalCell.
 */
const PO_FORM_COLUMNS = ["unit", "lastPaid", "askPrice"] as const;
export type PoFormColumn = (typeof PO_FORM_COLUMNS)[number];

/**
 * Translated once, when the module loads.
 */
export const PO_FORM_COLUMN_LABELS: Readonly<Record<PoFormColumn, string>> = {
  unit: translate("purchasing.form.colUnit"),
  lastPaid: translate("purchasing.form.colLastPaid"),
  askPrice: translate("purchasing.form.colAskPrice"),
};

/**
 * Shared by every form and by `reset`, so it must not be changed in place.
 */
const DEFAULTS = { order: [...PO_FORM_COLUMNS], visible: [...PO_FORM_COLUMNS] };

/** The columns of one order's lines: a choice for this order, forgotten with it. */
export function usePoFormColumns(): ColumnPrefsControl<PoFormColumn> {
  const [columns, setColumns] = useState(DEFAULTS);
  return {
    ...columns,
    // Works on the current state, so that two quick changes both count.
    toggle: (id) => setColumns((current) => toggledColumn(current, id)),
    move: (from, to) => setColumns((current) => movedColumn(current, from, to)),
    reset: () => setColumns(DEFAULTS),
  };
}
