import { createServer, type IncomingMessage, type RequestListener } from "node:http";
import type { AddressInfo } from "node:net";
import { onTestFinished } from "vitest";
import type { SecretBox } from "#shell/types.ts";

/** A server on a free port, gone with the test. */
export async function listen(answer: RequestListener) {
  const server = createServer(answer);
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  const close = () =>
    new Promise((resolve) => {
      server.close(resolve);
      server.closeAllConnections();
    });
  onTestFinished(async () => {
    await close();
  });
  return { origin: `http://127.0.0.1:${port}`, port, server, close };
}

export async function textOf(request: IncomingMessage): Promise<string> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  return Buffer.concat(chunks).toString("utf8");
}

/** Turns the text round: enough to see that nothing is kept in the clear. */
export const mirrorWriting: SecretBox = {
  encrypt: (text) => [...text].reverse().join(""),
  decrypt: (sealed) => [...sealed].reverse().join(""),
};
