/*
 * Tries the query client's defaults, `readForWork` and `readAgain` against a real react-query
 * cache. Answers are queued in arrays and taken with `shift`, so each result shows which reading
 * it came from, and the tests steer when a reading ends.
 */
import { MutationObserver, onlineManager, QueryObserver } from "@tanstack/react-query";
import { expect, onTestFinished, test } from "vitest";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { createQueryClient, readForWork } from "./query-client.ts";
import { readAgain } from "./read-again.ts";

test("an offline page runs its reads and its saves at once, so that the counter's own copy can answer", async () => {
  // `onlineManager` is shared by all tests of this module, so it is set back even if this one
  // fails.
  onlineManager.setOnline(false);
  onTestFinished(() => onlineManager.setOnline(true));
  const client = createQueryClient();
  const answer = () => Promise.resolve("counter");
  // With react-query's usual network mode both calls would pause while offline, and these awaits
  // would never end.
  expect(await client.fetchQuery({ queryKey: ["bill"], queryFn: answer })).toBe("counter");
  expect(await new MutationObserver(client, { mutationFn: answer }).mutate()).toBe("counter");
});

test("goods that were scanned while another branch came into view are read for that branch", async () => {
  const client = createQueryClient();
  const branches = ["before", "now"];
  // The first reading never ends by itself; only being cancelled gets `readForWork` past it.
  const queryFn = async () => {
    const branch = branches.shift();
    if (branch === "before") await new Promise(() => {});
    return branch;
  };
  const scanned = readForWork(client, { queryKey: ["items", "scan", "101"], queryFn });
  // The reset ends the hanging read with a `CancelledError`, upon which `readForWork` asks again
  // and takes "now" from the queue.
  await client.resetQueries();
  expect(await scanned).toBe("now");
});

test("a list that could not be read is asked anew as soon as something was saved", async () => {
  const client = createQueryClient();
  const answers = [Promise.reject(new Error("none are held")), Promise.resolve("one")];
  const list = { queryKey: ["estimates"], queryFn: () => answers.shift(), retry: false };
  const look = () =>
    new Promise((seen) => {
      // Unsubscribes at the first settled result, which leaves the query out of view. `readAgain`
      // forgets only failures of that kind.
      const stop = new QueryObserver(client, list).subscribe(({ status, data }) => {
        if (status === "pending") return;
        stop();
        seen(data);
      });
    });
  expect(await look()).toBeUndefined();
  await readAgain(client);
  expect(await look()).toBe("one");
});

test("a list that was still being read when something was saved is read once more", async () => {
  const client = createQueryClient();
  const { wait, letGo } = heldBack();
  const answers = [wait.then(() => "before"), Promise.resolve("after")];
  const dues = new QueryObserver(client, { queryKey: ["dues"], queryFn: () => answers.shift() });
  onTestFinished(dues.subscribe(() => {}));
  // Not awaited: it waits for the reading that is held back, which ends only with `letGo` below.
  void readAgain(client);
  // The mark has to be there before "before" arrives. That answer clears it again, so without the
  // repetition the old list would count as new.
  await expect.poll(() => client.getQueryState(["dues"])?.isInvalidated).toBe(true);
  letGo();
  await expect.poll(() => dues.getCurrentResult().data).toBe("after");
});
