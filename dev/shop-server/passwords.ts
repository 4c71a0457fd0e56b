import { settingsOf } from "./call.ts";
import { hashSecret } from "./people.ts";
import { invalid } from "./refusal.ts";
import type { Practice, Shop } from "./store.ts";

const isStrong = (password: string) => password.length >= 8 && /\p{L}/u.test(password) && /\d/.test(password);

/** The hash of a new password, unless one of the shops that it opens asks for a stronger one. */
export async function newPassword(shops: Iterable<Shop>, password: string): Promise<string> {
  const asksForMore = [...shops].some((shop) => settingsOf(shop).security.requireStrongPassword);
  if (asksForMore && !isStrong(password))
    throw invalid("Choose a password of at least 8 characters, with letters and numbers");
  return hashSecret(password);
}

export async function setPassword(practice: Practice, personId: string, password: string): Promise<void> {
  const theirs = [...practice.shops.values()].filter((shop) => shop.members.get(personId));
  practice.people.change(personId, { passwordHash: await newPassword(theirs, password) });
}
