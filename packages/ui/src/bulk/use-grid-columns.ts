import { useMemo } from "react";
import { type ColumnPrefsControl, useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import {
  type BulkGridColumn,
  bulkGridColumns,
  bulkGridRequiredKeys,
  type GridFieldConfig,
} from "./columns.ts";

interface GridColumnsOptions {
  columns: readonly BulkGridColumn[];
  identityKey: string;
  config?: GridFieldConfig;
  cellGuide: string;
  /** Under which the user's own choice is kept. */
  listId: string;
  defaultVisible: readonly string[];
  alwaysOn: readonly string[];
  excluded?: readonly string[];
}

export interface GridColumnSet {
  identity: BulkGridColumn[];
  /** All that the grid can show beside the name, in the user's order. */
  menu: readonly BulkGridColumn[];
  /** The name first. */
  shown: readonly BulkGridColumn[];
  /** Always shown. */
  lockedKeys: readonly string[];
  /** Without the yes-or-no columns: an unticked box is an answer too. */
  requiredKeys: readonly string[];
  prefs: ColumnPrefsControl;
}

const NONE: readonly string[] = [];

/** Callers give lists that stay the same: rows are drawn again whenever the columns change. */
export function useBulkGridColumns(options: GridColumnsOptions): GridColumnSet {
  const { columns, identityKey, config, cellGuide, listId, defaultVisible, excluded = NONE } = options;
  const alwaysOn = useSteadyList(options.alwaysOn);
  const movable = useMemo(
    () =>
      bulkGridColumns(columns, identityKey, config, cellGuide).filter(({ key }) => !excluded.includes(key)),
    [columns, identityKey, config, cellGuide, excluded],
  );
  const keys = movable.map(({ key }) => key);
  const prefs = useColumnPrefs(listId, keys, {
    order: keys,
    visible: keys.filter((key) => defaultVisible.includes(key)),
  });

  const order = useSteadyList(prefs.order);
  const visible = useSteadyList(prefs.visible);
  const set = useMemo(() => {
    const required = bulkGridRequiredKeys(alwaysOn, config);
    const locked = movable.filter(({ key }) => required.includes(key));
    const lockedKeys = locked.map(({ key }) => key);
    const shownKeys = [...visible, ...lockedKeys];
    const menu = order.flatMap((key) => movable.find((column) => column.key === key) ?? []);
    const identity = columns.filter(({ key }) => key === identityKey);
    return {
      identity,
      menu,
      shown: [...identity, ...menu.filter(({ key }) => shownKeys.includes(key))],
      lockedKeys,
      requiredKeys: locked.filter(({ kind }) => kind !== "boolean").map(({ key }) => key),
    };
  }, [columns, identityKey, config, movable, alwaysOn, order, visible]);
  return { ...set, prefs };
}
