import type { MessageToMain, MessageToPage } from "../page/messages.ts";
import { readPlainData, writePlainData } from "../page/plain-data.ts";
import type { Session } from "../pipe/connection.ts";
import type { PageCalls } from "../types.ts";

/** The page's way to the main process; the boot script takes it out of the page's sight. */
export const BINDING = "shellBinding";
/** The page's first console message carries the function that takes our messages. */
export const ANNOUNCEMENT = "\0shell";

type OwnMessage = Exclude<MessageToMain, { kind: "call" | "send" }>;

export interface CallCentre {
  calls: PageCalls;
  /** Serves the documents of a page; what concerns the shell itself goes to `onOwnMessage`. */
  serve(session: Session, onOwnMessage: (message: OwnMessage) => void): void;
}

export const toBase64 = (bytes: Uint8Array) =>
  Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString("base64");
const fromBase64 = (text: string) => new Uint8Array(Buffer.from(text, "base64"));

export function openCallCentre(): CallCentre {
  const handlers = new Map<string, (...args: unknown[]) => unknown>();
  const listeners = new Map<string, ((payload: unknown) => void)[]>();
  /** One a document. */
  const documents = new Set<(message: MessageToPage) => void>();

  async function answer(message: Extract<MessageToMain, { kind: "call" }>): Promise<MessageToPage> {
    const { id, channel, args } = message;
    try {
      const handler = handlers.get(channel);
      if (!handler) throw new Error(`No handler registered for '${channel}'`);
      return { kind: "answer", id, value: await handler(...args) };
    } catch (error) {
      return {
        kind: "failure",
        id,
        message: `Error invoking remote method '${channel}': ${describe(error)}`,
      };
    }
  }

  function serve(session: Session, onOwnMessage: (message: OwnMessage) => void) {
    const contexts = new Map<number, (message: MessageToPage) => void>();

    function forget(context: number) {
      const tell = contexts.get(context);
      if (tell) documents.delete(tell);
      contexts.delete(context);
    }

    session.on("Runtime.consoleAPICalled", ({ args, executionContextId }) => {
      const [announcement, receiver] = args;
      if (announcement?.value !== ANNOUNCEMENT || !receiver?.objectId || contexts.has(executionContextId))
        return;
      const tell = receiverOf(session, receiver.objectId);
      contexts.set(executionContextId, tell);
      documents.add(tell);
    });
    session.on("Runtime.executionContextDestroyed", ({ executionContextId }) => forget(executionContextId));
    session.on("Runtime.executionContextsCleared", () => {
      for (const context of [...contexts.keys()]) forget(context);
    });

    session.on("Runtime.bindingCalled", ({ name, payload, executionContextId }) => {
      const tell = contexts.get(executionContextId);
      if (name !== BINDING || !tell) return;
      const message = readPlainData(payload, fromBase64) as MessageToMain;
      if (message.kind === "call") void answer(message).then(tell);
      else if (message.kind === "send") {
        for (const listener of listeners.get(message.channel) ?? []) listener(message.payload);
      } else onOwnMessage(message);
    });
  }

  return {
    serve,
    calls: {
      handle: (channel, handler) => void handlers.set(channel, handler),
      receive(channel, listener) {
        listeners.set(channel, [...(listeners.get(channel) ?? []), listener]);
      },
      push(channel, payload) {
        for (const tell of documents) tell({ kind: "push", channel, payload });
      },
    },
  };
}

function receiverOf(session: Session, announcedId: string): (message: MessageToPage) => void {
  let objectId = announcedId;
  // `console.clear()` in the page releases what was ever printed: keep the function in a group of our own.
  session
    .send("Runtime.callFunctionOn", {
      objectId,
      functionDeclaration: "function () { return this; }",
      objectGroup: "shell",
    })
    .then(({ result }) => {
      objectId = result.objectId ?? objectId;
    })
    .catch(() => {});
  return (message) =>
    session.post("Runtime.callFunctionOn", {
      objectId,
      functionDeclaration: "function (text) { this(text); }",
      arguments: [{ value: writePlainData(message, toBase64) }],
      silent: true,
    });
}

function describe(error: unknown): string {
  return error instanceof Error ? `${error.name}: ${error.message}` : `Error: ${String(error)}`;
}
