import type { Database } from "better-sqlite3";
import type { Notices } from "#main/device/notices.ts";
import type { ReportedReply, ServerApi } from "#main/server/api.ts";
import { judgeReply } from "#shared/server/replies.ts";
import { INGEST_PERMANENT_REFUSAL_CODES } from "#shared/sync/offline-documents.ts";
import { NUMBER_IN_DOUBT, NUMBER_TAKEN } from "#shared/sync/waiting-documents.ts";
import { withoutLostLinks } from "./lost-links.ts";
import { missingSeriesText, withPresentSeries } from "./lost-series.ts";
import { type OutboxEntry, rewriteBody, SERIES_UNAVAILABLE } from "./outbox.ts";
import { resolveConflict } from "./taken-number.ts";

export const OUTBOX_PERMANENT_CODES: ReadonlySet<string> = new Set([
  ...INGEST_PERMANENT_REFUSAL_CODES,
  NUMBER_TAKEN,
  NUMBER_IN_DOUBT,
]);

/** The document itself is refused, whoever sends it. */
export function isPermanent({ code }: Pick<ReportedReply, "code">): boolean {
  return code !== null && OUTBOX_PERMANENT_CODES.has(code);
}

export function describe({ status, code, message }: ReportedReply): string {
  return `${status} ${code ?? "UNKNOWN"}: ${message ?? "no message"}`;
}

export const isSuccess = ({ status }: Pick<ReportedReply, "status">) => status >= 200 && status <= 299;

/** Which others would hear the same. */
type Held = "all" | "of this counter" | "none";

/** The document waits for another moment or another person. */
export class NotNowError extends Error {
  readonly holds: Held;
  /** The server's code when somebody else could send it. */
  readonly refusedWith: string | null;

  constructor(reply: ReportedReply, holds: Held) {
    super(describe(reply));
    this.holds = holds;
    this.refusedWith = reply.status === NOT_BY_THIS_PERSON ? reply.code : null;
  }
}

/** Signed out, too old for the server, or sending too much at once. */
const NOT_NOW = new Set([401, 426, 429]);
const NOT_BY_THIS_PERSON = 403;
/** Somebody is signed in who does not work where the counter stood when it made this. */
const OTHER_BRANCH = "COUNTER_BRANCH_MISMATCH";

/** Sends an entry. Throws when the shop's server did not judge the document, so that nothing is counted against it. */
async function send(
  api: Pick<ServerApi, "callApiReporting">,
  { method, url, body }: Pick<OutboxEntry, "method" | "url" | "body">,
): Promise<ReportedReply> {
  const reply = await api.callApiReporting(method, url, body);
  const { status, code, data } = reply;
  // Any program may answer 200 at that address; only a receipt means that the shop's books have the document.
  if (isSuccess(reply) && code !== null) return { ...reply, status: 500 };
  if (isPermanent(reply)) return reply;
  if (code === OTHER_BRANCH) throw new NotNowError(reply, "of this counter");
  if (NOT_NOW.has(status)) throw new NotNowError(reply, "all");
  if (judgeReply(status, code !== null || data !== null) === "no answer") throw new Error(describe(reply));
  if (status === NOT_BY_THIS_PERSON) throw new NotNowError(reply, "none");
  return reply;
}

/** Sends an entry; when the shop has deleted something that the document names, once more without that or with its heir. */
export async function sendEntry(
  at: { db: Database; api: Pick<ServerApi, "callApi" | "callApiReporting">; notices: Notices },
  entry: Pick<OutboxEntry, "id" | "method" | "url" | "body">,
): Promise<ReportedReply> {
  const { db, api } = at;
  const reply = await send(api, entry);
  if (reply.code === "CONFLICT") {
    const resolved = await resolveConflict(at, entry, reply);
    return "reply" in resolved ? resolved.reply : sendEntry(at, { ...entry, body: resolved.body });
  }
  const isSeriesGone = reply.code === SERIES_UNAVAILABLE;
  if (!isSeriesGone && reply.code !== "NOT_FOUND") return reply;
  const body = await (isSeriesGone ? withPresentSeries : withoutLostLinks)(db, api, entry.body);
  if (body !== null) {
    rewriteBody(db, entry.id, body);
    return send(api, { ...entry, body });
  }
  return isSeriesGone ? { ...reply, message: missingSeriesText(entry.body) } : reply;
}
