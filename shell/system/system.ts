import type { Desktop, PrintQueue } from "../types.ts";

/** What each operating system does in its own way. */
export interface System {
  desktop: Desktop;
  printQueue: PrintQueue;
}
