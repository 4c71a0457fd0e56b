import { useEffect, useState } from "react";
import { writeStoredJson } from "#ui/lib/stored-json.ts";
import {
  COLUMN_PREFS_KEY_PREFIX,
  type ColumnPrefs,
  mergeColumnPrefs,
  movedColumn,
  readColumnPrefs,
  type SavedColumnPrefs,
  toggledColumn,
} from "./column-prefs.ts";

export interface ColumnPrefsControl<Id extends string = string> extends ColumnPrefs<Id> {
  toggle: (id: Id) => void;
  move: (from: number, to: number) => void;
  reset: () => void;
}

/** Which columns a list shows and in which order, as arranged by whoever uses this computer. */
export function useColumnPrefs<Id extends string>(
  listId: string,
  all: readonly Id[],
  defaults: ColumnPrefs<Id>,
): ColumnPrefsControl<Id> {
  const [saved, setSaved] = useState<SavedColumnPrefs | null>(() => readColumnPrefs(listId, all));
  useEffect(() => writeStoredJson(COLUMN_PREFS_KEY_PREFIX + listId, saved), [listId, saved]);

  // Of the newest state, so that several moves between two drawings add up.
  const change = (next: (columns: ColumnPrefs<Id>) => ColumnPrefs<Id>) =>
    setSaved((current) => next(mergeColumnPrefs(current ?? defaults, all, defaults)));
  return {
    ...mergeColumnPrefs(saved ?? defaults, all, defaults),
    toggle: (id) => change((columns) => toggledColumn(columns, id)),
    move: (from, to) => change((columns) => movedColumn(columns, from, to)),
    reset: () => setSaved(null),
  };
}
