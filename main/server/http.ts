import {
  Agent as HttpAgent,
  request as httpRequest,
  type IncomingMessage,
  type RequestOptions,
} from "node:http";
import { Agent as HttpsAgent, request as httpsRequest } from "node:https";
import { promisify } from "node:util";
import { type BrotliOptions, brotliDecompress, gunzip, inflate, type ZlibOptions } from "node:zlib";
import { type Patience, takesConnections, watchForDeadServer } from "./dead-server.ts";

export interface HttpRequest {
  method: string;
  url: URL;
  headers: Record<string, string>;
  body: Uint8Array | null;
  signal?: AbortSignal;
  patience: Patience;
  /** By a connection of its own: one that is kept may lead to nobody by now. */
  isAlone?: boolean;
  /** A longer answer is none, as it came or unpacked: whatever has the server's address could fill the memory. */
  maxBytes?: number;
}

/** A year's stock movements of a busy shop. */
const MAX_ANSWER_BYTES = 256 * 1024 * 1024;
/** What may be unpacked beside others. */
const SMALL_PACK_BYTES = 64 * 1024;
/** What a server says of itself. */
export const MAX_HELLO_BYTES = 64 * 1024;

export interface HttpReply {
  status: number;
  /** By lower-case name; a list for a header that must stay several, such as Set-Cookie. */
  headers: Record<string, string | string[] | undefined>;
  /** Whole and decoded. */
  body: Buffer;
}

/** Nothing was done: no connection stood. After any other failure the request may have done its work. */
export class NeverSentError extends Error {
  override readonly name = "NeverSentError";
}

const DECODERS: Record<string, (body: Buffer, options: { maxOutputLength: number }) => Promise<Buffer>> = {
  gzip: promisify<Buffer, ZlibOptions, Buffer>(gunzip),
  "x-gzip": promisify<Buffer, ZlibOptions, Buffer>(gunzip),
  deflate: promisify<Buffer, ZlibOptions, Buffer>(inflate),
  br: promisify<Buffer, BrotliOptions, Buffer>(brotliDecompress),
};
const ACCEPTED_ENCODINGS = "gzip, deflate, br";

const KEEP_ALIVE_MS = 10_000;
// Unused connections end before a server's usual 5 s do, so that no request is sent into a closing one.
const agentOptions = { keepAlive: true, keepAliveMsecs: KEEP_ALIVE_MS, timeout: 4_000 };
const httpAgent = new HttpAgent(agentOptions);
const httpsAgent = new HttpsAgent(agentOptions);

let unpacking: Promise<unknown> = Promise.resolve();
/** A page asks for many things at once, which would fill the memory together. */
function oneByOne(unpack: () => Promise<Buffer>): Promise<Buffer> {
  const unpacked = unpacking.then(unpack, unpack);
  unpacking = unpacked.catch(() => {});
  return unpacked;
}

/** Rejects on a transport failure only; an error status is an ordinary reply. */
export async function sendHttp(request: HttpRequest): Promise<HttpReply> {
  const { reply, body } = await exchange(request);
  const { maxBytes = MAX_ANSWER_BYTES } = request;
  const unpack = () => decode(reply, body, maxBytes);
  const decoded = body.length > SMALL_PACK_BYTES ? oneByOne(unpack) : unpack();
  return { status: reply.statusCode ?? 0, headers: reply.headers, body: await decoded };
}

function exchange(request: HttpRequest): Promise<{ reply: IncomingMessage; body: Buffer }> {
  const { method, url, body, signal, isAlone = false, maxBytes = MAX_ANSWER_BYTES } = request;
  const headers: Record<string, string> = { ...request.headers, "accept-encoding": ACCEPTED_ENCODINGS };
  if (body) headers["content-length"] = String(body.byteLength);
  const options: RequestOptions = { method, headers, signal };

  return new Promise((resolve, reject) => {
    const sent =
      url.protocol === "https:"
        ? httpsRequest(url, { ...options, agent: !isAlone && httpsAgent })
        : httpRequest(url, { ...options, agent: !isAlone && httpAgent });
    const watch = watchForDeadServer({
      probe: () => takesConnections(url, request.patience.probeMs),
      isConnecting: () => sent.socket?.connecting ?? true,
      patience: request.patience,
      onDead: (reason) => void sent.destroy(new Error(reason)),
    });
    let isConnected = false;
    const fail = (error: Error) => {
      watch.stop();
      reject(isConnected ? error : new NeverSentError(error.message, { cause: error }));
    };

    sent.on("socket", (socket) => {
      socket.setKeepAlive(true, KEEP_ALIVE_MS);
      // One that is used again is connected already, and would collect listeners.
      isConnected = !socket.connecting;
      if (socket.connecting) {
        // Before both sides have agreed on their keys nothing of the request leaves.
        socket.once(url.protocol === "https:" ? "secureConnect" : "connect", () => {
          isConnected = true;
        });
      }
    });
    sent.on("error", fail);
    sent.on("response", (reply) => {
      const chunks: Buffer[] = [];
      let length = 0;
      watch.heard();
      reply.on("data", (chunk: Buffer) => {
        watch.heard();
        length += chunk.length;
        if (length <= maxBytes) return void chunks.push(chunk);
        chunks.length = 0;
        reply.destroy(new Error(`an answer of more than ${maxBytes} bytes`));
      });
      reply.on("error", fail);
      reply.on("end", () => {
        watch.stop();
        resolve({ reply, body: Buffer.concat(chunks) });
      });
    });
    sent.end(body ?? undefined);
  });
}

async function decode(reply: IncomingMessage, body: Buffer, maxBytes: number): Promise<Buffer> {
  const codings = (reply.headers["content-encoding"] ?? "").toLowerCase().split(",").reverse();
  let decoded = body;
  for (const coding of codings) {
    const decoder = DECODERS[coding.trim()];
    if (decoder && decoded.length) decoded = await decoder(decoded, { maxOutputLength: maxBytes });
  }
  return decoded;
}
