import type { Database } from "better-sqlite3";
import type { z } from "zod";
import { readEnrolment } from "#main/device/enrolment.ts";
import { clearDeviceToken } from "#main/device/tokens.ts";
import { forgetCursor } from "#main/mirror/tables/sync-state.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { deleteUser } from "#main/staff/users.ts";
import { MeResponseSchema } from "#shared/session/session.ts";

const SessionSchema = MeResponseSchema.pick({ tenantId: true }).extend({
  user: MeResponseSchema.shape.user.pick({ id: true }),
});

export const SignInSchema = SessionSchema.pick({ user: true });

export const SERVER_NOT_CONFIRMED =
  "This counter works with another server than before. What waits here is sent when somebody who may manage the shop has confirmed it.";

interface ShopCheck {
  db: Database;
  api: Pick<ServerApi, "apiCookieHeader" | "callApi">;
  staff: Pick<StaffOnDuty, "recordOnlineUser">;
  isServerConfirmed: () => boolean;
  onDismissed?: () => void;
}

export type OwnShop = ReturnType<typeof createShopCheck>;

/** Knows whether the person signed in on the server works in the shop that this counter belongs to. */
export function createShopCheck({ db, api, staff, isServerConfirmed, onDismissed = () => {} }: ShopCheck) {
  /** The session for which the server has named this counter's shop. */
  let checked: string | null = null;

  /** Whoever may not work here keeps neither PIN nor rights; the next pull brings the staff list anew. */
  function dismiss(userId: string): void {
    if (!deleteUser(db, userId)) return;
    clearDeviceToken({ db }, userId);
    forgetCursor(db, "users");
  }

  /** Takes from the server's answer whose rights decide here now; true when it is somebody of this shop. */
  function meet({ tenantId, user }: z.output<typeof SessionSchema>): boolean {
    staff.recordOnlineUser(user.id);
    const enrolment = readEnrolment(db);
    if (tenantId === enrolment?.tenantId) return true;
    if (enrolment) dismiss(user.id);
    return false;
  }

  const whoIsThere = async () => SessionSchema.parse(await api.callApi("GET", "/api/v1/me"));

  return {
    /** Whether the person signed in works in another shop than this counter. */
    isElsewhere: async () => (await whoIsThere()).tenantId !== readEnrolment(db)?.tenantId,

    /** The server has refused somebody's write: they may have been dismissed, and would go on without it. */
    async askWhoIsThere(): Promise<void> {
      const session = await whoIsThere().catch(() => null);
      if (session && !meet(session)) onDismissed();
    },

    /** The server has refused somebody the staff list, which every counter gets: they may not work at one any more. */
    async turnAway(): Promise<void> {
      const session = await whoIsThere().catch(() => null);
      if (session) dismiss(session.user.id);
    },

    /** For the confirmed server's answer to a sign-in, or to the page's question who is signed in. */
    hearWhoIsThere(answer: unknown): void {
      const session = SessionSchema.safeParse(answer).data;
      const person = SignInSchema.safeParse(answer).data;
      if (session) meet(session);
      else if (person) staff.recordOnlineUser(person.user.id);
    },

    /**
     * Rejects for anybody else. Another shop, or another shop's server, would refuse the counter's documents for good,
     * and its rows don't belong in the mirror.
     */
    async assertOwnShop({ isFresh = false } = {}): Promise<void> {
      if (!isServerConfirmed()) throw new Error(SERVER_NOT_CONFIRMED);
      const session = api.apiCookieHeader();
      if (!isFresh && session !== null && session === checked) return;
      if (meet(await whoIsThere())) {
        checked = session;
        return;
      }
      throw new Error(
        "This counter belongs to another shop. What waits here is sent when somebody of that shop signs in.",
      );
    },
  };
}
