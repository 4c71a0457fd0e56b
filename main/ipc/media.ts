import { IPC_CHANNELS } from "#bridge/channels.ts";
import { ENDLESS_PATIENCE } from "#main/server/dead-server.ts";
import { sendHttp } from "#main/server/http.ts";
import type { FamilyServices } from "./services.ts";

const OWN_COMPUTER = new Set(["localhost", "127.0.0.1"]);

/** Sends the file without any cookie or header of the counter: the address itself is the permission. */
export async function putBytes(url: URL, contentType: string, body: Uint8Array): Promise<number> {
  const headers = { "content-type": contentType };
  const { status } = await sendHttp({ method: "PUT", url, headers, body, patience: ENDLESS_PATIENCE });
  return status;
}

/** The main process uploads, since the storage service's cross-origin rules may refuse the page. */
export function registerMediaIpc({ calls, apiOrigin }: Pick<FamilyServices, "calls" | "apiOrigin">) {
  /** A shop that runs its own server has its storage beside it, at another port. */
  const standsWithServer = ({ hostname }: URL) => {
    const origin = apiOrigin();
    return OWN_COMPUTER.has(hostname) || (origin !== null && new URL(origin).hostname === hostname);
  };
  calls.handle(IPC_CHANNELS.mediaUpload, async (uploadUrl, contentType, bytes) => {
    if (typeof uploadUrl !== "string" || typeof contentType !== "string") {
      throw new TypeError("media:upload expects a URL and a content type");
    }
    if (!(bytes instanceof Uint8Array)) throw new TypeError("media:upload expects the file as bytes");
    const url = new URL(uploadUrl);
    const allowed = url.protocol === "https:" || (url.protocol === "http:" && standsWithServer(url));
    if (!allowed) throw new Error(`media:upload refuses ${url.protocol}//${url.hostname}`);
    const status = await putBytes(url, contentType, bytes);
    if (status < 200 || status > 299) throw new Error(`photo upload failed: ${status}`);
  });
}
