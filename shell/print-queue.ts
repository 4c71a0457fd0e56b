/*
 * Looks up the current system's print queue afresh at each call.
 */
import { thisSystem } from "./system/this-system.ts";
import type { PrintQueue } from "./types.ts";

export const systemPrintQueue = (): PrintQueue => thisSystem.printQueue;
