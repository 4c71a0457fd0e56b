import { existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { Practice, Shop } from "./store.ts";
import { Table } from "./table.ts";

/** Maps, tables and shops are written under a mark of their own and put back by it. */
interface Mark {
  $map?: [string, unknown][];
  $table?: ReturnType<Table<{ id: string }>["save"]>;
  $shop?: object;
}

function written(_key: string, value: unknown): unknown {
  if (value instanceof Map) return { $map: [...value] } satisfies Mark;
  if (value instanceof Table) return { $table: value.save() } satisfies Mark;
  if (value instanceof Shop) return { $shop: { ...value } } satisfies Mark;
  return value;
}

// Only `written` makes these objects, so a mark holds what its name says.
const markOf = (value: unknown): Mark => (typeof value === "object" && value !== null ? value : {});

/** Lays what was saved over freshly made state, so that a table of a newer version starts empty. */
function restore(target: object, saved: object): void {
  for (const [name, value] of Object.entries(saved)) {
    const current: unknown = Reflect.get(target, name);
    const { $map, $table } = markOf(value);
    if (current instanceof Table && $table) current.restore($table);
    else if (current instanceof Map && $map)
      for (const [key, entry] of $map) current.set(key, revived(key, entry));
    else Reflect.set(target, name, value);
  }
}

function revived(key: string, value: unknown): unknown {
  const { $shop, $table } = markOf(value);
  if ($shop) {
    const shop = new Shop("", "");
    restore(shop, $shop);
    return shop;
  }
  if (!$table) return value;
  const table = new Table(key);
  table.restore($table);
  return table;
}

export function readDataFile(path: string): Practice | null {
  if (!existsSync(path)) return null;
  const practice = new Practice();
  restore(practice, JSON.parse(readFileSync(path, "utf8")));
  return practice;
}

export function writeDataFile(path: string, practice: Practice): void {
  writeFileSync(`${path}.new`, JSON.stringify({ ...practice }, written), { mode: 0o600 });
  renameSync(`${path}.new`, path);
}
