import { assertLocalPermission, assertWorksHere } from "#main/staff/permissions.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { registerAuthIpc } from "./auth.ts";
import { registerBillingIpc } from "./billing.ts";
import { type DeviceFamily, registerDeviceIpc } from "./device.ts";
import { registerMirrorIpc } from "./mirror.ts";

/** The families of the offline counter, which share who is on duty and what syncs. */
export function registerCounter(services: Omit<DeviceFamily, "staff">) {
  const staff = createStaffOnDuty();
  const assertPermission = (key: string | null) =>
    assertLocalPermission(services.db, staff.actingUserId(), key);
  const { pushOutboxNow, stopDeviceSync } = registerDeviceIpc({ ...services, staff });
  const assertMayMake = (key: string) => {
    assertPermission(key);
    assertWorksHere(services.db, staff.actingUserId());
  };
  registerBillingIpc({ ...services, staff, assertPermission: assertMayMake, pushOutboxNow });
  registerAuthIpc({ ...services, staff });
  registerMirrorIpc({ ...services, assertPermission });
  return { assertPermission, stop: stopDeviceSync };
}
