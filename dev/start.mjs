// npm start: sets up what is missing, builds, starts the practice shop and opens the counter on it.
import { spawn } from "node:child_process";
import { join } from "node:path";
import { root, setUp } from "./setup.mjs";

setUp();

const args = process.argv.slice(2);
const script = args.includes("--gallery") ? "dev/gallery/serve.mjs" : "dev/start.ts";
const child = spawn(process.execPath, ["--import", "tsx", join(root, script), ...args], {
  cwd: root,
  stdio: "inherit",
});
// On Windows the console has told the child already, and a signal would end it unasked.
const passOn = (signal) => process.platform !== "win32" && child.kill(signal);
for (const signal of ["SIGINT", "SIGTERM"]) process.on(signal, passOn);
child.on("exit", (code, signal) => process.exit(signal ? 1 : (code ?? 1)));
