import { execFileSync, spawn } from "node:child_process";
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { onTestFinished, vi } from "vitest";
import { testFolder } from "../test-folder.fixture.ts";

const DAEMON = "/usr/sbin/cupsd";
const PROGRAMS = "/usr/lib/cups/daemon";
export const hasPrintSystem = existsSync(DAEMON) && existsSync(PROGRAMS);

/** A print system of its own with two queues, "counter" (the default) and "roll", which keep what they print. */
export async function startPrintSystem() {
  const root = testFolder();
  const at = (...path: string[]) => join(root, ...path);
  for (const folder of ["etc", "spool", "cache", "run", "tmp", "bin/backend", "jobs/counter", "jobs/roll"]) {
    mkdirSync(at(folder), { recursive: true });
  }
  // Of the system's own programs only the one that starts a backend is needed.
  symlinkSync(PROGRAMS, at("bin/daemon"));
  // Closed to others, it runs as the user who owns it; arguments: job, user, title, copies, options, file.
  writeFileSync(
    at("bin/backend/folder"),
    `#!/bin/sh
while [ -e "${at("unplugged")}" ]; do echo "INFO: Waiting for printer to become available." >&2; sleep 0.1; done
cat \${6:+"$6"} > "${at("tmp")}/$1" && mv "${at("tmp")}/$1" "${at("jobs")}/$PRINTER/$1-$4"\n`,
    { mode: 0o700 },
  );
  const queue = "DeviceURI folder:/jobs\nState Idle\nAccepting Yes";
  writeFileSync(
    at("etc/printers.conf"),
    `<DefaultPrinter counter>\nInfo Front counter\n${queue}\n</DefaultPrinter>\n<Printer roll>\n${queue}\n</Printer>\n`,
  );
  const open = "Order allow,deny\nAllow all";
  writeFileSync(
    at("etc/cupsd.conf"),
    `Listen ${at("run/socket")}\nBrowsing No\nWebInterface No\n<Location />\n${open}\n</Location>\n` +
      `<Policy default>\n<Limit All>\n${open}\n</Limit>\n</Policy>\n`,
  );
  const folders = { ServerRoot: "etc", ServerBin: "bin", RequestRoot: "spool", CacheDir: "cache" };
  const files = { StateDir: "run", TempDir: "tmp", AccessLog: "access", ErrorLog: "error", PageLog: "page" };
  const places = Object.entries({ ...folders, ...files }).map(([name, path]) => `${name} ${at(path)}\n`);
  writeFileSync(at("etc/cups-files.conf"), places.join(""));

  const daemon = spawn(DAEMON, ["-f", "-c", at("etc/cupsd.conf"), "-s", at("etc/cups-files.conf")], {
    stdio: "ignore",
  });
  const ended = new Promise((resolve) => daemon.once("exit", resolve));
  vi.stubEnv("CUPS_SERVER", at("run/socket"));
  async function stop() {
    daemon.kill();
    await ended;
  }
  onTestFinished(async () => {
    vi.unstubAllEnvs();
    await stop();
  });
  const isRunning = () => execFileSync("lpstat", ["-r"], { encoding: "utf8" }).includes("is running");
  await vi.waitUntil(isRunning, 10_000);

  return {
    stop,
    /** As somebody does who changes the roll; what is sent meanwhile lies in the queue. */
    pause: (printer: string) => execFileSync("cupsdisable", [printer]),
    /** The next job waits for the cable, and the queue says so. */
    unplug: () => writeFileSync(at("unplugged"), ""),
    plugIn: () => rmSync(at("unplugged")),
    saysItWaits: (printer: string) =>
      vi.waitUntil(
        () => execFileSync("lpstat", ["-p", printer], { encoding: "utf8" }).includes("Waiting for"),
        10_000,
      ),
    /** The job's data and copies, as the printer gets them. */
    async nextJob(printer = "counter") {
      const name = await vi.waitFor(() => {
        const [first] = readdirSync(at("jobs", printer));
        if (!first) throw new Error("Nothing has been printed.");
        return first;
      }, 10_000);
      const data = readFileSync(at("jobs", printer, name));
      rmSync(at("jobs", printer, name));
      return { data, copies: Number(name.split("-")[1]) };
    },
  };
}
