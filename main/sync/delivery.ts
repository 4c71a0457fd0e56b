import type { ReportedReply, ServerApi } from "#main/server/api.ts";
import { INGEST_PERMANENT_REFUSAL_CODES } from "#shared/sync/offline-documents.ts";
import type { OutboxEntry } from "./outbox.ts";

export const OUTBOX_PERMANENT_CODES: ReadonlySet<string> = new Set(INGEST_PERMANENT_REFUSAL_CODES);

/** No retry can change this answer. */
export function isPermanent({ code }: Pick<ReportedReply, "code">): boolean {
  return code !== null && OUTBOX_PERMANENT_CODES.has(code);
}

export function describe({ status, code, message }: ReportedReply): string {
  return `${status} ${code ?? "UNKNOWN"}: ${message ?? "no message"}`;
}

export const isSuccess = ({ status }: Pick<ReportedReply, "status">) => status >= 200 && status <= 299;

/** Signed out, too old for the server, or sending too much at once: every document would hear the same. */
const NOT_NOW = new Set([401, 426, 429]);
export class NotNowError extends Error {}

/** A redirect or a gateway's own error: a router's sign-in page, or a proxy whose server is starting. */
const isFromInFront = ({ status, code }: ReportedReply) =>
  code === null && ((status >= 300 && status <= 399) || [502, 503, 504].includes(status));

/** Sends an entry. Throws when the shop's server did not judge it, so that nothing is counted against it. */
export async function deliver(
  api: Pick<ServerApi, "callApiReporting">,
  { method, url, body }: Pick<OutboxEntry, "method" | "url" | "body">,
): Promise<ReportedReply> {
  const reply = await api.callApiReporting(method, url, body);
  if (isSuccess(reply)) {
    if (reply.data !== null) return reply;
    // Any program may answer 200 at that address; only a receipt means that the shop's books have the document.
    if (reply.code !== null) return { ...reply, status: 500 };
    throw new Error(`no receipt in the answer (${describe(reply)})`);
  }
  if (isPermanent(reply)) return reply;
  if (NOT_NOW.has(reply.status)) throw new NotNowError(describe(reply));
  if (isFromInFront(reply)) throw new Error(describe(reply));
  return reply;
}
