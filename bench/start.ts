/*
 * Times the counter from the launch of its process to its first output, against a bare browser
 * window that loads the same page from a plain HTTP server. Each round takes the window first and
 * then the counter, and the medians of the rounds after the first are compared. The window's time
 * ends when its page requests /drawn, so the server and the timer share one callback that is set
 * anew for every window. Both sides read what stands in dist and nothing here builds it, so the
 * build has to come first.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { startShopServer } from "#dev/shop-server/server.ts";
import { serveRendererAsset } from "#main/server/scheme.ts";
import { API_PATH_PREFIX } from "#main/server/where.ts";
import { LIVE_RELOAD_FLAGS, WINDOW } from "#main/window.ts";
import { startBrowser } from "#shell/pipe/browser.ts";
import { type Measurement, median } from "./measurement.ts";

const ROUNDS = 7;
/**
 * The limit itself still passes: with a bare window of 400 ms the counter may take up to 800 ms.
 */
const MOST_TIMES_BARE = 2;
const root = resolve(import.meta.dirname, "..");
const rendererDir = join(root, "dist/renderer");

/** Tells the server as soon as the first words are painted, which is what the counter's own check waits for too. */
const REPORT = `<script>
new PerformanceObserver((paints) => {
  if (paints.getEntriesByName("first-contentful-paint").length) fetch("/drawn");
}).observe({ type: "paint", buffered: true });
</script>`;

const NEW_COUNTER = {
  ...{ enrolled: false, deviceId: null, tenantId: null, seriesCode: null, displayName: null, branchId: null },
  sync: { phase: "idle", error: null, outbox: { pending: 0, quarantined: 0, oldestPendingAt: null } },
};

/** Without its bridge the page would show only that it cannot work. This one answers at once, as for a new counter. */
const bridge = () => `<head><script>
const answers = ${JSON.stringify({ [IPC_CHANNELS.deviceState]: NEW_COUNTER, [IPC_CHANNELS.authListUsers]: [] })};
${readFileSync(join(root, "dist/page-scripts/bridge.js"), "utf8")}
window.tobrenk = tobrenkBridge({ invoke: async (channel) => answers[channel] ?? null, send() {}, subscribe: () => () => {} });
</script>`;

/** The same page from a plain server on this computer, where nobody is signed in. */
async function servePlainly() {
  // Does nothing until nextDrawn puts a promise's resolver here, so a report for which nobody
  // waits is simply dropped.
  let drawn = () => {};
  const signedOut = JSON.stringify({ success: false, error: { code: "UNAUTHORIZED", message: "Sign in" } });
  const server = createServer(async ({ url = "/" }, reply) => {
    if (url === "/drawn") drawn();
    // The report gets the same refusal as the API calls; the page's script does not look at the
    // answer.
    if (url === "/drawn" || url.startsWith(API_PATH_PREFIX)) {
      return reply.writeHead(401, { "content-type": "application/json" }).end(signedOut);
    }
    // The host only makes the relative address parseable. Just the path goes on, without any
    // query.
    const { status, headers, body } = await serveRendererAsset(
      new URL(url, "http://page").pathname,
      rendererDir,
    );
    const isPage = headers["content-type"]?.startsWith("text/html");
    // The bridge is passed to replace as a function, so its text goes in literally; in a plain
    // string, a sequence such as $& within the script would be expanded.
    const html = () =>
      readFileSync(join(rendererDir, "index.html"), "utf8").replace("<head>", bridge) + REPORT;
    const text = isPage ? html() : body;
    reply.writeHead(status, { "content-type": headers["content-type"] }).end(text);
  });
  // Port 0 lets the system choose a free port, which can be read only once the server listens.
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${port}/`,
    // Each call takes the place of the one before it, whose promise then stays open if it has not
    // been kept yet. So one window at a time.
    nextDrawn: () =>
      new Promise<void>((done) => {
        drawn = done;
      }),
    close: () => server.close(),
  };
}

async function bareWindow(page: Awaited<ReturnType<typeof servePlainly>>, profileDir: string) {
  // Taken before the browser starts, since a report that came before the resolver was in place
  // would be lost and the wait would not end.
  const isDrawn = page.nextDrawn();
  const start = performance.now();
  const size = `--window-size=${WINDOW.width},${WINDOW.height}`;
  const browser = startBrowser({
    profileDir,
    headless: true,
    flags: [...LIVE_RELOAD_FLAGS, `--app=${page.url}`, size],
  });
  await isDrawn;
  // Read before the browser is closed, so that closing does not count.
  const taken = performance.now() - start;
  await browser.close();
  return taken;
}

/**
 * Gives the milliseconds until the counter's first output on stdout. The exit code decides
 * afterwards whether that start counts at all.
 */
async function counter(userDataDir: string, shop: string) {
  const start = performance.now();
  const args = [join(root, "dist/main/start.js"), "--check", `--user-data-dir=${userDataDir}`];
  const started = spawn(process.execPath, args, {
    stdio: ["ignore", "pipe", "ignore"],
    // A build machine's own certificates, which no shop's computer has, would take Node longer than its whole start.
    env: { ...process.env, NODE_EXTRA_CA_CERTS: undefined, TOBRENK_SERVER_HOST_ORIGIN: shop },
  });
  // Listened for from the beginning: an exit that happened before the listener was there would be
  // missed, and the second wait below would hang.
  const ended = once(started, "exit");
  // If the process ends without a word, the exit wins the race and the line holds its exit code
  // instead of output; this keeps a failed start from waiting forever.
  const [line] = await Promise.race([once(started.stdout, "data"), ended]);
  const taken = performance.now() - start;
  // The exit code is set only now. Waiting also keeps this process out of the next round's time.
  await ended;
  if (started.exitCode !== 0) throw new Error(`The counter did not start. ${line}`);
  return taken;
}

/** In turn, so that whatever else the computer does falls on both; the first start of each makes its folder. */
export async function run(): Promise<Measurement[]> {
  const folder = mkdtempSync(join(tmpdir(), "tobrenk-bench-"));
  const shop = await startShopServer();
  const page = await servePlainly();
  const values: number[] = [];
  const baselines: number[] = [];
  // Counts from 0 to 7 inclusive, which makes eight pairs: one to create the folders and seven to
  // be measured.
  for (let round = 0; round <= ROUNDS; round += 1) {
    baselines.push(await bareWindow(page, join(folder, "bare")));
    values.push(await counter(join(folder, "counter"), shop.origin));
  }
  page.close();
  await shop.close();
  // Files may stay busy for a moment after their process has ended, so the removal is tried again
  // before it fails.
  rmSync(folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
  const value = median(values.slice(1));
  const baseline = median(baselines.slice(1));
  return [
    {
      name: "start to first screen",
      value,
      baseline,
      unit: "ms",
      budget: `at most ${MOST_TIMES_BARE}× a bare browser window with the same page`,
      passed: value <= MOST_TIMES_BARE * baseline,
    },
  ];
}
