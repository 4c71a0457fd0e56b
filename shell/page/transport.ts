import { fromBase64, toBase64 } from "./base64.ts";
import type { MessageToMain, MessageToPage } from "./messages.ts";
import { readPlainData, writePlainData } from "./plain-data.ts";

/** What the bridge script receives. Values cross as copies of plain data. */
export interface PageTransport {
  invoke(channel: string, ...args: unknown[]): Promise<unknown>;
  send(channel: string, payload: unknown): void;
  /** Gives the function that removes exactly this listener. */
  subscribe(channel: string, listener: (payload: unknown) => void): () => void;
}

interface Waiting {
  resolve: (value: unknown) => void;
  reject: (error: Error) => void;
}

interface Subscription {
  channel: string;
  listener: (payload: unknown) => void;
}

export type Tell = (message: MessageToMain) => void;

export const tellThrough =
  (binding: (text: string) => void): Tell =>
  (message) =>
    binding(writePlainData(message, toBase64));

export function openTransport(tell: Tell): { transport: PageTransport; receive: (text: string) => void } {
  const waiting = new Map<number, Waiting>();
  const subscriptions = new Set<Subscription>();
  let lastId = 0;

  function receive(text: string) {
    const message = readPlainData(text, fromBase64) as MessageToPage;
    if (message.kind === "push") {
      for (const { channel, listener } of [...subscriptions]) {
        if (channel === message.channel) callListener(listener, message.payload);
      }
      return;
    }
    const call = waiting.get(message.id);
    waiting.delete(message.id);
    if (message.kind === "answer") call?.resolve(message.value);
    else call?.reject(new Error(message.message));
  }

  return {
    receive,
    transport: {
      invoke(channel, ...args) {
        lastId += 1;
        const id = lastId;
        return new Promise((resolve, reject) => {
          waiting.set(id, { resolve, reject });
          tell({ kind: "call", id, channel, args });
        });
      },
      send: (channel, payload) => tell({ kind: "send", channel, payload }),
      subscribe(channel, listener) {
        const subscription = { channel, listener };
        subscriptions.add(subscription);
        return () => void subscriptions.delete(subscription);
      },
    },
  };
}

/** One listener's fault keeps no other from its message, and reaches the page's error reporter. */
function callListener(listener: (payload: unknown) => void, payload: unknown) {
  try {
    listener(payload);
  } catch (error) {
    reportError(error);
  }
}
