/*
 * Feeds a connection from in-memory streams and checks that a listener's error reaches the process
 * once, while the messages behind it are still delivered.
 */
import { PassThrough } from "node:stream";
import { expect, onTestFinished, test, vi } from "vitest";
import { connect } from "./connection.ts";

test("a listener that fails keeps no other message from being heard", async () => {
  const known = process.listeners("uncaughtException");
  const reported = vi.fn();
  // Listeners that were there before would hear the rethrown error too, so they step aside and are
  // put back when the test finishes.
  process.removeAllListeners("uncaughtException").once("uncaughtException", reported);
  onTestFinished(() => {
    process.removeAllListeners("uncaughtException");
    for (const listener of known) process.on("uncaughtException", listener);
  });

  const fromBrowser = new PassThrough();
  const { on } = connect(new PassThrough(), fromBrowser);
  const heard: string[] = [];
  on("Target.targetDestroyed", ({ targetId }) => {
    if (targetId === "a") throw new Error("a listener's own fault");
    heard.push(targetId);
  });
  const messages = ["a", "b", "c"].map(
    (targetId) => `${JSON.stringify({ method: "Target.targetDestroyed", params: { targetId } })}\0`,
  );
  // One chunk carries all three, so the loop in connect has to go on after "a" throws.
  fromBrowser.write(messages.join(""));
  await vi.waitFor(() => {
    expect(heard).toEqual(["b", "c"]);
    expect(reported).toHaveBeenCalledOnce();
  }, 10_000);
});
