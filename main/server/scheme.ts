/*
 * Decides who answers each request of the page and serves the page's own files from disk.
 * handleAppScheme sorts by URL: other schemes go outside, API paths to the proxy, and the rest of
 * the app's host to servePage. With servePageFiles in that place, the path is decoded, confined to
 * the renderer's folder and read, with index.html as the answer for screens that have no file.
 */
import { readFile } from "node:fs/promises";
import { extname, join, normalize, sep } from "node:path";
import { NETWORK_ERROR, type PageRequestHandler, type PageResponse } from "#shell/types.ts";
import { API_PATH_PREFIX, APP_ENTRY_URL } from "./where.ts";

const app = new URL(APP_ENTRY_URL);

export const CONTENT_SECURITY_POLICY = [
  "default-src 'self'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: https:",
  "font-src 'self' data:",
  "connect-src 'self' https:",
  "frame-src 'none'",
  "object-src 'none'",
  "base-uri 'self'",
  "frame-ancestors 'none'",
].join("; ");

/**
 * Keys are in lower case because the extension is lowered before the lookup; one that is absent
 * here is sent as application/octet-stream.
 */
const CONTENT_TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".webp": "image/webp",
  ".ico": "image/x-icon",
  ".woff2": "font/woff2",
  ".wasm": "application/wasm",
};

const plain = (status: number, text: string): PageResponse => ({
  status,
  headers: { "content-type": "text/plain; charset=utf-8" },
  body: Buffer.from(text),
});

export const isApiRequest = (pathname: string) => pathname.startsWith(API_PATH_PREFIX);

export function safeDecode(pathname: string): string | null {
  try {
    // Decodes once and throws on a malformed escape such as %E0%A4%A, which becomes null here and
    // a 403 in serveRendererAsset.
    return decodeURIComponent(pathname);
  } catch {
    return null;
  }
}

/** Null when the path leaves the page's folder or cannot be read. */
export function rendererFilePath(pathname: string, rendererDir: string): string | null {
  const decoded = safeDecode(pathname);
  if (decoded === null) return null;
  const folder = normalize(rendererDir);
  const file = normalize(join(folder, decoded === "/" || decoded === "" ? "/index.html" : decoded));
  // The closing separator keeps siblings out: for /srv/page the prefix is /srv/page/, which
  // /srv/page-two does not match.
  const inside = folder.endsWith(sep) ? folder : folder + sep;
  return file === folder || file.startsWith(inside) ? file : null;
}

export async function serveRendererAsset(pathname: string, rendererDir: string): Promise<PageResponse> {
  const asked = rendererFilePath(pathname, rendererDir);
  if (!asked) return plain(403, "Forbidden");

  // Keeps the path beside the bytes, so that a screen answered with index.html gets the type of
  // that file and not of the path asked for.
  const read = (file: string) => readFile(file).then((body) => ({ file, body }));
  // A path without a dot is a screen of the page, which finds its own way there.
  const found = await read(asked).catch(() =>
    pathname.includes(".") ? null : read(join(rendererDir, "index.html")).catch(() => null),
  );
  const response: PageResponse = found
    ? {
        status: 200,
        headers: {
          "content-type": CONTENT_TYPES[extname(found.file).toLowerCase()] ?? "application/octet-stream",
        },
        body: found.body,
      }
    : plain(404, "Not found");
  // Set after the choice, so the 404 carries the policy as well as a found file.
  response.headers["content-security-policy"] = CONTENT_SECURITY_POLICY;
  return response;
}

interface AppSchemeOptions {
  /** Gives the page's files: from their folder, or in development from the server that rebuilds them. */
  servePage: PageRequestHandler;
  proxyToApi: PageRequestHandler;
  fetchOutside: PageRequestHandler;
  /** The page begins, or begins anew after a fall. */
  onPageOpened?: () => void;
}

/** Answers every request of the page: it reaches nothing but through here. */
export function handleAppScheme({
  servePage,
  proxyToApi,
  fetchOutside,
  onPageOpened = () => {},
}: AppSchemeOptions): PageRequestHandler {
  return async (request) => {
    const url = URL.canParse(request.url) ? new URL(request.url) : null;
    if (!url) return NETWORK_ERROR;
    if (url.protocol !== app.protocol) return fetchOutside(request);
    if (url.host !== app.host) return plain(404, "Not found");
    // Compares the pathname still encoded, and comes before servePage, which would answer an API
    // path without a dot with index.html.
    if (isApiRequest(url.pathname)) return proxyToApi(request);
    // Only a request that puts text/html first in its accept header counts as opening the page;
    // scripts and images do not.
    if (request.headers.accept?.startsWith("text/html")) onPageOpened();
    return servePage(request);
  };
}

/**
 * Parsing has already resolved plain dot segments in the pathname; encoded slashes are left for
 * rendererFilePath to judge. An invalid URL would throw here, but handleAppScheme turns those away
 * first.
 */
export const servePageFiles =
  (rendererDir: string): PageRequestHandler =>
  ({ url }) =>
    serveRendererAsset(new URL(url).pathname, rendererDir);
