import { cups } from "./cups.ts";
import { run, start } from "./run.ts";
import type { System } from "./system.ts";

const ALERT = [
  "on run argv",
  "display alert (item 1 of argv) message (item 2 of argv) as critical",
  "end run",
];

export const mac: System = {
  desktop: {
    openExternal: (url) => start("open", url),
    revealFile: (path) => start("open", "-R", path),
    async showErrorBox(title, message) {
      await run("osascript", [...ALERT.flatMap((line) => ["-e", line]), title, message]);
    },
  },
  printQueue: cups,
  async machineId() {
    const { output } = await run("ioreg", ["-rd1", "-c", "IOPlatformExpertDevice"]);
    return /"IOPlatformUUID" = "([^"]+)"/.exec(output)?.[1] ?? null;
  },
};
