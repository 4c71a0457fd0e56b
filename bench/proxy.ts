/*
 * Measures what the way through the page adds to a request to the shop server. The same path is
 * fetched 300 times straight from Node and then 300 times inside the page, one after another, and
 * the medians are compared by difference, not by ratio.
 */
import { Agent, get } from "node:http";
import { startCounter } from "../tests/counter.ts";
import { type Measurement, median } from "./measurement.ts";

const ROUNDS = 300;
const MOST_MORE_MS = 10;
const PATH = "/api/v1/discovery/hello";

/** Runs in the page as well. */
async function timeEach(rounds: number, path: string): Promise<number[]> {
  // evaluate sends only the source of this function to the page, so it may use its parameters and
  // what a browser offers, but no constant of this module.
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const start = performance.now();
    await (await fetch(path)).text();
    times.push(performance.now() - start);
  }
  return times;
}

async function timeDirect(origin: string): Promise<number[]> {
  // Keeps the connection open between requests, so that the baseline does not pay for a new one
  // each time.
  const agent = new Agent({ keepAlive: true });
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    const start = performance.now();
    await new Promise((resolve, reject) => {
      // The body must be drained, or end would never come.
      get(origin + PATH, { agent }, (reply) => reply.on("end", resolve).resume()).on("error", reject);
    });
    times.push(performance.now() - start);
  }
  agent.destroy();
  return times;
}

export async function run(): Promise<Measurement[]> {
  const counter = await startCounter();
  const baseline = median(await timeDirect(counter.shop.origin));
  const value = median(await counter.page.evaluate(timeEach, ROUNDS, PATH));
  await counter.close();
  return [
    {
      name: "a request of the page to the shop server",
      value,
      baseline,
      unit: "ms",
      budget: `at most ${MOST_MORE_MS} ms more than a direct one`,
      passed: value - baseline <= MOST_MORE_MS,
    },
  ];
}
