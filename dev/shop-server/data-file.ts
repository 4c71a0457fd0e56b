import { closeSync, existsSync, openSync, readFileSync, readSync, renameSync, writeFileSync } from "node:fs";
import { Books } from "./books.ts";
import { Practice, Shop } from "./store.ts";
import { Table } from "./table.ts";

/** Counts up when an older file can't be read any more. */
const VERSION = 3;
const HEAD = `{"version":${VERSION},`;

export const BEGINS_ANEW =
  "The practice shop was last used with an earlier version. It begins anew, with fresh books.";

/** Whether there is a file that an earlier version wrote, with books that this one can't go on with. */
export function isOutdated(path: string): boolean {
  if (!existsSync(path)) return false;
  const head = Buffer.alloc(HEAD.length);
  const file = openSync(path, "r");
  readSync(file, head);
  closeSync(file);
  return head.toString() !== HEAD;
}

/** Maps, tables and shops are written under a mark of their own and put back by it. */
interface Mark {
  $map?: [string, unknown][];
  $table?: ReturnType<Table<{ id: string }>["save"]>;
  $shop?: object;
  $books?: ReturnType<Books["save"]>;
}

function written(_key: string, value: unknown): unknown {
  if (value instanceof Map) return { $map: [...value] } satisfies Mark;
  if (value instanceof Table) return { $table: value.save() } satisfies Mark;
  if (value instanceof Books) return { $books: value.save() } satisfies Mark;
  // Only the journal counts in whole paise, and it reads them back itself.
  if (typeof value === "bigint") return String(value);
  if (value instanceof Shop) return { $shop: { ...value } } satisfies Mark;
  return value;
}

// Only `written` makes these objects, so a mark holds what its name says.
const markOf = (value: unknown): Mark => (typeof value === "object" && value !== null ? value : {});

/** Lays what was saved over freshly made state, so that a table of a newer version starts empty. */
function restore(target: object, saved: object): void {
  for (const [name, value] of Object.entries(saved)) {
    const current: unknown = Reflect.get(target, name);
    const { $map, $table, $books } = markOf(value);
    if (current instanceof Books && $books) current.restore($books);
    else if (current instanceof Table && $table) current.restore($table);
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
  if (!existsSync(path) || isOutdated(path)) return null;
  const practice = new Practice();
  const { version: _, ...saved } = JSON.parse(readFileSync(path, "utf8"));
  restore(practice, saved);
  return practice;
}

export function writeDataFile(path: string, practice: Practice): void {
  writeFileSync(`${path}.new`, JSON.stringify({ version: VERSION, ...practice }, written), { mode: 0o600 });
  renameSync(`${path}.new`, path);
}
