import { NETWORK_ERROR, type PageRequest, type PageRequestHandler, type PageResponse } from "#shell/types.ts";
import { ENDLESS_PATIENCE } from "./dead-server.ts";
import { sendHttp } from "./http.ts";
import { forwardableHeaders, toPageResponse } from "./proxy.ts";

const send = async ({ method, body, signal }: PageRequest, url: URL, headers: Record<string, string>) =>
  toPageResponse(await sendHttp({ method, url, headers, body, signal, patience: ENDLESS_PATIENCE }));

/**
 * An item photo or another https address that the page's policy allows. It is fetched without the counter's cookies
 * and headers; a redirect goes back to the page, whose policy is then asked again.
 */
export async function fetchOutside(request: PageRequest): Promise<PageResponse | typeof NETWORK_ERROR> {
  const url = new URL(request.url);
  if (url.protocol !== "https:") return NETWORK_ERROR;
  const { origin } = request.headers;
  const headers = { ...forwardableHeaders(request), ...(origin && { origin }) };
  try {
    return await send(request, url, headers);
  } catch {
    // The page shows its own placeholder for a picture that does not come.
    return NETWORK_ERROR;
  }
}

/** In development the page's files come from a server that rebuilds them, without the policy that live reload breaks. */
export const servePageFrom =
  (pageServer: string): PageRequestHandler =>
  async (request) => {
    const { pathname, search } = new URL(request.url);
    const url = new URL(new URL(pageServer).origin + pathname + search);
    return send(request, url, forwardableHeaders(request));
  };
