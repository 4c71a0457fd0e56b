import { assertLocalPermission } from "#main/staff/permissions.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { registerAuthIpc } from "./auth.ts";
import { registerBillingIpc } from "./billing.ts";
import { type DeviceFamily, registerDeviceIpc } from "./device.ts";
import { registerMirrorIpc } from "./mirror.ts";
import { registerPrintIpc } from "./print.ts";
import type { FamilyServices } from "./services.ts";

/** Registers bridge families; gives back what ends their work when the application quits, if they have any. */
export type MirrorFamily = (services: FamilyServices) => (() => void) | undefined;

/** The offline counter: its families share who is on duty and what syncs. */
export function registerCounter(services: Omit<DeviceFamily, "staff">): () => void {
  const staff = createStaffOnDuty();
  const assertPermission = (key: string) => assertLocalPermission(services.db, staff.actingUserId(), key);
  const { pushOutboxNow, stopDeviceSync } = registerDeviceIpc({ ...services, staff });
  registerBillingIpc({ ...services, assertPermission, pushOutboxNow });
  registerAuthIpc({ ...services, staff });
  registerMirrorIpc({ ...services, assertPermission });
  return stopDeviceSync;
}

/** The families that need the open mirror, in the order in which they come up: device, billing, auth, mirror, print. */
export const MIRROR_FAMILIES: readonly MirrorFamily[] = [registerCounter, registerPrintIpc];
