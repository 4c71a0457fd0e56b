// npm test: types, lint, unit, page and whole-application tests; with paths, those of what lies there.
import { spawnSync } from "node:child_process";
import { relative, resolve } from "node:path";
import { root, setUp, setUpTestTools } from "./setup.mjs";

setUp();
setUpTestTools();

const paths = process.argv.slice(2).map((path) => relative(root, resolve(path)).replaceAll("\\", "/"));
const failed = [];

function run(title, command, args, { filter } = {}) {
  const started = Date.now();
  const done = spawnSync(command, args, {
    cwd: root,
    encoding: "utf8",
    stdio: filter ? ["ignore", "pipe", "pipe"] : "inherit",
    // On Windows npx is a script, which only a shell runs; a path with blanks would not survive that.
    shell: process.platform === "win32" && command === "npx",
    maxBuffer: 64 * 1024 * 1024,
  });
  let good = done.status === 0;
  if (filter) {
    const lines = filter(`${done.stdout}${done.stderr}`.split("\n"));
    good = lines.length === 0;
    if (!good) console.log(lines.join("\n"));
  }
  console.log(`${good ? "✓" : "✗"} ${title} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (!good) failed.push(title);
}

// The page is built only for tests that run the whole application.
const needsPage = paths.length === 0 || paths.some((path) => path.startsWith("tests"));
const below = (line) => paths.some((path) => line.startsWith(path));

// Several runs go side by side: one with paths keeps no build information of its own.
run("types", "npx", ["tsc", "-b", "--pretty", "false"], {
  filter: (lines) => {
    const errors = lines.filter((line) => /error TS\d+/.test(line));
    return paths.length ? errors.filter(below) : errors;
  },
});
run("lint", "npx", [
  "biome",
  "check",
  "--error-on-warnings",
  "--max-diagnostics=60",
  ...(paths.length ? paths : ["."]),
]);
run("build", process.execPath, [
  "--import",
  "tsx",
  "dev/build.ts",
  "--quiet",
  ...(needsPage ? [] : ["--scripts-only"]),
]);
if (paths.length === 0 && failed.length) {
  console.log(`Not passed: ${failed.join(", ")}`);
  process.exit(1);
}
run("tests", "npx", ["vitest", "run", ...paths]);

if (failed.length) {
  console.log(`Not passed: ${failed.join(", ")}`);
  process.exit(1);
}
