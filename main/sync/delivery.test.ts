/*
 * Feeds deliver one prepared reply per row and sums up the outcome in words: a reply handed back,
 * a NotNowError, or another error. The rows mark the borders where status and code decide
 * together.
 */
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import type { ReportedReply } from "#main/server/api.ts";
import { deliver, NotNowError } from "./delivery.ts";

/**
 * Its fields do not matter to deliver: a success counts as soon as data is not null.
 */
const receipt = { billId: "b" };

/** "judged" with the status that the drain sees; else why the document simply waits for the next pass. */
test.each<[string, Partial<ReportedReply>, string]>([
  ["a receipt", { status: 201, data: receipt }, "judged 201"],
  ["200 without a receipt, as from any other program", { status: 200 }, "lost on its way"],
  ["200 around a failure", { status: 200, code: "INTERNAL_ERROR" }, "judged 500"],
  ["200 around a refusal", { status: 200, code: "CONFLICT" }, "judged 500"],
  ["a sign-in that has run out", { status: 401, code: "UNAUTHORIZED" }, "not now"],
  ["an update that is due", { status: 426, code: "UPGRADE_REQUIRED" }, "not now"],
  ["a document refused for good, whatever the status", { status: 401, code: "CONFLICT" }, "judged 401"],
  ["a missing right", { status: 403, code: "FORBIDDEN" }, "not now"],
  ["somebody of another branch", { status: 403, code: "COUNTER_BRANCH_MISMATCH" }, "not now"],
  ["a gateway without its server", { status: 502 }, "lost on its way"],
  ["the server's own 503", { status: 503, code: "BUSY" }, "judged 503"],
  ["a failure of the server", { status: 500, code: "INTERNAL_ERROR" }, "judged 500"],
])("%s", async (_, reply, outcome) => {
  // A row names only what differs. A bare 502 keeps code null and so passes for a gateway's error,
  // while 503 with BUSY comes from the server itself.
  const api = {
    callApiReporting: async () => ({ status: 0, code: null, message: null, data: null, ...reply }),
  };
  const entry = { id: "e1", method: "POST", url: "/bills", body: "{}" };
  // The status is read from the returned reply, not from the row: 200 with CONFLICT comes out as
  // 500.
  const answer = await deliver(temporaryMirror(), api, entry).then(
    ({ status }) => `judged ${status}`,
    (error) => (error instanceof NotNowError ? "not now" : "lost on its way"),
  );
  expect(answer).toBe(outcome);
});
