import { existsSync } from "node:fs";
import { dirname, join } from "node:path";

/** The program's own folder; built and in development its files run from different places in it. */
export function packageRoot(folder = import.meta.dirname): string {
  return existsSync(join(folder, "package.json")) ? folder : packageRoot(dirname(folder));
}
