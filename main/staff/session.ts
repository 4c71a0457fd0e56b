import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { readSetting } from "#main/mirror/tables/settings.ts";
import type { LocalSession } from "#shared/staff/local-session.ts";
import { readUser } from "./users.ts";

/** Null for someone who is not on this counter's staff list, and on a counter that is not enrolled. */
export function buildLocalSession(db: Database, userId: string, now = new Date()): LocalSession | null {
  const user = readUser(db, userId);
  const enrolment = readEnrolment(db);
  if (!user || !enrolment) return null;
  return {
    userId: user.id,
    name: user.name,
    tenantId: enrolment.tenantId,
    roleName: user.roleName,
    branchIds: user.branchIds,
    permissions: user.permissions,
    signedInAt: now.toISOString(),
    modules: readSetting(db, "modules") ?? {},
    security: readSetting(db, "security"),
  };
}

/** Who works at this counter. After a restart everybody signs in anew. */
export interface StaffOnDuty {
  beginLocalSession(session: LocalSession): void;
  currentLocalSession(): LocalSession | null;
  endLocalSession(): void;
  /** The person whom the server reports as signed in here; null after a sign-out. */
  recordOnlineUser(userId: string | null): void;
  /** The page has begun anew: whom the server had reported is there again when it says so again. */
  doubtOnlineUser(): void;
  /** The server has ended the session. Whoever stands there goes on selling, but nobody does after a restart. */
  forgetKeptSession(): void;
  /** Whose rights decide: the person signed in by PIN, else the one signed in on the server. */
  actingUserId(): string | null;
}

/** `noteOnline` is told of another person, and of each sign-out. */
export function createStaffOnDuty(noteOnline: (userId: string | null) => void = () => {}): StaffOnDuty {
  let pinSession: LocalSession | null = null;
  let onlineUserId: string | null = null;
  /** Undefined: whoever the last run has noted. */
  let notedUserId: string | null | undefined;
  function note(userId: string | null) {
    if (userId !== notedUserId) noteOnline(userId);
    notedUserId = userId;
  }
  return {
    beginLocalSession: (session) => {
      pinSession = session;
    },
    currentLocalSession: () => pinSession,
    endLocalSession: () => {
      pinSession = null;
    },
    recordOnlineUser: (userId) => {
      note(userId);
      onlineUserId = userId;
    },
    doubtOnlineUser: () => {
      onlineUserId = null;
    },
    forgetKeptSession: () => note(null),
    actingUserId: () => pinSession?.userId ?? onlineUserId,
  };
}
