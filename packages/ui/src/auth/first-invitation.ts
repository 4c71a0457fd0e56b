import type { PendingInvitation } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";

/** The shop that waits for the person who has just signed in. */
export async function firstInvitation(): Promise<PendingInvitation | null> {
  try {
    const { items } = await api.users.myInvitations();
    return items[0] ?? null;
  } catch {
    // The screen that names a new shop looks for invitations again.
    return null;
  }
}
