/*
 * Plays a server whose books lose and regain numbers, and counts which bills go back to waiting.
 * Three bills are made offline and marked as delivered; each pull of the series list then compares
 * what the server says it knows with what this counter has noted as booked.
 */
import { expect, test } from "vitest";
import { markBooked } from "#main/mirror/tables/local-series.ts";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { finalizeOffline } from "#main/offline/bill.ts";
import { openSmallShop, TEA } from "#main/offline/small-shop.fixture.ts";
import { numberedIn } from "./outbox.ts";
import { pullSeriesList } from "./series-list.ts";

test("what the books do not list any more is handed in again, once each time that it has gone", async () => {
  const db = openSmallShop(temporaryMirror());
  const bills = Array.from({ length: 3 }, () =>
    finalizeOffline(db, { lines: [{ itemId: TEA, quantity: "1" }] }),
  );
  const [first] = bills;
  const entries = db.prepare<[], string>("SELECT id FROM outbox ORDER BY sort_key").pluck().all();
  /** `isNew`: the server has not had them all the time. */
  function deliver(isNew: boolean) {
    for (const id of entries) {
      const numbered = numberedIn(db, id);
      if (numbered) markBooked(db, numbered.series, numbered.seq, isNew);
    }
    // With everything set to done, whatever is pending later was put back by pullSeriesList.
    db.exec("UPDATE outbox SET status = 'done'");
  }
  /** How many wait after the server has told how far it knows the series; 0: it does not list it. */
  async function waitingAfter(nextSeq: number) {
    const { seriesCode, seriesPeriod: periodKey } = first?.number ?? {};
    const row = { id: "s", updatedAt: "", docType: "invoice", seriesCode, periodKey, nextSeq };
    const page = { table: "series", rows: nextSeq ? [row] : [], deletedIds: [], cursor: "1", hasMore: false };
    await pullSeriesList(
      db,
      async () => page,
      500,
      () => new Date(),
    );
    return db.prepare("SELECT count(*) FROM outbox WHERE status = 'pending'").pluck().get();
  }
  deliver(true);
  // A next number of 4 covers bills 1 to 3, so none waits; with no row at all, all three do.
  const waiting = [await waitingAfter(4), await waitingAfter(0)];
  // It had them, and lists nothing.
  deliver(false);
  // The loss is already dealt with, so a list that is still empty brings nothing back. Only after
  // 4 has shown the numbers there again does the next empty list count as a new loss: 0, 0, 3.
  waiting.push(await waitingAfter(0), await waitingAfter(4), await waitingAfter(0));
  deliver(true);
  // A next number of 2 covers bill 1 alone, so bills 2 and 3 wait.
  waiting.push(await waitingAfter(2));
  expect(waiting).toEqual([0, 3, 0, 0, 3, 2]);
});
