import type { Practice } from "./store.ts";

const PATH = "/uploads/";

/** Where a client sends the bytes of a photo or an attachment; there is no session on it. */
export const uploadAddress = (origin: string, key: string) => `${origin}${PATH}${key}`;

export function uploadKeyOf(url: URL): string | null {
  return url.pathname.startsWith(PATH) ? url.pathname.slice(PATH.length) : null;
}

/** Kept as a data address: the page may show that, while its policy refuses a picture over plain HTTP. */
export function storeUpload(practice: Practice, key: string, contentType: string, bytes: Buffer): void {
  practice.uploads.set(key, `data:${contentType};base64,${bytes.toString("base64")}`);
}
