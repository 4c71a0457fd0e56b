import type { PageCalls } from "#shell/types.ts";

/** Calls as the page would make them, without a page. */
export function openCalls() {
  const handlers = new Map<string, (...args: unknown[]) => unknown>();
  const calls: PageCalls = {
    handle: (channel, handler) => void handlers.set(channel, handler),
    receive: (channel, listener) => void handlers.set(channel, listener),
    push: () => {},
  };
  return { calls, call: async (channel: string, ...args: unknown[]) => handlers.get(channel)?.(...args) };
}
