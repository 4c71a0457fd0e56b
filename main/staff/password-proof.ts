import argon2 from "argon2";
import type { Database } from "better-sqlite3";
import { z } from "zod";
import type { TokenStore } from "#main/device/tokens.ts";
import { parseJson } from "#main/server/api.ts";

/** What somebody typed to sign in, or as their password from now on. */
const TypedPasswordSchema = z.union([
  z.object({ newPassword: z.string() }).transform(({ newPassword }) => newPassword),
  z.object({ password: z.string() }).transform(({ password }) => password),
]);

export const readTypedPassword = (body: Uint8Array | null): string | null =>
  TypedPasswordSchema.safeParse(parseJson(Buffer.from(body ?? []))).data ?? null;

/**
 * By this the counter itself knows its people again, when it has only a strange server's word for who is signed in. Null for
 * whoever has not signed in here by password.
 */
export function readPasswordProof({ db, secrets }: TokenStore, userId: string): string | null {
  const sealed = db
    .prepare<[string], string>("SELECT proof FROM password_proofs WHERE user_id = ?")
    .pluck()
    .get(userId);
  return sealed ? secrets.decrypt(sealed) : null;
}

export async function keepPasswordProof(
  { db, secrets }: TokenStore,
  userId: string,
  password: string,
): Promise<void> {
  const sealed = secrets.encrypt(await argon2.hash(password));
  if (sealed === null) return;
  db.prepare(
    "INSERT INTO password_proofs (user_id, proof) VALUES (?, ?) ON CONFLICT (user_id) DO UPDATE SET proof = excluded.proof",
  ).run(userId, sealed);
}

/** Of whoever has left. */
export function dropFormerProofs(db: Database): void {
  db.exec(
    `DELETE FROM password_proofs WHERE user_id NOT IN
       (SELECT id FROM users WHERE deleted_at IS NULL UNION SELECT id FROM managers)`,
  );
}
