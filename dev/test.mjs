// npm test: types, lint, unit, page and whole-application tests; with paths, those of what lies there.
import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { relative, resolve } from "node:path";
import { root, setUp, setUpTestTools } from "./setup.mjs";

setUp();
setUpTestTools();

const paths = process.argv.slice(2).map((path) => relative(root, resolve(path)).replaceAll("\\", "/"));
const failed = [];
const failedTests = new Set();
// On Windows npx is a script, which only a shell runs; a path with blanks would not survive that.
const needsShell = process.platform === "win32";

function conclude(title, milliseconds, good) {
  console.log(`${good ? "✓" : "✗"} ${title} (${(milliseconds / 1000).toFixed(1)} s)`);
  if (!good) failed.push(title);
}

function endWhenFailed() {
  if (failed.length === 0) return;
  console.log(["", ...failedTests, `Not passed: ${failed.join(", ")}`].join("\n"));
  process.exit(1);
}

function run(title, command, args, { filter } = {}) {
  const started = Date.now();
  const done = spawnSync(command, args, {
    cwd: root,
    encoding: "utf8",
    stdio: filter ? ["ignore", "pipe", "pipe"] : "inherit",
    shell: needsShell && command === "npx",
    maxBuffer: 64 * 1024 * 1024,
  });
  let good = done.status === 0;
  if (filter) {
    const lines = filter(`${done.stdout}${done.stderr}`.split("\n"));
    good = lines.length === 0;
    if (!good) console.log(lines.join("\n"));
  }
  conclude(title, Date.now() - started, good);
}

/** Runs the tests of some projects. Beside another run it speaks after that one: two at once could not be read. */
async function runTests(title, projects, other) {
  const started = Date.now();
  const child = spawn("npx", ["vitest", "run", ...projects.map((name) => `--project=${name}`), ...paths], {
    cwd: root,
    stdio: ["ignore", "pipe", "pipe"],
    shell: needsShell,
    env: { ...process.env, ...(process.stdout.isTTY && { FORCE_COLOR: "1" }) },
  });
  let said = "";
  for (const stream of [child.stdout, child.stderr]) {
    stream.setEncoding("utf8").on("data", (text) => {
      said += text;
      if (!other) process.stdout.write(text);
    });
  }
  const [status] = await once(child, "close");
  const milliseconds = Date.now() - started;
  await other;
  if (other) process.stdout.write(said);
  for (const line of said.match(/^.* FAIL .*$/gm) ?? []) failedTests.add(line);
  conclude(title, milliseconds, status === 0);
}

const isApplication = (path) => path.startsWith("tests");
// The page is built only for tests that run the whole application.
const needsPage = paths.length === 0 || paths.some(isApplication);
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
if (paths.length === 0) endWhenFailed();

const hasOthers = paths.length === 0 || !paths.every(isApplication);
const others = hasOthers ? runTests("unit and page tests", ["node", "page"]) : undefined;
// At the same time: whole counters wait more than they work.
const application = needsPage ? runTests("application tests", ["app"], others) : undefined;
await Promise.all([others, application]);
endWhenFailed();
