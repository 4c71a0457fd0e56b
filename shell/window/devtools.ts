import type { Connection } from "../pipe/connection.ts";
import type { DevtoolsTransport } from "../types.ts";

/** A browser session of its own, which the tool takes for the whole connection. */
export async function openDevtools(
  connection: Connection,
  ended: Promise<unknown>,
): Promise<DevtoolsTransport> {
  const { sessionId: root } = await connection.send("Target.attachToBrowserTarget");
  const transport: DevtoolsTransport = {
    send(text) {
      const message: { sessionId?: string } = JSON.parse(text);
      write(JSON.stringify({ ...message, sessionId: message.sessionId ?? root }));
    },
    close: () => connection.post("Target.detachFromTarget", { sessionId: root }),
  };
  const write = connection.share((text) => {
    const message: { sessionId?: string } = JSON.parse(text);
    if (!message.sessionId) return;
    const { sessionId, ...own } = message;
    transport.onmessage?.(sessionId === root ? JSON.stringify(own) : text);
  });
  void ended.then(() => transport.onclose?.());
  return transport;
}
