import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import type { ReportedReply } from "#main/server/api.ts";
import { drainOutbox } from "./drain.ts";
import {
  clearTransportBackoff,
  enqueue,
  outboxStats,
  pendingEntryFor,
  recoverInterrupted,
  releaseGivenUp,
} from "./outbox.ts";

type Answer = ReportedReply | "unreachable";
const delivered: Answer = { status: 200, code: null, message: null, data: {} };
const failed: Answer = { status: 500, code: null, message: null, data: null };
const refused: Answer = { status: 500, code: "CONFLICT", message: "Used", data: null };

/** An outbox of documents named by a letter, each waiting for the one behind the colon: "b:a". */
function openOutbox(...documents: string[]) {
  const db = temporaryMirror();
  let now = new Date("2026-07-14T09:00:00Z");
  let isReachable = false;
  const answers: Record<string, Answer> = {};
  const sent: string[] = [];
  const add = (document: string) => {
    const [id = "", parent] = document.split(":");
    const dependsOn = pendingEntryFor(db, "bills", parent);
    enqueue(
      db,
      { url: "/bills", table: "bills", document: { id, idempotencyKey: randomUUID() }, dependsOn },
      now,
    );
  };
  documents.forEach(add);
  const drain = () =>
    drainOutbox(db, {
      now: () => now,
      isReachable: async () => isReachable,
      send: async ({ entityId }) => {
        const answer = answers[entityId ?? ""] ?? delivered;
        sent.push(entityId ?? "");
        await new Promise(setImmediate);
        if (answer === "unreachable") throw new Error("no route");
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
  expect(await drain()).toEqual({ sent: 1, quarantined: 0, deferred: 3, offline: false });
  expect(sent).toEqual(["a", "c"]);
  expect(states()).toEqual({ a: "pending", b: "pending", c: "done", d: "pending" });
});

test("two drains side by side send each document once", async () => {
  const { drain, sent } = openOutbox("a", "b", "c", "d");
  const results = await Promise.all([drain(), drain()]);
  expect(sent.toSorted()).toEqual(["a", "b", "c", "d"]);
  expect(results.map((result) => result.sent)).toEqual([2, 2]);
});

test("a server that is gone ends the drain and counts against nothing", async () => {
  const { answers, drain, sent, states, error } = openOutbox("a", "b");
  answers.a = "unreachable";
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
  await drain();
  wait(-365 * 86_400);
  answers.a = delivered;
  await drain();
  expect([sent.slice(-2), states()]).toEqual([["a", "b"], { a: "done", b: "done", c: "done" }]);
});

test("a failing document rests longer each time, is given up with what waits for it, and goes in a later try", async () => {
  const { db, add, answers, drain, sent, states, wait, error } = openOutbox("a", "b:a", "c:b");
  answers.a = failed;
  for (const rest of [30, 60, 120, 240]) {
    await drain();
    wait(rest - 1);
    await drain();
    wait(1);
  }
  expect(sent).toHaveLength(4);
  await drain();
  expect(error("a")).toBe("gave up after 5 attempts — 500 UNKNOWN: no message");
  expect(states()).toEqual({ a: "quarantined", b: "quarantined", c: "quarantined" });
  expect(outboxStats(db)).toEqual({ pending: 0, quarantined: 3, oldestPendingAt: null });
  // A bill made now for a customer that was given up must wait for it too.
  add("d:a");
  await drain();

  answers.a = delivered;
  expect(releaseGivenUp(db)).toBe(4);
  await drain();
  expect([sent.slice(5), states()]).toEqual([
    ["a", "b", "c", "d"],
    { a: "done", b: "done", c: "done", d: "done" },
  ]);
});

test("a refusal that no retry can change is final, also for what waits for it", async () => {
  const { db, answers, drain, states, error } = openOutbox("a", "b:a", "c:b", "d");
  answers.a = refused;
  expect(await drain()).toMatchObject({ sent: 1, quarantined: 1 });
  expect([error("a"), error("c")]).toEqual([
    "500 CONFLICT: Used",
    expect.stringMatching(/^blocked by quarantined entry /),
  ]);
  expect(releaseGivenUp(db)).toBe(0);
  expect(states()).toEqual({ a: "quarantined", b: "quarantined", c: "quarantined", d: "done" });
});

test("what was on its way when the process ended goes again, and a reconnect ends every rest", async () => {
  const { db, answers, drain, states } = openOutbox("a", "b");
  answers.b = failed;
  await drain();
  db.exec("UPDATE outbox SET status = 'sending' WHERE entity_id = 'a'");
  expect([recoverInterrupted(db), clearTransportBackoff(db)]).toEqual([1, 1]);
  answers.b = delivered;
  await drain();
  expect(states()).toEqual({ a: "done", b: "done" });
});
