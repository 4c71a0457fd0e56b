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
for (const signal of ["SIGINT", "SIGTERM"]) process.on(signal, () => child.kill(signal));
child.on("exit", (code, signal) => process.exit(signal ? 1 : (code ?? 1)));
