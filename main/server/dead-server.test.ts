/*
 * Checks that a dead server is told from a slow one, first through real requests and then on the
 * watch alone. The real requests go to local listeners with patience cut to milliseconds, or to a
 * script in a network of its own where packets can be dropped. The watch tests replace the clock
 * and script the outcome of each probe, so that the moment a request is given up can be checked to
 * the millisecond.
 */
import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { ENDLESS_PATIENCE, PATIENCE, watchForDeadServer } from "./dead-server.ts";
import { NeverSentError, sendHttp } from "./http.ts";
import { listen } from "./shop.fixture.ts";

const ownNetwork = ["--user", "--map-root-user", "--net"];
/**
 * A queue with room for no packet drops whatever is sent. Trying it once here shows whether this
 * machine permits it; where unshare or tc is missing or forbidden the status is not 0 and the test
 * is skipped.
 */
const canDropPackets =
  spawnSync("unshare", [...ownNetwork, "tc", "qdisc", "add", "dev", "lo", "root", "pfifo", "limit", "0"])
    .status === 0;

test.runIf(canDropPackets)(
  "a server that loses power ends the save, and holds up nobody until it is back",
  () => {
    const script = join(import.meta.dirname, "dropped-packets.fixture.ts");
    const run = spawnSync("unshare", [...ownNetwork, process.execPath, "--import", "tsx", script], {
      encoding: "utf8",
      timeout: 50_000,
    });
    const gone = "the server's computer does not answer";
    // Compared before the output is parsed, so a script that failed shows its own error and not a
    // JSON one.
    expect(run.stderr).toBe("");
    expect(JSON.parse(run.stdout)).toEqual(["saved", gone, gone, "the counter goes on", "saved", "back"]);
  },
);

test("a server that is slow but lives is waited for", async () => {
  const { origin } = await listen((_, reply) => {
    setTimeout(() => reply.end("at last"), 500);
  });
  // The reply takes ten times quietMs, so probes run meanwhile; each one that succeeds sets the
  // failures back to 0, and without a limit nothing else ends the wait.
  const patience = { quietMs: 50, probeMs: 50, retryMs: 10, limitMs: Number.POSITIVE_INFINITY };
  const reply = await sendHttp({ method: "GET", url: new URL(origin), headers: {}, body: null, patience });
  expect(reply.body.toString()).toBe("at last");
});

test("a server that takes connections and never answers ends a call with a limit", async () => {
  const { origin } = await listen(() => {});
  // The probes succeed here, since connections are taken, so only limitMs can end the call.
  const patience = { quietMs: 50, probeMs: 50, retryMs: 10, limitMs: 300 };
  await expect(
    sendHttp({ method: "GET", url: new URL(origin), headers: {}, body: null, patience }),
  ).rejects.toThrow("no answer for");
});

test("a write that no secured connection could carry has done nothing", async () => {
  const { port } = await listen((_, reply) => reply.end());
  const url = new URL(`https://127.0.0.1:${port}`);
  // The handshake fails before the POST can go out, hence NeverSentError and not a lost reply,
  // which would leave open whether the write was done.
  const sent = sendHttp({ method: "POST", url, headers: {}, body: null, patience: PATIENCE });
  await expect(sent).rejects.toThrow(NeverSentError);
});

describe("the watch", () => {
  beforeEach(() => {
    // The watch measures silence with Date and waits with setTimeout, so both must move together.
    vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  function watch(probes: boolean[], { connecting = false, patience = ENDLESS_PATIENCE } = {}) {
    const onDead = vi.fn();
    // Once the listed outcomes are used up, every further probe succeeds.
    const probe = vi.fn(async () => probes.shift() ?? true);
    return {
      onDead,
      probe,
      ...watchForDeadServer({ probe, isConnecting: () => connecting, patience, onDead }),
    };
  }

  // Probes run at 10 s (fails), 11 s (succeeds, failures back to 0), 21 s (fails) and 22 s (fails
  // again, the end).
  test("two failed signs of life in a row end the request, one does not", async () => {
    const { onDead, probe } = watch([false, true, false, false]);
    await vi.advanceTimersByTimeAsync(9_999);
    expect(probe).toHaveBeenCalledTimes(0);
    await vi.advanceTimersByTimeAsync(1_001);
    expect(probe).toHaveBeenCalledTimes(2);
    await vi.advanceTimersByTimeAsync(10_500);
    expect(onDead).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(500);
    expect(onDead).toHaveBeenCalledOnce();
  });

  test("a server that lives and leaves one request unanswered has lost it after 20 s", async () => {
    const { onDead } = watch([], { patience: PATIENCE });
    await vi.advanceTimersByTimeAsync(19_999);
    expect(onDead).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(onDead).toHaveBeenCalledOnce();
  });

  test("bytes of the server keep it from being asked", async () => {
    const { probe, heard, stop } = watch([]);
    for (let seconds = 0; seconds < 60; seconds += 5) {
      await vi.advanceTimersByTimeAsync(5_000);
      heard();
    }
    expect(probe).not.toHaveBeenCalled();
    stop();
  });

  // The missing connection counts as one failure at the first look after 4 s, and the failed probe
  // is the second.
  test("a connection that does not come about is the first failure", async () => {
    const { onDead } = watch([false], { connecting: true });
    await vi.advanceTimersByTimeAsync(4_000);
    expect(onDead).toHaveBeenCalledOnce();
  });
});
