/*
 * Asks the server for its counters, finds this one by its id and copies its display name into the
 * mirror's meta; for a user without the permission nothing is asked.
 */
import type { Database } from "better-sqlite3";
import { z } from "zod";
import { META_KEYS, writeMeta } from "#main/mirror/meta.ts";
import { readUser } from "#main/staff/users.ts";
import { DeviceResponseSchema } from "#shared/server/devices.ts";

const DevicesSchema = z.object({
  items: z.array(DeviceResponseSchema.pick({ id: true, displayName: true })),
});
const COUNTERS_PATH = "/api/v1/devices?type=desktop&limit=100";

/** The office may have given the counter another name. Only whoever may manage counters can ask. */
export async function keepOwnName(
  db: Database,
  { deviceId, userId }: { deviceId: string; userId: string },
  ask: (method: string, path: string) => Promise<unknown>,
): Promise<void> {
  if (!readUser(db, userId)?.permissions.includes("devices.manage")) return;
  // A failed request or an answer of another shape rejects here, before anything is written.
  const { items } = DevicesSchema.parse(await ask("GET", COUNTERS_PATH));
  const name = items.find(({ id }) => id === deviceId)?.displayName;
  // No entry with this id, or an empty name, leaves the kept name as it was.
  if (name) writeMeta(db, META_KEYS.displayName, name);
}
