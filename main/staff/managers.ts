import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { forgetCursor } from "#main/mirror/tables/sync-state.ts";
import { MeResponseSchema } from "#shared/session/session.ts";
import { MANAGES_SHOP, managesShop, readUsers, type StaffUser } from "./users.ts";

const PersonSchema = MeResponseSchema.pick({ tenantId: true, permissions: true }).extend({
  user: MeResponseSchema.shape.user.pick({ id: true, name: true }),
});

/** From a confirmed server's answer who is signed in. */
export function noteManager(db: Database, answer: unknown): void {
  const person = PersonSchema.safeParse(answer).data;
  if (!person?.tenantId) return;
  const { tenantId, permissions, user } = person;
  if (!permissions.includes(MANAGES_SHOP)) {
    db.prepare("DELETE FROM managers WHERE id = ?").run(user.id);
    return;
  }
  db.prepare(
    `INSERT INTO managers (id, tenant_id, name) VALUES (@id, @tenantId, @name) ON CONFLICT (id)
     DO UPDATE SET tenant_id = excluded.tenant_id, name = excluded.name
     WHERE tenant_id <> excluded.tenant_id OR name <> excluded.name`,
  ).run({ ...user, tenantId });
}

export interface Manager {
  id: string;
  name: string;
  lockedUntil: string | null;
}

/** Of this counter's shop. */
export const readManagers = (db: Database) =>
  db
    .prepare<[string], Manager>(
      "SELECT id, name, locked_until AS lockedUntil FROM managers WHERE tenant_id = ? ORDER BY name",
    )
    .all(readEnrolment(db)?.tenantId ?? "");

/** `staff`: who works at this counter by the shop's list, which a shop may forbid to keep here; empty when it was not told. */
export function dropFormerManagers(
  db: Database,
  staff: readonly Pick<StaffUser, "id" | "permissions">[],
): void {
  const managers = staff.filter(({ permissions }) => permissions.includes(MANAGES_SHOP)).map(({ id }) => id);
  // Somebody who has left could keep the shop out of its own counter: nobody else would be asked.
  if (staff.length > 0)
    db.prepare("DELETE FROM managers WHERE id NOT IN (SELECT value FROM json_each(?))").run(
      JSON.stringify(managers),
    );
  const tenantId = readEnrolment(db)?.tenantId ?? "";
  db.prepare("DELETE FROM managers WHERE tenant_id <> ?").run(tenantId);
}

/** Taught by a server that may not be the shop's. Everybody else goes on selling by their PIN. */
export function forgetManagers(db: Database): void {
  const ids = [...readUsers(db).filter(({ id }) => managesShop(db, id)), ...readManagers(db)].map(
    ({ id }) => id,
  );
  db.transaction(() => {
    for (const id of ids) {
      db.prepare("DELETE FROM password_proofs WHERE user_id = ?").run(id);
      db.prepare("UPDATE users SET pin_hash = NULL WHERE id = ?").run(id);
    }
    db.exec("DELETE FROM managers");
    forgetCursor(db, "users");
  })();
}
