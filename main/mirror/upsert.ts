import type { Database } from "better-sqlite3";
import { prepareOnce } from "./prepare-once.ts";

/**
 * A row as the server sent it. Only the columns judge it: a value that this build does not know yet must not
 * stop the shop's sync.
 */
export type PulledRow = Readonly<Record<string, unknown>>;

/** SQLite binds neither flags nor missing values. */
function bindable(value: unknown): unknown {
  if (typeof value === "boolean") return value ? 1 : 0;
  return value ?? null;
}

const camelCase = (column: string) => column.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());

const named = (columns: string) => columns.split(/\s+/);

/**
 * Prepares the storing of rows whose fields are named like the columns, in camel case. Columns that are not
 * listed keep what the counter itself put there; a replace would lose them and whatever refers to the row.
 */
export function prepareUpsert(db: Database, table: string, key: string, columns: string) {
  const changes = named(columns).map((name) => `${name} = excluded.${name}`);
  const onConflict = `ON CONFLICT (${named(key)}) DO UPDATE SET ${changes}`;
  return prepareInsert(db, table, `${key} ${columns}`, onConflict);
}

type Store = (row: PulledRow) => void;
const stores = new WeakMap<Database, Map<string, Store>>();

/** The same for rows that must be new: what was issued is never overwritten. */
export function prepareInsert(db: Database, table: string, columns: string, onConflict = ""): Store {
  const known = stores.get(db) ?? new Map<string, Store>();
  stores.set(db, known);
  const name = `${table} ${columns} ${onConflict}`;
  const store = known.get(name) ?? prepareStore(db, table, columns, onConflict);
  known.set(name, store);
  return store;
}

function prepareStore(db: Database, table: string, columns: string, onConflict: string): Store {
  const names = named(columns);
  const fields = names.map(camelCase);
  const statement = prepareOnce(
    db,
    `INSERT INTO ${table} (${names}) VALUES (${names.map(() => "?")}) ${onConflict}`,
  );
  return (row) => {
    statement.run(fields.map((field) => bindable(row[field])));
  };
}
