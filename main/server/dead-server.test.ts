import { spawnSync } from "node:child_process";
import { join } from "node:path";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { PATIENCE, watchForDeadServer } from "./dead-server.ts";
import { sendHttp } from "./http.ts";
import { listen } from "./shop.fixture.ts";
import type { SignOfLife } from "./sign-of-life.ts";

const ownNetwork = ["--user", "--map-root-user", "--net"];
const canDropPackets =
  spawnSync("unshare", [...ownNetwork, "tc", "qdisc", "add", "dev", "lo", "root", "pfifo", "limit", "0"])
    .status === 0;

test.runIf(canDropPackets)(
  "a server that loses power ends the save, and the next one sooner, until it is back",
  () => {
    const script = join(import.meta.dirname, "dropped-packets.fixture.ts");
    const run = spawnSync("unshare", [...ownNetwork, process.execPath, "--import", "tsx", script], {
      encoding: "utf8",
      timeout: 50_000,
    });
    const gone = "the server's computer does not answer";
    expect(run.stderr).toBe("");
    expect(JSON.parse(run.stdout)).toEqual(["saved", gone, gone, gone, "soon", "saved"]);
  },
);

test("a server that is slow but lives is waited for", async () => {
  const { origin } = await listen(({ url }, reply) => {
    setTimeout(() => reply.end("at last"), url === "/" ? 2_000 : 0);
  });
  const patience = { quietMs: 50, probeMs: 400, retryMs: 10, limitMs: Number.POSITIVE_INFINITY };
  const reply = await sendHttp({ method: "GET", url: new URL(origin), headers: {}, body: null, patience });
  expect(reply.body.toString()).toBe("at last");
});

test("a call with a limit ends there, though the server lives", async () => {
  const { origin } = await listen(({ url }, reply) => void (url === "/health" && reply.end()));
  const patience = { quietMs: 50, probeMs: 400, retryMs: 10, limitMs: 300 };
  await expect(
    sendHttp({ method: "GET", url: new URL(origin), headers: {}, body: null, patience }),
  ).rejects.toThrow("no answer for");
});

test("a server that takes requests and answers none is given up, the next time at once, until it is back", async () => {
  let hangs = true;
  const asked: unknown[] = [];
  const { origin } = await listen((request, reply) => {
    if (request.url === "/") asked.push(request.method);
    if (!hangs) reply.end("back");
  });
  const patience = { quietMs: 50, probeMs: 100, retryMs: 10, limitMs: Number.POSITIVE_INFINITY };
  const ask = () => sendHttp({ method: "GET", url: new URL(origin), headers: {}, body: null, patience });
  await expect(ask()).rejects.toThrow("answers none");
  await expect(ask()).rejects.toThrow("answers none");
  expect(asked).toHaveLength(1);
  hangs = false;
  await expect.poll(() => ask().then(String, String)).toBe("[object Object]");
});

describe("the watch", () => {
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  function watch(probes: SignOfLife[], { connecting = false } = {}) {
    const onDead = vi.fn();
    const probe = vi.fn(async () => probes.shift() ?? "answers");
    return {
      onDead,
      probe,
      ...watchForDeadServer({ probe, isConnecting: () => connecting, patience: PATIENCE, onDead }),
    };
  }

  test("two failed signs of life in a row end the request, one does not", async () => {
    const { onDead, probe } = watch(["gone", "answers", "gone", "gone"]);
    await vi.advanceTimersByTimeAsync(9_999);
    expect(probe).toHaveBeenCalledTimes(0);
    await vi.advanceTimersByTimeAsync(1_001);
    expect(probe).toHaveBeenCalledTimes(2);
    await vi.advanceTimersByTimeAsync(10_500);
    expect(onDead).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(500);
    expect(onDead).toHaveBeenCalledOnce();
  });

  test("a computer that lives while its server hangs gets more time", async () => {
    const { onDead } = watch([
      "listens",
      "listens",
      "listens",
      "answers",
      "listens",
      "gone",
      "listens",
      "listens",
    ]);
    await vi.advanceTimersByTimeAsync(22_999);
    expect(onDead).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(3_001);
    expect(onDead).toHaveBeenCalledWith("the server takes requests and answers none");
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

  test("a connection that does not come about is the first failure", async () => {
    const { onDead } = watch(["gone"], { connecting: true });
    await vi.advanceTimersByTimeAsync(4_000);
    expect(onDead).toHaveBeenCalledOnce();
  });
});
