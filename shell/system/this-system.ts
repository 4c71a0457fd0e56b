import { linux } from "./linux.ts";
import { mac } from "./mac.ts";
import type { System } from "./system.ts";
import { windows } from "./windows.ts";

const SYSTEMS: Partial<Record<NodeJS.Platform, System>> = { win32: windows, darwin: mac };

export const thisSystem: System = SYSTEMS[process.platform] ?? linux;
