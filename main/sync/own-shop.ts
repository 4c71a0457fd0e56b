import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { MeResponseSchema } from "#shared/session/session.ts";

const SessionSchema = MeResponseSchema.pick({ tenantId: true }).extend({
  user: MeResponseSchema.shape.user.pick({ id: true }),
});

interface ShopCheck {
  db: Database;
  api: Pick<ServerApi, "apiCookieHeader" | "callApi">;
  staff: Pick<StaffOnDuty, "recordOnlineUser">;
}

/**
 * Rejects unless the person signed in on the server works in the shop that this counter belongs to. Another shop,
 * or another shop's server, would refuse the counter's documents for good, and its rows don't belong in the mirror.
 */
export function createShopCheck({ db, api, staff }: ShopCheck) {
  /** The session for which the server has named this counter's shop. */
  let checked: string | null = null;

  return async function assertOwnShop({ isFresh = false } = {}): Promise<void> {
    const session = api.apiCookieHeader();
    if (!isFresh && session !== null && session === checked) return;
    const { tenantId, user } = SessionSchema.parse(await api.callApi("GET", "/api/v1/me"));
    if (tenantId === readEnrolment(db)?.tenantId) {
      checked = session;
      return;
    }
    // Not on the staff list here, and so without the rights of the person before.
    staff.recordOnlineUser(user.id);
    throw new Error(
      "This counter belongs to another shop. What waits here is sent when somebody of that shop signs in.",
    );
  };
}
