import type { Tell } from "./transport.ts";

const INSIDE_PROTOCOLS = new Set(["blob:", "data:", "javascript:"]);

function outsideAddress(address: string): string | null {
  if (!URL.canParse(address, document.baseURI)) return null;
  const url = new URL(address, document.baseURI);
  return url.origin === location.origin || INSIDE_PROTOCOLS.has(url.protocol) ? null : url.href;
}

/** Another window would be one of the browser, with tabs and an address bar. */
export function keepOneWindow(tell: Tell) {
  function followLink(event: MouseEvent) {
    const link = event.composedPath().find((node) => node instanceof HTMLAnchorElement);
    if (!link?.href || event.button === 2) return;
    const url = outsideAddress(link.href);
    const wantsWindow = event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey || link.target;
    if (url) tell({ kind: "outside", url });
    if (url || (wantsWindow && !link.hasAttribute("download"))) event.preventDefault();
  }

  addEventListener("click", followLink, true);
  addEventListener("auxclick", followLink, true);
  Object.defineProperty(window, "open", {
    value: (address?: string | URL) => {
      const url = outsideAddress(String(address ?? ""));
      if (url) tell({ kind: "outside", url });
      return null;
    },
  });
}
