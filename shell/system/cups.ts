import type { PrintQueue, SystemPrinter } from "../types.ts";
import { run } from "./run.ts";

// A print server on the network may be gone.
const LIST_LIMIT_MS = 10_000;
const PRINT_LIMIT_MS = 60_000;

/** "Description:" stands below "printer NAME is …" in the long list. */
function readDescriptions(longList: string): Map<string, string> {
  const descriptions = new Map<string, string>();
  let printer = "";
  for (const line of longList.split("\n")) {
    printer = /^printer (\S+)/.exec(line)?.[1] ?? printer;
    const description = /^\s+Description: (.+)/.exec(line)?.[1];
    if (description) descriptions.set(printer, description.trim());
  }
  return descriptions;
}

// By their names queues know which tray holds them; many refuse a size in figures.
const SHEET_NAMES = new Map([
  ["148x210", "A5"],
  ["210x297", "A4"],
  ["215.9x279.4", "Letter"],
  ["215.9x355.6", "Legal"],
]);

/** The paper as a queue calls it. A document that lies across is turned by the queue. */
export function mediaName({ width, height }: { width: number; height: number }): string {
  const [short = 0, long = 0] = [width / 1000, height / 1000].sort((a, b) => a - b);
  return SHEET_NAMES.get(`${short}x${long}`) ?? `Custom.${width / 1000}x${height / 1000}mm`;
}

async function listPrinters(): Promise<SystemPrinter[]> {
  const [names, chosen, longList] = await Promise.all([
    run("lpstat", ["-e"], LIST_LIMIT_MS),
    run("lpstat", ["-d"], LIST_LIMIT_MS),
    run("lpstat", ["-l", "-p"], LIST_LIMIT_MS),
  ]);
  if (names.code !== 0) return [];
  const descriptions = readDescriptions(longList.output);
  // The words before it may be in a Mac's own language.
  const defaultName = /: (\S+)$/m.exec(chosen.output)?.[1];
  return names.output
    .split("\n")
    .filter(Boolean)
    .map((name) => ({ name, displayName: descriptions.get(name) ?? name, isDefault: name === defaultName }));
}

/** A queue takes jobs also while it stands still: they would all come out later. */
async function refuseWhileStopped(deviceName: string) {
  const { output } = await run("lpstat", ["-r", "-p", deviceName], LIST_LIMIT_MS);
  if (/^scheduler is not running/m.test(output)) throw new Error("print system stopped");
  if (/^printer \S+ disabled/m.test(output)) throw new Error(`printer paused: ${deviceName}`);
  // Its words stay behind a cancelled job: only one that is stuck there still says that the printer is off.
  if (/^printer \S+ now printing .*Waiting for printer to become available/ms.test(output)) {
    throw new Error(`printer off: ${deviceName}`);
  }
}

const print: PrintQueue["print"] = async (file, { deviceName, copies, raw = false, pageSize, shrinks }) => {
  const options = [
    ...["-d", deviceName, "-n", String(copies)],
    ...(raw ? ["-o", "raw"] : []),
    ...(pageSize ? ["-o", `media=${mediaName(pageSize)}`] : []),
    // Windows does so by itself.
    ...(shrinks ? ["-o", "fit-to-page"] : []),
  ];
  await refuseWhileStopped(deviceName);
  const { code, errors } = await run("lp", [...options, "--", file], PRINT_LIMIT_MS);
  if (code === 0) return;
  if (code === null) throw new Error("This computer has no print system (CUPS).");
  const words = errors.replace(/^lp: (Error - )?/, "").trim();
  throw new Error(/does not exist/.test(words) ? `printer not found: ${words}` : words);
};

export const cups: PrintQueue = { listPrinters, print };
