import { existsSync, readFileSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import { packageRoot } from "#shell/package-root.ts";

export interface Application {
  version: string;
  /** An installed copy: it takes no instruction from the environment. */
  packaged: boolean;
  rendererDir: string;
  bridgeScriptFile: string;
  resourcesDir: string;
}

/** The program's own files. */
export function findApplication(): Application {
  const root = packageRoot();
  const version = String(JSON.parse(readFileSync(join(root, "package.json"), "utf8")).version);
  return {
    version,
    // An installed copy comes without its sources.
    packaged: !existsSync(join(root, "packages")),
    rendererDir: join(root, "dist/renderer"),
    bridgeScriptFile: join(root, "dist/page-scripts/bridge.js"),
    resourcesDir: join(root, "resources"),
  };
}

function applicationDataDir(): string {
  const { platform, env } = process;
  if (platform === "win32") return env.APPDATA ?? join(homedir(), "AppData/Roaming");
  if (platform === "darwin") return join(homedir(), "Library/Application Support");
  return env.XDG_CONFIG_HOME || join(homedir(), ".config");
}

/** Where this counter keeps its mirror, its pairing and its log. A build that is tried out never touches a shop's. */
export const defaultUserDataDir = (packaged: boolean): string =>
  join(applicationDataDir(), packaged ? "Tobrenk" : "Tobrenk Development");

/** Outside the folder above, so that a copied mirror opens no session elsewhere. */
export const SECRET_KEY_FILE = join(homedir(), ".tobrenk", "counter.key");
