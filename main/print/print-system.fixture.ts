import { execFileSync, spawn } from "node:child_process";
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { onTestFinished, vi } from "vitest";

const DAEMON = "/usr/sbin/cupsd";
export const hasPrintSystem = existsSync(DAEMON) && existsSync("/usr/lib/cups/daemon");

/** A print system of its own with one queue, "counter", which writes each job to a folder. */
export async function startPrintSystem() {
  const root = mkdtempSync(join(tmpdir(), "tobrenk-cups-"));
  const at = (...path: string[]) => join(root, ...path);
  for (const folder of ["etc", "spool", "cache", "run", "tmp", "bin/backend", "jobs"]) {
    mkdirSync(at(folder), { recursive: true });
  }
  // Of the system's own programs only the one that starts a backend is needed.
  execFileSync("ln", ["-s", "/usr/lib/cups/daemon", at("bin/daemon")]);
  // Closed to others, it runs as the user who owns it; arguments: job, user, title, copies, options, file.
  writeFileSync(
    at("bin/backend/folder"),
    `#!/bin/sh\ncat \${6:+"$6"} > "${at("tmp")}/$1" && mv "${at("tmp")}/$1" "${at("jobs")}/$1-$4"\n`,
    { mode: 0o700 },
  );
  writeFileSync(
    at("etc/printers.conf"),
    "<DefaultPrinter counter>\nInfo Front counter\nDeviceURI folder:/jobs\nState Idle\nAccepting Yes\n</DefaultPrinter>\n",
  );
  writeFileSync(
    at("etc/cupsd.conf"),
    `Listen ${at("run/socket")}\nBrowsing No\nWebInterface No\n<Location />\nOrder allow,deny\nAllow all\n</Location>\n<Policy default>\n<Limit All>\nOrder allow,deny\nAllow all\n</Limit>\n</Policy>\n`,
  );
  const folders = { ServerRoot: "etc", ServerBin: "bin", RequestRoot: "spool", CacheDir: "cache" };
  const files = { StateDir: "run", TempDir: "tmp", AccessLog: "access", ErrorLog: "error", PageLog: "page" };
  writeFileSync(
    at("etc/cups-files.conf"),
    Object.entries({ ...folders, ...files })
      .map(([name, path]) => `${name} ${at(path)}\n`)
      .join(""),
  );

  const daemon = spawn(DAEMON, ["-f", "-c", at("etc/cupsd.conf"), "-s", at("etc/cups-files.conf")]);
  onTestFinished(async () => {
    const ended = new Promise((resolve) => daemon.once("exit", resolve));
    if (daemon.exitCode === null && daemon.kill()) await ended;
    vi.unstubAllEnvs();
    rmSync(root, { recursive: true, force: true });
  });
  vi.stubEnv("CUPS_SERVER", at("run/socket"));
  await vi.waitFor(() => execFileSync("lpstat", ["-e"], { stdio: "pipe" }), 10_000);

  return {
    /** The job's data and copies, as the printer gets them. */
    async nextJob() {
      const name = await vi.waitFor(() => {
        const [first] = readdirSync(at("jobs"));
        if (!first) throw new Error("Nothing has been printed.");
        return first;
      }, 10_000);
      const data = readFileSync(at("jobs", name));
      rmSync(at("jobs", name));
      return { data, copies: Number(name.split("-")[1]) };
    },
  };
}
