/** What the main process and the shop's server see as the origin of every page. */
export const APP_ORIGIN = "tobrenk://app";

/** Where the page stands. Chromium opens no unknown scheme, and a name under ".invalid" never exists. */
export const PAGE_ORIGIN = "https://app.tobrenk.invalid";

function moveOrigin(url: string, from: string, to: string): string {
  const rest = url.slice(from.length);
  return url.startsWith(from) && /^($|[/?#])/.test(rest) ? to + rest : url;
}

/** Any address that does not stand on the page's exact origin stays as it is. */
export const toAppUrl = (url: string) => moveOrigin(url, PAGE_ORIGIN, APP_ORIGIN);

export const toPageUrl = (url: string) => moveOrigin(url, APP_ORIGIN, PAGE_ORIGIN);
