import { useMemo } from "react";
import { type ColumnPrefsControl, useColumnPrefs } from "#ui/kit/list/use-column-prefs.ts";
import { useSteadyList } from "#ui/lib/steady-list.ts";
import {
  type BulkGridColumn,
  type BulkGridDescriptor,
  bulkGridColumns,
  bulkGridRequiredKeys,
  type GridFieldConfig,
} from "./columns.ts";

export interface GridColumnsOptions {
  descriptor: BulkGridDescriptor;
  config?: GridFieldConfig;
  guidePrefix: string;
  /** Under which the user's own choice is kept. */
  columnsListId: string;
  defaultVisible: readonly string[];
  /** The required ones, where it does not say. */
  alwaysOnColumns?: readonly string[];
  /** Never shown. */
  excludedColumns?: readonly string[];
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
  /** Brings columns into view that were hidden. */
  show: (keys: readonly string[]) => void;
}

const NONE: readonly string[] = [];

/** Callers give lists that stay the same: rows are drawn again whenever the columns change. */
export function useBulkGridColumns(options: GridColumnsOptions): GridColumnSet {
  const { config, guidePrefix, columnsListId, defaultVisible, excludedColumns: excluded = NONE } = options;
  const { columns, identityKey, requiredKeys } = options.descriptor;
  const alwaysOn = useSteadyList(options.alwaysOnColumns ?? requiredKeys);
  const movable = useMemo(
    () =>
      bulkGridColumns(columns, identityKey, config, `${guidePrefix}.field-cell`).filter(
        ({ key }) => !excluded.includes(key),
      ),
    [columns, identityKey, config, guidePrefix, excluded],
  );
  const keys = movable.map(({ key }) => key);
  const prefs = useColumnPrefs(columnsListId, keys, {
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
  return {
    ...set,
    prefs,
    show(keys) {
      const hidden = set.menu.filter(({ key }) => keys.includes(key) && !prefs.visible.includes(key));
      for (const { key } of hidden) prefs.toggle(key);
    },
  };
}
