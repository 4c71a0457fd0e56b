import { thisSystem } from "./system/this-system.ts";
import type { Desktop } from "./types.ts";

export const systemDesktop = (): Desktop => thisSystem.desktop;
