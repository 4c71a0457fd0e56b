/*
 * Answers the page's sign-in calls from the counter's own store, with the clock passed in as two
 * readings, clock() and clock.steady(). A correct PIN first takes out the cookies for the server's
 * origin and then begins the local session.
 */
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { listLocalUsers, readCounterContext, verifyPin } from "#main/staff/pin.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import type { FamilyServices } from "./services.ts";

interface AuthFamily extends Pick<FamilyServices, "calls" | "db" | "clock" | "cookies" | "apiOrigin"> {
  staff: StaffOnDuty;
}

/** Sign-in by PIN, which works while the server is gone. */
export function registerAuthIpc({ calls, db, clock, staff, cookies, apiOrigin }: AuthFamily): void {
  calls.handle(IPC_CHANNELS.authListUsers, () => listLocalUsers(db, clock.steady()));
  calls.handle(IPC_CHANNELS.authCounterContext, () => readCounterContext(db, clock(), clock.steady()));
  calls.handle(IPC_CHANNELS.authLocalSession, staff.currentLocalSession);
  calls.handle(IPC_CHANNELS.authSignOutLocal, staff.endLocalSession);
  calls.handle(IPC_CHANNELS.authVerifyPin, async (userId, pin) => {
    // Values from the page have no checked type, so this is tested before the store is touched.
    if (typeof userId !== "string" || typeof pin !== "string") {
      throw new TypeError("auth:verify-pin expects (userId, pin) as strings");
    }
    const result = await verifyPin(db, userId, pin, clock(), clock.steady());
    // After a wrong PIN the cookies and whoever is on duty stay as they were.
    if (result.ok) {
      // The server would take whoever comes now for the person before.
      const origin = apiOrigin();
      if (origin) cookies.takeOut(origin);
      staff.beginLocalSession(result.session);
    }
    return result;
  });
}
