/*
 * Sends one offline bill to a server that refuses its number, and varies what the server says
 * about the holder. The path runs from sendEntry through resolveConflict and, where a new number
 * is issued, back to a second sending. Checked are the reply, the body left in the outbox and the
 * notice to the counter.
 */
import { join } from "node:path";
import { expect, test } from "vitest";
import { openNotices } from "#main/device/notices.ts";
import { noteNumberedForUs } from "#main/mirror/tables/own-numbers.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { sendEntry } from "./sending.ts";

const FIRST = "I-A-26-000001";

// The columns after the title are the id of the holder, the code that comes out and the number
// that the outbox holds in the end.
test.each([
  ["another sale, so this counter has a twin", "somebody else's", "NUMBER_TAKEN", FIRST],
  ["a sale that the server numbered for this counter", "given here", "delivered", "I-A-26-000002"],
  ["nobody: it refuses something else", null, "CONFLICT", FIRST],
  ["whom, it does not say", "silence", "NUMBER_IN_DOUBT", FIRST],
])("the server refuses a bill, and its number belongs to %s", async (_, holder, outcome, number) => {
  const db = openSmallShop(temporaryMirror());
  const notices = openNotices(join(testFolder(), "notices.json"));
  // Only a holder with this id counts as numbered for this counter.
  noteNumberedForUs(db, "given here", FIRST, new Date());
  const bill = finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }], customerName: "Asha" });
  const body = JSON.stringify(bill);
  const api = {
    async callApi() {
      // A failed question must not look like an empty list: this one ends in doubt, the empty one
      // leaves the CONFLICT as it was.
      if (holder === "silence") throw new Error("no answer");
      const row = { id: holder, number: FIRST, customerName: "Ravi", total: "80.00" };
      return { rows: holder ? [row] : [], cursor: "1", hasMore: false };
    },
    async callApiReporting(_method: string, _path: string, sent: string | null) {
      // Only the first number is refused, so the bill passes once it carries 000002.
      const isTaken = JSON.parse(sent ?? "").number.number === FIRST;
      return isTaken
        ? { status: 409, code: "CONFLICT", message: "No", data: null }
        : { status: 200, code: null, message: null, data: { billId: bill.id } };
    },
  };
  const entry = { id: String(db.prepare("SELECT id FROM outbox").pluck().get()), method: "POST" };
  const reply = await sendEntry({ db, api, notices }, { ...entry, url: "/api/v1/sync/bills", body });
  const waiting = db.prepare("SELECT json_extract(body, '$.number.number') FROM outbox").pluck().get();
  expect([reply.code ?? "delivered", waiting]).toEqual([outcome, number]);
  expect(notices.list()).toMatchObject(
    outcome === "delivered"
      ? [{ number: FIRST, documents: [{ customerName: "Ravi" }, { customerName: "Asha", bookedAs: number }] }]
      : [],
  );
});
