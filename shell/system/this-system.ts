import { linux } from "./linux.ts";
import { notWritten } from "./not-written.ts";
import type { System } from "./system.ts";

const NAMES: Partial<Record<NodeJS.Platform, string>> = { win32: "Windows", darwin: "macOS" };

export const thisSystem: System =
  process.platform === "linux" ? linux : notWritten(NAMES[process.platform] ?? process.platform);
