// npm run bench [NAME …]: one line a measurement; ends with 1 when a budget is passed.
import { spawn, spawnSync } from "node:child_process";
import { join } from "node:path";
import { root, setUp } from "./setup.mjs";

setUp();

const build = ["--import", "tsx", join(root, "dev/build.ts"), "--quiet"];
if (spawnSync(process.execPath, build, { cwd: root, stdio: "inherit" }).status !== 0) process.exit(1);

const args = ["--import", "tsx", join(root, "bench/run.ts"), ...process.argv.slice(2)];
spawn(process.execPath, args, { cwd: root, stdio: "inherit" }).on("exit", (code) => process.exit(code ?? 1));
