// Brings a fresh machine to where everything runs. Plain JavaScript: it runs before any package is installed.
import { execFileSync, spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { copyFileSync, existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join, resolve } from "node:path";

export const root = resolve(import.meta.dirname, "..");
/**
 * Holds the lock file's hash and the Node version of the last finished run. It lies in
 * node_modules, so deleting that folder also makes the next run start over.
 */
const stamp = join(root, "node_modules", ".tobrenk-setup");
const sqliteBinary = join(root, "node_modules/better-sqlite3/build/Release/better_sqlite3.node");
/**
 * Only here are system packages installed without asking: Linux, as root, with apt-get at hand.
 * Windows has no getuid, hence the optional call.
 */
const debianRoot = process.platform === "linux" && process.getuid?.() === 0 && existsSync("/usr/bin/apt-get");

function fail(sentence) {
  console.error(sentence);
  process.exit(1);
}

/**
 * True for exit code 0 alone: a command that cannot be started has the status null and counts as
 * failed. The options come last, so a caller can replace the output settings.
 */
function run(command, args, options = {}) {
  const done = spawnSync(command, args, {
    cwd: root,
    stdio: "inherit",
    shell: process.platform === "win32",
    ...options,
  });
  return done.status === 0;
}

function aptInstall(...packages) {
  const quiet = {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  };
  return (
    run("apt-get", ["update", "-qq"], quiet) && run("apt-get", ["install", "-y", "-qq", ...packages], quiet)
  );
}

function has(command) {
  return spawnSync(command, ["--version"], { stdio: "ignore" }).status === 0;
}

const TEST_TOOLS = [
  { tried: "Printing", file: "/usr/sbin/cupsd", packages: ["cups-daemon", "cups-client"] },
  { tried: "The text of printed sheets", file: "/usr/bin/pdftotext", packages: ["poppler-utils"] },
  { tried: "The counter on Windows", file: "/usr/bin/wine", packages: ["wine", "wine64"] },
];

/** What some tests need beyond the counter itself. Only a build machine gets it unasked: wine takes 700 MB. */
export function setUpTestTools() {
  // Looked up afresh on each call, so that after an install only the tools still absent are
  // reported.
  const missing = () => TEST_TOOLS.filter(({ file }) => !existsSync(file));
  const packages = missing().flatMap((tool) => tool.packages);
  if (process.env.CI && debianRoot && packages.length) {
    console.log(`Installing ${packages.join(", ")} …`);
    aptInstall("--no-install-recommends", ...packages);
  }
  for (const { tried, packages } of missing()) {
    console.log(`${tried}: not tested here, for want of ${packages.join(" and ")}.`);
  }
}

/** Compiling SQLite takes a minute; the result is kept outside the clone for the next one. */
function buildSqlite() {
  const { version } = JSON.parse(
    readFileSync(join(root, "node_modules/better-sqlite3/package.json"), "utf8"),
  );
  // A compiled module loads only in a Node with the same module number, on the same system and
  // processor, so all of these stand in the name beside the package version.
  const name = `better_sqlite3-${version}-${process.versions.modules}-${process.platform}-${process.arch}.node`;
  const kept = join(homedir(), ".cache", "tobrenk", name);
  mkdirSync(dirname(sqliteBinary), { recursive: true });
  if (existsSync(kept)) {
    copyFileSync(kept, sqliteBinary);
    // A kept copy that does not load here is passed over, and the new build takes its place in the
    // cache.
    if (sqliteWorks()) return;
  }
  console.log("Preparing SQLite: a minute or two where it has to be compiled …");
  const hasCompiler = () => has("g++") && has("make") && has("python3");
  if (debianRoot && !hasCompiler()) aptInstall("build-essential", "python3");
  // For /usr/local/bin/node this is /usr/local. If Node's headers lie there, the build is pointed
  // to them and need not download any.
  const nodeDir = dirname(dirname(process.execPath));
  const headers = existsSync(join(nodeDir, "include/node/node.h")) ? { npm_config_nodedir: nodeDir } : {};
  // Without a compiler it can only be fetched ready; what npm then says of its failure helps nobody.
  const stdio = hasCompiler() ? "inherit" : "ignore";
  run("npm", ["rebuild", "better-sqlite3"], { stdio, env: { ...process.env, ...headers } });
  // Whether npm succeeded is not asked; what counts is that a database opens. Only then is the
  // file copied to the cache.
  if (!sqliteWorks()) {
    fail("SQLite could not be built: install a C++ compiler, make and Python 3, then run the command again.");
  }
  mkdirSync(dirname(kept), { recursive: true });
  copyFileSync(sqliteBinary, kept);
}

function sqliteWorks() {
  // Opening a database loads the compiled file, which requiring the package alone would not prove.
  // In a process of its own, a crash does not end the setup.
  const probe = "new (require('better-sqlite3'))(':memory:').close()";
  return spawnSync(process.execPath, ["-e", probe], { cwd: root, stdio: "ignore" }).status === 0;
}

function browserPath() {
  // The search is TypeScript and needs tsx, so this works only once the packages are installed. No
  // browser gives an empty line, which counts as false.
  const probe = `import("./shell/system/find-browser.ts").then(({ findBrowser }) => console.log(findBrowser() ?? ""))`;
  return execFileSync(process.execPath, ["--import", "tsx", "-e", probe], {
    cwd: root,
    encoding: "utf8",
  }).trim();
}

function ensureBrowser() {
  if (browserPath()) return;
  if (debianRoot) {
    console.log("Installing Chromium …");
    aptInstall("chromium");
  }
  if (!browserPath()) {
    const command = { darwin: "brew install --cask chromium", win32: "winget install Google.Chrome" }[
      process.platform
    ];
    fail(
      `Tobrenk needs Chromium, Chrome or Edge: install it with \`${command ?? "sudo apt install chromium"}\`.`,
    );
  }
}

/** Every package of the lock file stands in its place; those for other systems may be missing. */
function packagesInstalled() {
  const packagesOf = (file) => JSON.parse(readFileSync(join(root, file), "utf8")).packages;
  try {
    // npm's own record of what it put into node_modules. If it is missing or unreadable, the catch
    // below answers that the packages are not installed.
    const installed = packagesOf("node_modules/.package-lock.json");
    return Object.entries(packagesOf("package-lock.json")).every(
      ([path, { version, optional }]) =>
        path === "" || (installed[path] ? installed[path].version === version : optional),
    );
  } catch {
    return false;
  }
}

/**
 * This folder is the lock: creating it fails if it exists, so only one of two runs succeeds.
 */
const turn = join(root, ".cache", "setting-up");
const LONGEST_TURN_MS = 15 * 60_000;

/** Two runs that install at once would leave half a folder each. */
function takeTurn() {
  // The parent must exist first, or creating the lock would fail on every round and the loop would
  // not end.
  mkdirSync(dirname(turn), { recursive: true });
  for (;;) {
    try {
      mkdirSync(turn);
      // Also runs after process.exit, so a run that ends in fail gives up its turn.
      process.on("exit", () => rmSync(turn, { recursive: true, force: true }));
      return;
    } catch {
      // If the other run removed the folder in the meantime, its age counts as zero and the next
      // round tries again.
      const begun = statSync(turn, { throwIfNoEntry: false })?.mtimeMs ?? Date.now();
      if (Date.now() - begun > LONGEST_TURN_MS) rmSync(turn, { recursive: true, force: true });
      // Sleeps for half a second without keeping the processor busy: nothing ever wakes this wait,
      // so it runs to its timeout.
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 500);
    }
  }
}

export function setUp() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  // SQLite comes ready for Windows from Node 22 on; before, it would have to be compiled there.
  const [oldest, oldestMinor] = process.platform === "win32" ? [22, 12] : [20, 19];
  // On Linux 20.18 is refused, while 20.19 and 22.0 pass; on Windows 22.11 is refused.
  if (major < oldest || (major === oldest && minor < oldestMinor)) {
    fail(
      `Tobrenk needs Node ${oldest}.${oldestMinor} or newer on this computer; this is ${process.version}.`,
    );
  }
  const lock = createHash("sha256")
    .update(readFileSync(join(root, "package-lock.json")))
    .digest("hex");
  const wanted = `${lock} ${process.version}`;
  const done = () => existsSync(stamp) && readFileSync(stamp, "utf8") === wanted;
  if (done()) return;
  takeTurn();
  // Asked again, since another run may have finished everything while this one waited for its
  // turn.
  if (done()) return;
  if (!packagesInstalled()) {
    console.log("Installing packages …");
    const patience = ["--fetch-retries=1", "--fetch-retry-mintimeout=2000"];
    if (!run("npm", ["ci", "--ignore-scripts", "--no-audit", "--no-fund", ...patience])) {
      fail("The packages could not be installed: check the network connection and run the command again.");
    }
  }
  // After the packages, whose tsx it needs. SQLite comes next because --ignore-scripts left it
  // without its compiled file.
  ensureBrowser();
  if (!sqliteWorks()) buildSqlite();
  // Written last, so that a run broken off earlier is not taken for finished.
  writeFileSync(stamp, wanted);
  rmSync(turn, { recursive: true, force: true });
}
