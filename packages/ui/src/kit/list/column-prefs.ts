import { isPlainRecord, readStoredJson } from "#ui/lib/stored-json.ts";

export const COLUMN_PREFS_KEY_PREFIX = "tobrenk.columns.";

/** The columns of a list: `order` names all of them, `visible` those that are shown. */
export interface ColumnPrefs<Id extends string = string> {
  order: Id[];
  visible: Id[];
}

/** As it stands in storage: written by any version, for the columns of its time. */
export interface SavedColumnPrefs {
  order?: unknown;
  visible?: unknown;
}

/** Saved columns brought up to date: gone ones leave, new ones stand at their natural place. */
export function mergeColumnPrefs<Id extends string>(
  saved: SavedColumnPrefs | null,
  all: readonly Id[],
  defaults: ColumnPrefs<Id>,
): ColumnPrefs<Id> {
  const order = knownColumns(saved?.order, all);
  const visible = knownColumns(saved?.visible, all);
  all.forEach((id, index) => {
    if (order.includes(id)) return;
    order.splice(index, 0, id);
    if (defaults.visible.includes(id) && !visible.includes(id)) visible.push(id);
  });
  return { order, visible };
}

function knownColumns<Id extends string>(ids: unknown, all: readonly Id[]): Id[] {
  if (!Array.isArray(ids)) return [];
  const known = ids.flatMap((id) => all.find((column) => column === id) ?? []);
  return [...new Set(known)];
}

/** The user's own columns of a list, if they still name any of its columns. */
export function readColumnPrefs(listId: string, all: readonly string[]): SavedColumnPrefs | null {
  const saved = readStoredJson(COLUMN_PREFS_KEY_PREFIX + listId);
  return isPlainRecord(saved) && knownColumns(saved.order, all).length > 0 ? saved : null;
}

/** The chosen columns, in their order, but for those that the list has no room or no use for. */
export const shownColumns = <Id extends string>(
  { order, visible }: ColumnPrefs<Id>,
  hidden: readonly string[] = [],
) => order.filter((id) => visible.includes(id) && !hidden.includes(id));

/** In the order that people gave them. Some are still to come, and some have no room beside a record. */
export function columnsInUse<Name extends string, One extends { isPending?: boolean; isWide?: boolean }>(
  columns: Readonly<Record<Name, One>>,
  prefs: ColumnPrefs<Name>,
  isBeside: boolean,
  unused: readonly Name[] = [],
): One[] {
  const isIdle = (name: Name) => columns[name].isPending || (isBeside && columns[name].isWide);
  const idle = prefs.order.filter(isIdle);
  return shownColumns(prefs, [...idle, ...unused]).map((name) => columns[name]);
}

export const toggledColumn = <Id extends string>(
  { order, visible }: ColumnPrefs<Id>,
  id: Id,
): ColumnPrefs<Id> => ({
  order,
  visible: visible.includes(id) ? visible.filter((shown) => shown !== id) : [...visible, id],
});

export function movedColumn<Id extends string>(
  columns: ColumnPrefs<Id>,
  from: number,
  to: number,
): ColumnPrefs<Id> {
  const moved = columns.order[from];
  if (from === to || to < 0 || to >= columns.order.length || !moved) return columns;
  return { ...columns, order: columns.order.toSpliced(from, 1).toSpliced(to, 0, moved) };
}
