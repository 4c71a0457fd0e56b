/*
 * Runs sendEntry against a faked server and looks at what becomes of the document. The first table
 * tells three ends apart: a reply that is returned counts as judged, a NotNowError means another
 * moment or person, and any other error means that the shop's server gave no answer. The second
 * follows a bill whose series was deleted through the refusal, the look at the present series and
 * the second sending.
 */
import { join } from "node:path";
import { expect, test } from "vitest";
import { openNotices } from "#main/device/notices.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import type { ReportedReply } from "#main/server/api.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { NotNowError, sendEntry } from "./sending.ts";

type Api = Parameters<typeof sendEntry>[0]["api"];

const openSending = (api: Pick<Api, "callApiReporting"> & Partial<Api>) => ({
  db: temporaryMirror(),
  notices: openNotices(join(testFolder(), "notices.json")),
  api: { callApi: () => Promise.reject(new Error("no answer")), ...api },
});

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
  const api = {
    // What a row leaves out stays null. With neither code nor data nothing shows that the shop's
    // server spoke, so a bare 200 ends like a bare 502.
    callApiReporting: async () => ({ status: 0, code: null, message: null, data: null, ...reply }),
  };
  // resolveConflict does not know this url, so the rows with CONFLICT come back as they are,
  // without a question about who holds the number.
  const entry = { id: "e1", method: "POST", url: "/bills", body: "{}" };
  const answer = await sendEntry(openSending(api), entry).then(
    ({ status }) => `judged ${status}`,
    (error) => (error instanceof NotNowError ? "not now" : "lost on its way"),
  );
  expect(answer).toBe(outcome);
});

/**
 * Stands for the deleted series in the bill, and for the branch in the series that the server
 * lists.
 */
const ELSEWHERE = "7f1f2b86-54c4-4b9c-a4c5-1d2f3a4b5c6d";
const HEIR = "0d9c7a52-3f54-4c1e-9a53-6f0f3a1b2c3d";
const seriesOf = (prefix: string) => ({
  id: HEIR,
  branchId: ELSEWHERE,
  prefix,
  name: "Electrical",
  isDefault: false,
  retired: false,
  used: false,
});

// The last column is the series that the bill names when it is sent again: HEIR where the listed
// prefix is that of its number, null where it goes without a series, undefined where it is not
// sent again. “E” against EL-A-26-000001 shows that the beginning of a prefix is not enough.
test.each([
  ["EL-A-26-000001", "EL", HEIR],
  ["I-A-26-000001", "EL", null],
  ["EL-A-26-000001", "E", undefined],
])("%s of a deleted series, where the branch has “%s” now", async (number, prefix, goesUnder) => {
  const api = {
    callApiReporting: async (method: string, _: string, body: string | null) => {
      if (method === "GET")
        return { status: 200, code: null, message: null, data: { series: [seriesOf(prefix)] } };
      // Refused as long as the body names the deleted series, so a 201 proves that a changed body
      // was sent; data.sent echoes it for the check below.
      const isGone = JSON.parse(body ?? "").invoiceSeriesId === ELSEWHERE;
      return isGone
        ? { status: 409, code: "INVOICE_SERIES_UNAVAILABLE", message: "Not here", data: null }
        : { status: 201, code: null, message: null, data: { billId: "b", sent: JSON.parse(body ?? "") } };
    },
  };
  const body = JSON.stringify({ number: { number }, invoiceSeriesId: ELSEWHERE });
  const reply = await sendEntry(openSending(api), { id: "e1", method: "POST", url: "/bills", body });
  expect(reply).toMatchObject(
    goesUnder === undefined
      ? { status: 409, message: expect.stringContaining("“EL” was deleted. Add it again") }
      : { status: 201, data: { sent: { number: { number }, invoiceSeriesId: goesUnder } } },
  );
});
