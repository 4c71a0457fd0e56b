import { registerCounter } from "./counter.ts";
import { registerPrintIpc } from "./print.ts";
import type { FamilyServices } from "./services.ts";

/** Registers bridge families; gives back what ends their work when the application quits, if they have any. */
export type MirrorFamily = (services: FamilyServices) => (() => void) | undefined;

/** The families that need the open mirror, in the order in which they come up: device, billing, auth, mirror, print. */
export const MIRROR_FAMILIES: readonly MirrorFamily[] = [registerCounter, registerPrintIpc];
