import type { Desktop, PrintQueue } from "../types.ts";

/** What each operating system does in its own way. */
export interface System {
  desktop: Desktop;
  printQueue: PrintQueue;
  /** The same as long as the system is not installed anew; null when it tells none. */
  machineId(): Promise<string | null>;
  /** Where a locked keyring asks for its password as soon as somebody reads it. False also when nobody can tell. */
  isKeyringLocked?(): Promise<boolean>;
}
