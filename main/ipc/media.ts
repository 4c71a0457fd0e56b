import { request as httpRequest } from "node:http";
import { request as httpsRequest } from "node:https";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import type { FamilyServices } from "./services.ts";

const OWN_COMPUTER = new Set(["localhost", "127.0.0.1"]);

/** Sends the file without any cookie or header of the counter: the address itself is the permission. */
export function putBytes(url: URL, contentType: string, bytes: Uint8Array): Promise<number> {
  return new Promise((resolve, reject) => {
    const send = url.protocol === "https:" ? httpsRequest : httpRequest;
    const headers = { "content-type": contentType, "content-length": bytes.byteLength };
    const request = send(url, { method: "PUT", headers }, (reply) => {
      reply.on("error", reject);
      reply.on("end", () => resolve(reply.statusCode ?? 0));
      reply.resume();
    });
    request.on("error", reject);
    request.end(bytes);
  });
}

/** The main process uploads, since the storage service's cross-origin rules may refuse the page. */
export function registerMediaIpc({ calls }: Pick<FamilyServices, "calls">) {
  calls.handle(IPC_CHANNELS.mediaUpload, async (uploadUrl, contentType, bytes) => {
    if (typeof uploadUrl !== "string" || typeof contentType !== "string") {
      throw new TypeError("media:upload expects a URL and a content type");
    }
    if (!(bytes instanceof Uint8Array)) throw new TypeError("media:upload expects the file as bytes");
    const url = new URL(uploadUrl);
    const allowed = url.protocol === "https:" || (url.protocol === "http:" && OWN_COMPUTER.has(url.hostname));
    if (!allowed) throw new Error(`media:upload refuses ${url.protocol}//${url.hostname}`);
    const status = await putBytes(url, contentType, bytes);
    if (status < 200 || status > 299) throw new Error(`photo upload failed: ${status}`);
  });
}
