import type { Database } from "better-sqlite3";
import { z } from "zod";
import { hasKnownCounter, readEnrolment } from "#main/device/enrolment.ts";
import { DEVICE_SESSION_EXCHANGE_ROUTE, readDeviceToken, resumeServerSession } from "#main/device/tokens.ts";
import { forgetCursor } from "#main/mirror/tables/sync-state.ts";
import { type ApiReply, type ServerApi, setCookieHeaders } from "#main/server/api.ts";
import type { CookieJar } from "#main/server/cookies.ts";
import type { OwnServer } from "#main/server/own-server.ts";
import type { StaffOnDuty } from "#main/staff/session.ts";
import { forgetPin } from "#main/staff/users.ts";
import type { SecretBox } from "#shell/types.ts";

interface ResumeOptions {
  db: Database;
  secrets: SecretBox;
  api: Pick<ServerApi, "sendToApi">;
  apiOrigin: () => string | null;
  cookies: Pick<CookieJar, "persistApiCookies">;
  ownServer: Pick<OwnServer, "idAt">;
  staff: StaffOnDuty;
  clock: () => Date;
  /** The person signed in by PIN is now signed in on the server. */
  onResumed: () => void;
  /** The server has no token of this counter for that person, and only a password helps. */
  onRefused?: () => void;
  /** Whoever had just signed in by PIN is not let in after all. */
  onTurnedAway?: () => void;
}

/** Too old for the server, or asking too often. */
const NOT_NOW = new Set([426, 429]);

const AcceptedSchema = z.object({ userId: z.string() });

/** So soon the server has judged a sign-in that it can judge. */
const JUST_SIGNED_IN_MS = 30_000;

/** Null for a refused token. Only the server itself can refuse one: what stands in front of it, or fails, cannot. */
function judgeExchange({ status, json, judgement }: ApiReply): { userId: string } | null {
  const isJudged = judgement === "done" || judgement === "refused";
  if (!isJudged || NOT_NOW.has(status)) throw new Error(`no judgement (${status})`);
  const accepted = AcceptedSchema.safeParse(json);
  return judgement === "done" && accepted.success ? accepted.data : null;
}

/**
 * Signs the person who works here by PIN in on the server. The function answers true when a pass may go on; passes
 * that run side by side share one exchange.
 */
export function createSessionResume(options: ResumeOptions): () => Promise<boolean> {
  const { db, secrets, api, apiOrigin, cookies, staff, clock } = options;
  let resuming: Promise<boolean> | null = null;

  async function resume(): Promise<boolean> {
    const session = staff.currentLocalSession();
    if (!session) return true;
    const enrolment = readEnrolment(db);
    if (!enrolment) return false;

    const { deviceId } = enrolment;
    const { userId } = session;
    const origin = apiOrigin();
    let received: string[] = [];
    let refusesAnybody = false;
    const outcome = await resumeServerSession({
      db,
      secrets,
      deviceId,
      userId,
      now: clock(),
      exchange: async (pair) => {
        const reply = await api.sendToApi({
          method: "POST",
          path: DEVICE_SESSION_EXCHANGE_ROUTE,
          headers: { "content-type": "application/json" },
          body: Buffer.from(JSON.stringify(pair)),
        });
        // Nothing of a late one was stored, and whoever has signed in since keeps their session.
        received = reply.isLate ? [] : setCookieHeaders(reply.headers);
        const accepted = judgeExchange(reply);
        const judgedAt = new Date(String(reply.headers.date ?? clock().toISOString()));
        const hasExpired = () => readDeviceToken({ db, secrets }, userId, judgedAt) === null;
        refusesAnybody =
          accepted === null && (!hasKnownCounter(db, options.ownServer.idAt(origin ?? "")) || hasExpired());
        if (refusesAnybody) throw new Error("a new server, or one with a wrong clock, takes nobody's token");
        return accepted;
      },
    });

    if (refusesAnybody || outcome.status === "refused" || outcome.status === "no-token")
      options.onRefused?.();
    if (outcome.status === "refused") {
      // Dismissed, perhaps. Whoever still works here gets the PIN back with the next staff list.
      forgetPin(db, userId);
      forgetCursor(db, "users");
      const isNew = clock().getTime() - Date.parse(session.signedInAt) < JUST_SIGNED_IN_MS;
      // Whoever sold through the outage goes on selling.
      if (isNew && staff.currentLocalSession() === session) {
        staff.endLocalSession();
        options.onTurnedAway?.();
      }
    }
    // Somebody else may stand at the counter by now.
    if (outcome.status !== "resumed" || staff.currentLocalSession() !== session) {
      const removals = received.map((text) => `${text.split("=")[0]}=; Max-Age=0`);
      if (origin) cookies.persistApiCookies(removals, origin);
      return false;
    }
    staff.endLocalSession();
    staff.recordOnlineUser(userId);
    options.onResumed();
    return true;
  }

  return () => {
    resuming ??= resume().finally(() => {
      resuming = null;
    });
    return resuming;
  };
}
