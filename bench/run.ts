/*
 * Runs the benchmarks named on the command line, or all of them, and prints a line for each
 * figure. Names are checked against the folder before anything runs. A missed budget does not stop
 * the rest, but makes the exit code 1.
 */
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Measurement } from "./measurement.ts";

/** Every other file here measures one thing and exports `run`. */
const SUPPORT = new Set(["run.ts", "measurement.ts"]);

const names = readdirSync(import.meta.dirname)
  .filter((file) => file.endsWith(".ts") && !SUPPORT.has(file))
  .map((file) => file.slice(0, -3));
const asked = process.argv.slice(2);
const unknown = asked.filter((name) => !names.includes(name));
if (unknown.length) {
  console.error(`No measurement is called ${unknown.join(", ")}. There are: ${names.join(", ")}.`);
  process.exit(1);
}

function line({ name, value, baseline, unit, budget, passed }: Measurement): string {
  const figure = (amount: number) => `${amount >= 100 ? amount.toFixed(0) : amount.toFixed(2)} ${unit}`;
  // A baseline of zero or NaN fails the comparison and shows a dash in place of a ratio.
  const ratio = baseline > 0 ? `${(value / baseline).toFixed(2)}×` : "–";
  return `${passed ? "✓" : "✗"} ${name.padEnd(44)} ${figure(value).padStart(12)}  baseline ${figure(baseline).padStart(12)}  ${ratio.padStart(8)}  budget ${budget}`;
}

let missed = 0;
for (const name of asked.length ? asked : names) {
  // Loaded and awaited one at a time, so that no two benchmarks disturb each other. import needs a
  // file URL because a Windows path would be read as one with a scheme.
  const { run } = (await import(pathToFileURL(join(import.meta.dirname, `${name}.ts`)).href)) as {
    run: () => Promise<Measurement[]>;
  };
  for (const measurement of await run()) {
    console.log(line(measurement));
    if (!measurement.passed) missed += 1;
  }
}
process.exit(missed ? 1 : 0);
