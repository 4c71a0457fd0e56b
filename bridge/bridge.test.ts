/*
 * Tests the bridge and the error reporter without a main process: a transport made of mocks
 * records what is sent, and push plays the part of a message coming in. Together the tests hold
 * the bridge to one channel per request, unchanged arguments and independent subscriptions, and
 * the reporter to never throwing into the page.
 */
import { expect, test, vi } from "vitest";
import { createBridge } from "./bridge.ts";
import { IPC_CHANNELS } from "./channels.ts";
import { installErrorReporter } from "./error-reporter.ts";
import type { BridgeTransport } from "./types.ts";

function openTransport() {
  const listeners = new Set<[string, (payload: never) => void]>();
  const invoke = vi.fn(async () => undefined);
  const transport: BridgeTransport = {
    invoke: invoke as BridgeTransport["invoke"],
    send: vi.fn(),
    subscribe(channel, listener) {
      // A new pair for each subscription: the set compares by identity, so the same listener on
      // the same channel is kept twice and removed singly.
      const subscription: [string, typeof listener] = [channel, listener];
      listeners.add(subscription);
      return () => void listeners.delete(subscription);
    },
  };
  const push = (channel: string, payload?: unknown) => {
    for (const [subscribed, listener] of listeners) if (subscribed === channel) listener(payload as never);
  };
  return { transport, invoke, push };
}

test("every request has a channel of its own, and every channel its use", async () => {
  const { transport, invoke } = openTransport();
  const bridge = createBridge(transport);
  // Subscriptions do not pass through invoke, so their channels are listed by hand. A further
  // method starting with "on" needs its channel added here.
  const listened = [IPC_CHANNELS.authSessionChanged, IPC_CHANNELS.deviceStateChanged];
  for (const family of Object.values(bridge)) {
    // The bridge's kind is plain text and has no methods to call.
    if (typeof family === "string") continue;
    for (const [name, call] of Object.entries(family)) {
      // The arguments are dummies, as only the channel matters here. setZoomFactor is called too,
      // but leaves no trace in invoke.
      if (!name.startsWith("on")) (call as (...args: unknown[]) => unknown)("a", "b", "c");
    }
  }
  const used = invoke.mock.calls.map(([channel]: unknown[]) => channel);
  // Two methods on one channel would make the set smaller than the list.
  expect(new Set(used).size).toBe(used.length);
  // Fails in both directions: for a channel that no method uses, and for a method whose channel is
  // not in the table. Error reports travel by send, hence the extra entry.
  expect([...used, ...listened, IPC_CHANNELS.shellReportError].sort()).toEqual(
    Object.values(IPC_CHANNELS).sort(),
  );
});

test("arguments cross in their order", () => {
  const { transport, invoke } = openTransport();
  const bridge = createBridge(transport);
  const bytes = new Uint8Array([1]);
  bridge.auth.verifyPin("u1", "1234");
  bridge.media.upload("https://x.example", "image/png", bytes);
  bridge.device.state();
  expect(invoke.mock.calls).toEqual([
    [IPC_CHANNELS.authVerifyPin, "u1", "1234"],
    [IPC_CHANNELS.mediaUpload, "https://x.example", "image/png", bytes],
    [IPC_CHANNELS.deviceState],
  ]);
});

test("a listener that subscribes twice is called twice, and leaves once at a time", () => {
  const { transport, push } = openTransport();
  const { auth, device } = createBridge(transport);
  const listener = vi.fn();
  const leave = device.onStateChanged(listener);
  device.onStateChanged(listener);
  push(IPC_CHANNELS.deviceStateChanged, { enrolled: true });
  leave();
  // Leaving again must not take the second subscription along. So the first push is heard twice
  // and the second once, three calls in all.
  leave();
  push(IPC_CHANNELS.deviceStateChanged, { enrolled: false });
  expect(listener.mock.calls).toEqual([[{ enrolled: true }], [{ enrolled: true }], [{ enrolled: false }]]);

  const changed = vi.fn();
  auth.onSessionChanged(changed);
  push(IPC_CHANNELS.authSessionChanged, "nothing that the page should see");
  // One call with no arguments: the payload was held back.
  expect(changed.mock.calls).toEqual([[]]);
});

test("what nothing in the page has caught is told to the main process", () => {
  const send = vi.fn();
  const page = new EventTarget();
  // A bare event target will do, since the reporter only adds listeners to it.
  installErrorReporter(page as Window, { send });
  // A fixed stack makes the expected text the same on every computer.
  const error = Object.assign(new TypeError("no price"), { stack: "at cart" });
  const fire = (type: string, fields: object) => page.dispatchEvent(Object.assign(new Event(type), fields));

  const place = { filename: "app.js", lineno: 3, colno: 9 };
  fire("error", { message: "Uncaught TypeError: no price", ...place, error });
  fire("error", { message: "Script error.", ...place, error: null });
  fire("unhandledrejection", { reason: error });
  fire("unhandledrejection", { reason: undefined });
  // From here on sending fails. The mock still records the call, so "late" appears among the
  // reports, while the error must not leave the reporter.
  send.mockImplementation(() => {
    throw new Error("the main process is gone");
  });
  fire("unhandledrejection", { reason: "late" });

  const reports = send.mock.calls.map(([channel, { kind, detail }]) => [channel, kind, detail]);
  const channel = IPC_CHANNELS.shellReportError;
  expect(reports).toEqual([
    [channel, "renderer-error", "Uncaught TypeError: no price at app.js:3:9\nat cart"],
    [channel, "renderer-error", "Script error. at app.js:3:9\n"],
    [channel, "renderer-unhandled-rejection", "TypeError: no price\nat cart"],
    [channel, "renderer-unhandled-rejection", "undefined"],
    [channel, "renderer-unhandled-rejection", "late"],
  ]);
});
