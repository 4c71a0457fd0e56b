import { settingsOf } from "./call.ts";
import { hashSecret } from "./people.ts";
import { invalid } from "./refusal.ts";
import type { Practice, Shop } from "./store.ts";

const isStrong = (password: string) => /\p{L}/u.test(password) && /\d/.test(password);

/** The hash of a new password, unless it is too short or one of the shops that it opens asks for a stronger one. */
export async function newPassword(shops: Iterable<Shop>, password: string): Promise<string> {
  if (password.length < 8) throw invalid("Choose a password of at least 8 characters");
  const asksForMore = [...shops].some((shop) => settingsOf(shop).security.requireStrongPassword);
  if (asksForMore && !isStrong(password))
    throw invalid("Choose a password of at least 8 characters, with letters and numbers");
  return hashSecret(password);
}

/** Wrong tries with the old one count no more. */
export async function setPassword(practice: Practice, personId: string, password: string): Promise<void> {
  const theirs = [...practice.shops.values()].filter((shop) => shop.members.get(personId));
  const passwordHash = await newPassword(theirs, password);
  practice.people.change(personId, { passwordHash, wrongPasswords: 0, lockedUntil: 0 });
}
