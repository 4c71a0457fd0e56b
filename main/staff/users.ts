import type { Database } from "better-sqlite3";

export const MANAGES_SHOP = "settings.global";

/** A member of staff as this counter knows them. */
export interface StaffUser {
  id: string;
  name: string;
  roleName: string | null;
  permissions: string[];
  branchIds: string[];
  pinHash: string | null;
  lockedUntil: string | null;
}

type StoredUser = Omit<StaffUser, "permissions" | "branchIds"> & { permissions: string; branchIds: string };

const SELECT_USERS = `
  SELECT id, name, role_name AS roleName, permissions, branch_ids AS branchIds, pin_hash AS pinHash,
    locked_until AS lockedUntil
  FROM users WHERE deleted_at IS NULL`;

/** A damaged list grants nothing. */
export function parseStringArray(text: string): string[] {
  try {
    const list: unknown = JSON.parse(text);
    return Array.isArray(list) ? list.filter((entry) => typeof entry === "string") : [];
  } catch {
    return [];
  }
}

const asUser = (row: StoredUser): StaffUser => ({
  ...row,
  permissions: parseStringArray(row.permissions),
  branchIds: parseStringArray(row.branchIds),
});

export function readUser(db: Database, id: string): StaffUser | null {
  const row = db.prepare<[string], StoredUser>(`${SELECT_USERS} AND id = ?`).get(id);
  return row ? asUser(row) : null;
}

export function readUsers(db: Database): StaffUser[] {
  return db.prepare<[], StoredUser>(`${SELECT_USERS} ORDER BY name`).all().map(asUser);
}

const holds = (db: Database, id: string | null, right: string): boolean =>
  id !== null && readUser(db, id)?.permissions.includes(right) === true;

/** They decide where the counter's sales go. */
export const managesShop = (db: Database, id: string | null) => holds(db, id, MANAGES_SHOP);

/** They may go beyond the shop's limits for discounts and prices. */
export const mayUndercut = (db: Database, id: string | null) => holds(db, id, "billing.discount.override");

/** Where wrong tries are counted: somebody who manages the shop may be in both, or in the second alone. */
const PEOPLE = ["users", "managers"] as const;

/** Counts in the database itself, so that wrong PINs checked side by side each count; gives the raised count. */
export function countWrongPin(db: Database, id: string): number {
  const counts = PEOPLE.map((table) =>
    db
      .prepare<[string], number>(
        `UPDATE ${table} SET failed_attempts = failed_attempts + 1 WHERE id = ? RETURNING failed_attempts`,
      )
      .pluck()
      .get(id),
  );
  return Math.max(...counts.map((count) => count ?? 0));
}

export function lockUser(db: Database, id: string, until: string | null): void {
  for (const table of PEOPLE) db.prepare(`UPDATE ${table} SET locked_until = ? WHERE id = ?`).run(until, id);
}

/** No lock lasts beyond `end`. */
export function shortenLocks(db: Database, end: Date): void {
  for (const table of PEOPLE)
    db.prepare(`UPDATE ${table} SET locked_until = @end WHERE locked_until > @end`).run({
      end: end.toISOString(),
    });
}

/** Writes nothing where there are none: a full disk keeps nobody out who types the right one. */
export function forgetWrongPins(db: Database, id: string): void {
  for (const table of PEOPLE)
    db.prepare(
      `UPDATE ${table} SET failed_attempts = 0, locked_until = NULL
       WHERE id = ? AND (failed_attempts > 0 OR locked_until IS NOT NULL)`,
    ).run(id);
}

/** Until the server's staff list brings it again. */
export function forgetPin(db: Database, id: string): void {
  db.prepare("UPDATE users SET pin_hash = NULL WHERE id = ?").run(id);
}

/** False when nobody of that id was on the staff list. */
export function deleteUser(db: Database, id: string): boolean {
  return db.prepare("DELETE FROM users WHERE id = ?").run(id).changes > 0;
}
