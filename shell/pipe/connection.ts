import { EventEmitter } from "node:events";
import type { Readable, Writable } from "node:stream";
import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping.js";

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;

/** One target of the browser, or the browser itself. */
export interface Session {
  send<Method extends keyof Commands>(
    method: Method,
    ...params: Commands[Method]["paramsType"]
  ): Promise<Commands[Method]["returnType"]>;
  /** Sends without an answer: the page or the browser may be gone by now. */
  post<Method extends keyof Commands>(method: Method, ...params: Commands[Method]["paramsType"]): void;
  on<Event extends keyof Events>(event: Event, listener: (...payload: Events[Event]) => void): void;
}

export interface Connection extends Session {
  session(id: string): Session;
  /** Every message of the browser that answers none of ours, and a way to send others: for test tools. */
  share(onMessage: (text: string) => void): (text: string) => void;
}

interface Message {
  id?: number;
  sessionId?: string;
  method?: string;
  params?: unknown;
  result?: unknown;
  error?: { message: string };
}

interface Waiting {
  method: string;
  resolve: (result: never) => void;
  reject: (error: Error) => void;
}

// Test tools count from 1 on the same pipe.
const FIRST_ID = 1_000_000_000;

/** Speaks to the browser over its debugging pipe: JSON texts, each ended by a zero byte. */
export function connect(toBrowser: Writable, fromBrowser: Readable): Connection {
  const waiting = new Map<number, Waiting>();
  const emitters = new Map<string, EventEmitter>();
  const watchers: ((text: string) => void)[] = [];
  let lastId = FIRST_ID;
  let ended = false;

  function write(text: string) {
    if (!ended) toBrowser.write(`${text}\0`);
  }

  function receive(text: string) {
    const message: Message = JSON.parse(text);
    const call = message.id === undefined ? undefined : waiting.get(message.id);
    if (message.id !== undefined && call) {
      waiting.delete(message.id);
      if (message.error) call.reject(new Error(`${call.method}: ${message.error.message}`));
      else call.resolve(message.result as never);
      return;
    }
    if (message.method) emitters.get(message.sessionId ?? "")?.emit(message.method, message.params);
    for (const watcher of watchers) watcher(text);
  }

  let parts: Buffer[] = [];
  fromBrowser.on("data", (chunk: Buffer) => {
    let start = 0;
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
      parts.push(chunk.subarray(start, end));
      const text = Buffer.concat(parts).toString("utf8");
      parts = [];
      start = end + 1;
      try {
        receive(text);
      } catch (error) {
        // The messages behind it are still to be handled; the process writes down what nobody catches.
        setImmediate(() => {
          throw error;
        });
      }
    }
    if (start < chunk.length) parts.push(chunk.subarray(start));
  });

  function end() {
    ended = true;
    for (const { method, reject } of waiting.values()) reject(new Error(`${method}: the browser has ended`));
    waiting.clear();
  }
  fromBrowser.on("close", end);
  fromBrowser.on("error", end);
  toBrowser.on("error", end);

  function open(sessionId?: string): Session {
    const emitter = new EventEmitter();
    emitters.set(sessionId ?? "", emitter);
    const send: Session["send"] = (method, ...params) => {
      if (ended) return Promise.reject(new Error(`${method}: the browser has ended`));
      lastId += 1;
      const id = lastId;
      return new Promise((resolve, reject) => {
        waiting.set(id, { method, resolve, reject });
        write(JSON.stringify({ id, method, params: params[0], sessionId }));
      });
    };
    return {
      send,
      post: (method, ...params) => void send(method, ...params).catch(() => {}),
      on: (event, listener) => void emitter.on(event, listener),
    };
  }

  return {
    ...open(),
    session: open,
    share(onMessage) {
      watchers.push(onMessage);
      return write;
    },
  };
}
