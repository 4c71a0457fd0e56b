import { readFileSync } from "node:fs";
import { join } from "node:path";
import { packageRoot } from "../package-root.ts";
import { PAGE_ORIGIN } from "../private-origin.ts";
import type { ShellOptions } from "../types.ts";
import { ANNOUNCEMENT, BINDING } from "./page-calls.ts";

const readBoot = () => readFileSync(join(packageRoot(), "dist", "page-scripts", "shell.js"), "utf8");

/**
 * Runs in every new document before its own scripts. The first line takes the binding away in every frame,
 * before any test: a frame that is left out would hand it to the page.
 */
export function bootScript({ key, script }: ShellOptions["bridge"]): string {
  const options = JSON.stringify({ origin: PAGE_ORIGIN, announcement: ANNOUNCEMENT });
  return `(() => {
const binding = globalThis.${BINDING}; delete globalThis.${BINDING};
if (!binding) return;
${readBoot()}
shellBoot.boot(binding, { ...${options}, bridge: { key: ${JSON.stringify(key)}, connect: (transport) => (${script})(transport) } });
})();`;
}

export const frameScript = () => `(() => {
${readBoot()}
shellBoot.bootFrame();
})();`;

export function restoreScript(kept: Record<string, string>): string {
  return `(() => {
${readBoot()}
shellBoot.restoreLocalStorage(${JSON.stringify(PAGE_ORIGIN)}, ${JSON.stringify(kept)});
})();`;
}
