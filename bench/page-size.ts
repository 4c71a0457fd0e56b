import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { brotliCompressSync } from "node:zlib";
import type { Measurement } from "./measurement.ts";

const MOST_KB = 400;
const assets = resolve(import.meta.dirname, "../dist/renderer/assets");

/** What the browser fetches with a script: those that it imports by name, and theirs. */
function scriptsBehind(files: Iterable<string>): Set<string> {
  const found = new Set(files);
  for (const file of found) {
    const text = readFileSync(join(assets, file), "utf8");
    for (const [, imported = ""] of text.matchAll(/(?:\bfrom|\bimport)\s*["']\.\/([^"']+\.js)["']/g)) {
      found.add(imported);
    }
  }
  return found;
}

const kilobytes = (files: Set<string>, size: (script: Buffer) => number) =>
  [...files].reduce((sum, file) => sum + size(readFileSync(join(assets, file))), 0) / 1000;

/** What a counter loads before its first bill: the frame, the texts and the billing screen. The baseline is uncompressed. */
export async function run(): Promise<Measurement[]> {
  if (!existsSync(assets)) throw new Error('The page is not built. "npm test" builds it.');
  const page = readFileSync(join(assets, "../index.html"), "utf8");
  const entries = [...page.matchAll(/(?:src|href)="\/assets\/([^"]+\.js)"/g)].map(([, file = ""]) => file);
  const billing = readdirSync(assets).filter((file) => /^pos-screen-.*\.js$/.test(file));
  if (!entries.length || !billing.length) throw new Error("The page or its billing screen was not found.");

  const scripts = scriptsBehind([...entries, ...billing]);
  const value = kilobytes(scripts, (script) => brotliCompressSync(script).length);
  return [
    {
      name: "script before the first bill, brotli",
      value,
      baseline: kilobytes(scripts, (script) => script.length),
      unit: "KB",
      budget: `under ${MOST_KB} KB`,
      passed: value < MOST_KB,
    },
  ];
}
