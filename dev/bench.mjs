// npm run bench [NAME …]: one line a measurement; ends with 1 when a budget is passed.
import { spawn } from "node:child_process";
import { join } from "node:path";
import { root, setUp } from "./setup.mjs";

setUp();

const args = ["--import", "tsx", join(root, "bench/run.ts"), ...process.argv.slice(2)];
spawn(process.execPath, args, { cwd: root, stdio: "inherit" }).on("exit", (code) => process.exit(code ?? 1));
