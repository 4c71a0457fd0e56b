/*
 * Checks the owner's form in a fixed order and stops at the first problem: empty fields, then the
 * username, then the repeated password.
 */
import { CreateLocalMemberSchema } from "#shared/staff/team.ts";
import type { FirstRunOwner } from "#ui/api/groups/first-run.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

export type OwnerForm = FirstRunOwner & { confirm: string };

const LocalUsernameSchema = CreateLocalMemberSchema.shape.username;

/** The owner's account as it is sent, or the text of the first thing that is wrong. */
export function checkOwner(form: OwnerForm): { owner: FirstRunOwner } | { problem: TextKey } {
  // Names are trimmed, so blanks alone count as empty. The password is left exactly as typed.
  const shopName = form.shopName.trim();
  const ownerName = form.ownerName.trim();
  if (!shopName || !ownerName || !form.password) return { problem: "firstRun.required" };
  // The parsed value is what gets sent, not the raw input.
  const username = LocalUsernameSchema.safeParse(form.username).data;
  if (!username) return { problem: "firstRun.usernameInvalid" };
  if (form.password !== form.confirm) return { problem: "firstRun.passwordMismatch" };
  return { owner: { shopName, ownerName, username, password: form.password } };
}
