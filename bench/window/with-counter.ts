/*
 * Lends a freshly started counter to a piece of work and closes it afterwards, building the
 * program once per process.
 */
import { spawnSync } from "node:child_process";
import { resolve } from "node:path";
import type { ShopServerOptions } from "#dev/shop-server/server.ts";
import { type Counter, startCounter } from "../../tests/counter.ts";

let isBuilt = false;

function buildCounter() {
  if (isBuilt) return;
  const args = ["--import", "tsx", "dev/build.ts", "--quiet"];
  const cwd = resolve(import.meta.dirname, "../..");
  // A build killed by a signal has status null and counts as failed too. After a failure the next
  // call builds again.
  isBuilt = spawnSync(process.execPath, args, { cwd, stdio: "inherit" }).status === 0;
  if (!isBuilt) throw new Error("The counter cannot be built.");
}

/** The whole counter as it is in the source now, with its owner signed in. */
export async function withCounter<Result>(
  work: (counter: Counter) => Promise<Result>,
  shop?: ShopServerOptions,
  readyMs?: number,
): Promise<Result> {
  buildCounter();
  const counter = await startCounter({ shop });
  try {
    await counter.open("owner", readyMs);
    // Without this await, the counter would be closed while the work is still running.
    return await work(counter);
  } finally {
    await counter.close();
  }
}
