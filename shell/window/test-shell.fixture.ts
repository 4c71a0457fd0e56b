import { onTestFinished } from "vitest";
import { startShell } from "../start.ts";
import { testFolder } from "../test-folder.fixture.ts";
import type { DesktopShell, PageRequest, PageResponse, ShellOptions, WindowEvent } from "../types.ts";

export const html = (body: string): PageResponse => ({
  status: 200,
  headers: { "content-type": "text/html; charset=utf-8" },
  body: new TextEncoder().encode(`<!doctype html><title>Counter</title><h1>Counter</h1>${body}`),
});

export interface TestShell extends DesktopShell {
  requests: PageRequest[];
  outside: string[];
  events: WindowEvent[];
}

/** A real window without a screen; the page's bridge is the bare transport. */
export async function openTestShell(options: Partial<ShellOptions> = {}, path = "/"): Promise<TestShell> {
  const seen = { requests: [] as PageRequest[], outside: [] as string[], events: [] as WindowEvent[] };
  const { onRequest = async () => html("") } = options;
  const shell = await startShell({
    userDataDir: options.userDataDir ?? testFolder(),
    window: { width: 1200, height: 800, minWidth: 1000, minHeight: 600 },
    headless: true,
    // Otherwise the browser drops what is pressed before its first picture.
    browserFlags: ["--allow-pre-commit-input"],
    bridge: { key: "bridge", script: "(transport) => ({ ...transport })" },
    isExternallyOpenable: (url) => url.startsWith("https:"),
    openExternal: (url) => seen.outside.push(url),
    onWindowEvent: (event) => seen.events.push(event),
    ...options,
    onRequest(request) {
      seen.requests.push(request);
      return onRequest(request);
    },
  });
  onTestFinished(() => shell.close());
  await shell.openWindow(`tobrenk://app${path}`);
  return { ...shell, ...seen };
}
