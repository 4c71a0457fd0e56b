/*
 * Drives drainOutbox against a temporary database with a scripted server and a clock that moves
 * only when told. A test queues lettered documents, sets what the server answers to each, drains,
 * and compares the order of sending with the states left in the outbox. Between them the tests pin
 * which failures count against a document, which end the whole pass, and which documents must wait
 * for another.
 */
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import type { ReportedReply } from "#main/server/api.ts";
import { drainOutbox } from "./drain.ts";
import {
  clearTransportBackoff,
  enqueue,
  outboxStats,
  recoverInterrupted,
  releaseSetAside,
} from "./outbox.ts";
import { NotNowError } from "./sending.ts";

type Answer = ReportedReply | NotNowError | "unreachable";
const delivered: Answer = { status: 200, code: null, message: null, data: {} };
/**
 * Same status as the refusal below, but without a code: the drain takes it for a passing failure
 * and tries again, up to the fifth attempt.
 */
const failed: Answer = { status: 500, code: null, message: null, data: null };
/**
 * CONFLICT is what makes it permanent, so the first such answer sets the document aside.
 */
const refused: Answer = { status: 500, code: "CONFLICT", message: "Used", data: null };

/**
 * An outbox of documents named by a letter, each naming the one behind the colon: "b:a". A capital is an estimate, and "a@old" was
 * made as another counter.
 */
function openOutbox(...documents: string[]) {
  const db = temporaryMirror();
  let now = new Date("2026-07-14T09:00:00Z");
  // With false, the first document lost on its way ends the pass; with true, it takes three in a
  // row.
  let isReachable = false;
  const answers: Record<string, Answer> = {};
  const sent: string[] = [];
  const add = (document: string) => {
    // "a@old" gives the name "a" and the device "old"; without an "@" the device is "now".
    const [name = "", deviceId = "now"] = document.split("@");
    const [id = "", parent] = name.split(":");
    const table = /[A-Z]/.test(id) ? "estimates" : "customers";
    const made = { id, idempotencyKey: randomUUID(), deviceId };
    // The parent goes into both links, so a test need not say whether it is a customer or an
    // estimate.
    const links = { customerId: parent, estimateId: parent };
    enqueue(db, { url: "/any", table, document: made, ...links }, now);
  };
  documents.forEach(add);
  const drain = () =>
    drainOutbox(db, {
      now: () => now,
      isReachable: async () => isReachable,
      send: async ({ entityId }) => {
        // Looked up at each sending, so a test can change an answer between two drains. A document
        // without one is delivered.
        const answer = answers[entityId ?? ""] ?? delivered;
        // Noted before the outcome is known: the list holds attempts, failed ones included.
        sent.push(entityId ?? "");
        // Gives a second drain its turn while this entry is still marked as sending.
        await new Promise(setImmediate);
        if (answer === "unreachable") throw new Error("no route");
        if (answer instanceof NotNowError) throw answer;
        return answer;
      },
    });
  return {
    db,
    add,
    answers,
    sent,
    drain,
    reach: (answer: boolean) => {
      isReachable = answer;
    },
    // Negative seconds turn the clock back.
    wait: (seconds: number) => {
      now = new Date(now.getTime() + seconds * 1000);
    },
    states: () =>
      Object.fromEntries(
        db.prepare<[], string[]>("SELECT entity_id, status FROM outbox ORDER BY sort_key").raw().all(),
      ),
    error: (id: string) => db.prepare("SELECT last_error FROM outbox WHERE entity_id = ?").pluck().get(id),
  };
}

test("documents go in their order, and one that waits for a resting one holds up no other", async () => {
  const { answers, drain, sent, states } = openOutbox("a", "b:a", "c", "d:b");
  answers.a = failed;
  // The three deferred are a, which was tried and failed, and b and d, which were not sent: b
  // waits for a, and d for b.
  expect(await drain()).toEqual({ sent: 1, quarantined: 0, deferred: 3, offline: false });
  expect(sent).toEqual(["a", "c"]);
  expect(states()).toEqual({ a: "pending", b: "pending", c: "done", d: "pending" });
});

test("what the server takes only from somebody else says why it waits, until it has arrived", async () => {
  const { db, answers, drain, wait } = openOutbox("a");
  const reply = { status: 403, code: "COUNTER_BRANCH_MISMATCH", message: "Not your branch", data: null };
  answers.a = new NotNowError(reply, "all");
  await drain();
  expect(outboxStats(db)).toMatchObject({
    pending: 1,
    heldBack: "403 COUNTER_BRANCH_MISMATCH: Not your branch",
  });
  // Sent again without a wait, since an answer that judged nothing starts no rest. The 500 is a
  // judgement: it clears the reason and starts the first rest, hence the 30 seconds below.
  answers.a = failed;
  await drain();
  expect(outboxStats(db)).not.toHaveProperty("heldBack");
  wait(30);
  answers.a = delivered;
  await drain();
  expect(outboxStats(db)).toEqual({ pending: 0, quarantined: 0, oldestPendingAt: null });
});

test("two drains side by side send each document once", async () => {
  const { drain, sent } = openOutbox("a", "b", "c", "d");
  // The first drain marks a as sending before the second begins, and the second leaves it alone
  // because this process still has it on its way. From then on they take turns, which gives two
  // each.
  const results = await Promise.all([drain(), drain()]);
  expect(sent.toSorted()).toEqual(["a", "b", "c", "d"]);
  expect(results.map((result) => result.sent)).toEqual([2, 2]);
});

test("a server that is gone ends the drain and counts against nothing", async () => {
  const { answers, drain, sent, states, error } = openOutbox("a", "b");
  answers.a = "unreachable";
  // Seven passes are more than the five attempts that would set a document aside, so a counted
  // loss would show. b is not even tried, because the pass ends with a.
  for (let pass = 0; pass < 7; pass += 1) {
    expect(await drain()).toEqual({ sent: 0, quarantined: 0, deferred: 0, offline: true });
  }
  expect([new Set(sent), states(), error("a")]).toEqual([
    new Set(["a"]),
    { a: "pending", b: "pending" },
    "transport: no route",
  ]);
});

test("a document that breaks its connection each time holds up no other, and is never given up", async () => {
  const { answers, drain, reach, sent, states, wait } = openOutbox("a", "b:a", "c");
  answers.a = "unreachable";
  reach(true);
  for (let pass = 0; pass < 7; pass += 1) {
    await drain();
    wait(30);
  }
  expect(states()).toEqual({ a: "pending", b: "pending", c: "done" });
  // The clock was a year ahead for a while.
  wait(365 * 86_400);
  // Tries a once more under the wrong date. The next drain runs a year earlier and must still send
  // it, and b right after it in the same pass.
  await drain();
  wait(-365 * 86_400);
  answers.a = delivered;
  await drain();
  expect([sent.slice(-2), states()]).toEqual([["a", "b"], { a: "done", b: "done", c: "done" }]);
});

test("what was made in another branch waits for somebody who works there, and holds up nothing else", async () => {
  const { answers, drain, sent, states } = openOutbox("a@old", "b@old", "c", "d");
  const reply = { status: 403, code: "COUNTER_BRANCH_MISMATCH", message: "Not your branch", data: null };
  // This kind holds back the counter that made the document. b@old is therefore deferred without
  // being sent, while c and d, made as "now", go through.
  answers.a = new NotNowError(reply, "of this counter");
  expect(await drain()).toMatchObject({ sent: 2, deferred: 2, offline: false });
  expect([sent, states()]).toEqual([["a", "c", "d"], { a: "pending", b: "pending", c: "done", d: "done" }]);
});

test("three lost in a row end the pass, however well the server is", async () => {
  const { answers, drain, reach, sent } = openOutbox("a", "b", "c", "d", "e");
  reach(true);
  // b arrives and sets the count of losses back to zero, so a does not add to c, d and e; the
  // third of those ends the pass. In the next pass a, c and d are three in a row, and e is not
  // reached.
  for (const id of ["a", "c", "d", "e"]) answers[id] = "unreachable";
  expect(await drain()).toMatchObject({ sent: 1, offline: true });
  expect(sent).toEqual(["a", "b", "c", "d", "e"]);
  await drain();
  expect(sent.slice(5)).toEqual(["a", "c", "d"]);
});

test("a rest that began with a clock days ahead ends when the clock is set right", async () => {
  const { answers, drain, sent, wait } = openOutbox("a");
  answers.a = failed;
  // The failure is noted three days ahead, so its rest of 30 seconds would end far in the future
  // once the clock is back.
  wait(3 * 86_400);
  await drain();
  wait(-3 * 86_400);
  await drain();
  expect(sent).toEqual(["a", "a"]);
});

test("a failing document rests longer each time, is given up, and goes in a later try with what waits for it", async () => {
  const { db, add, answers, drain, sent, states, wait, error } = openOutbox("a", "b:a", "c:b");
  answers.a = failed;
  // The drain one second before the end of each rest must send nothing; four rounds therefore make
  // four attempts, not eight.
  for (const rest of [30, 60, 120, 240]) {
    await drain();
    wait(rest - 1);
    await drain();
    wait(1);
  }
  expect(sent).toHaveLength(4);
  // The fifth failure gives a up. Its followers stay pending, unlike those of a refused document,
  // since a may still arrive in a later try.
  await drain();
  expect(error("a")).toBe("gave up after 5 attempts — 500 UNKNOWN: no message");
  // A bill made now for a customer that was given up must wait for it too.
  add("d:a");
  await drain();
  expect(states()).toEqual({ a: "quarantined", b: "pending", c: "pending", d: "pending" });
  expect(outboxStats(db)).toMatchObject({ pending: 3, quarantined: 1 });

  answers.a = delivered;
  // Only a was set aside, hence 1. The others were pending all along, and one pass takes the whole
  // chain because each is checked again when its turn comes.
  expect(releaseSetAside(db, "given up")).toBe(1);
  await drain();
  expect([sent.slice(5), states()]).toEqual([
    ["a", "b", "c", "d"],
    { a: "done", b: "done", c: "done", d: "done" },
  ]);
});

test("a refused document is set aside, and what names it goes without it", async () => {
  const { db, answers, drain, states, error } = openOutbox("a", "b:a", "C", "d:C");
  answers.a = refused;
  answers.C = refused;
  expect(await drain()).toMatchObject({ sent: 2, quarantined: 2 });
  expect(error("a")).toBe("500 CONFLICT: Used");
  expect(states()).toEqual({ a: "quarantined", b: "done", C: "quarantined", d: "done" });
  // The first call finds nothing, as both were refused by the server and not given up after
  // failures; "all" takes refused ones too.
  expect([releaseSetAside(db, "given up"), releaseSetAside(db, "all")]).toEqual([0, 2]);
});

test("no sale waits for an estimate that the server fails to take", async () => {
  const { answers, drain, states, wait } = openOutbox("A", "b:A");
  answers.A = failed;
  // 300 seconds outlast the longest rest of 240, so each round is a real attempt and the fifth
  // gives A up. No drain follows, so b must have gone by then, where a customer given up would
  // still hold it.
  for (let attempt = 0; attempt < 5; attempt += 1) {
    await drain();
    wait(300);
  }
  expect(states()).toEqual({ A: "quarantined", b: "done" });
});

test("a document whose result could not be written goes again under the same key", async () => {
  const { db, drain, sent, states } = openOutbox("a");
  // Makes the write after a delivery fail. The trigger fires for a row that is updated, which is
  // why customer a is inserted below.
  db.exec(
    "CREATE TRIGGER full BEFORE UPDATE OF synced_at ON customers BEGIN SELECT RAISE(ABORT, 'disk full'); END",
  );
  db.exec(
    "INSERT INTO customers (id, name, phone, dues_balance, updated_at) VALUES ('a', 'Asha', '98', '0.00', '')",
  );
  // The error leaves the drain and the transaction is rolled back, so a stays marked as sending.
  // The next drain finds that no one in this process is sending it, and queues it again.
  await expect(drain()).rejects.toThrow("disk full");
  db.exec("DROP TRIGGER full");
  await drain();
  expect([sent, states()]).toEqual([["a", "a"], { a: "done" }]);
});

test("what was on its way when the process ended goes again, and a reconnect ends every rest", async () => {
  const { db, answers, drain, states } = openOutbox("a", "b");
  answers.b = failed;
  await drain();
  // Puts back the mark that a process leaves when it ends in the middle of a sending.
  db.exec("UPDATE outbox SET status = 'sending' WHERE entity_id = 'a'");
  // One entry each: a returns to the queue, and b loses its rest, so the drain below sends both
  // without a wait.
  expect([recoverInterrupted(db), clearTransportBackoff(db)]).toEqual([1, 1]);
  answers.b = delivered;
  await drain();
  expect(states()).toEqual({ a: "done", b: "done" });
});

test("what a newer version has queued goes as well, and holds up nothing", async () => {
  const { db, drain, sent, states } = openOutbox("a", "b");
  // Renamed only after queueing, so the drain meets a table name that the queueing code here did
  // not write.
  db.exec("UPDATE outbox SET entity_table = 'gift_cards' WHERE entity_id = 'a'");
  await drain();
  expect([sent, states()]).toEqual([["a", "b"], { a: "done", b: "done" }]);
});
