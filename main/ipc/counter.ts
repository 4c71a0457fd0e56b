/*
 * Builds what the families of the counter share, namely who is on duty, the manager's approval and
 * the permission check, and registers each family with it. The device family comes before billing
 * because it yields the push that billing starts after a write.
 */
import { noteSignedIn } from "#main/staff/kept-session.ts";
import { createManagerApproval } from "#main/staff/manager-approval.ts";
import { assertLocalPermission, assertWorksHere, NOT_RECOGNISED } from "#main/staff/permissions.ts";
import { createStaffOnDuty } from "#main/staff/session.ts";
import { registerAuthIpc } from "./auth.ts";
import { registerBillingIpc } from "./billing.ts";
import { type DeviceFamily, registerDeviceIpc } from "./device.ts";
import { registerMirrorIpc } from "./mirror.ts";

/** The families of the offline counter, which share who is on duty and what syncs. */
export function registerCounter(services: Omit<DeviceFamily, "staff" | "approve" | "assertPermission">) {
  const staff = createStaffOnDuty((userId) => noteSignedIn(services.db, userId));
  const assertPermission = (key: string | null) => {
    const userId = staff.actingUserId();
    // With nobody on duty here, only a session confirmed by the server lets the check go on, with
    // a null user.
    if (userId === null && !services.isServerConfirmed()) throw new Error(NOT_RECOGNISED);
    assertLocalPermission(services.db, userId, key);
  };
  const approve = createManagerApproval({ ...services, staff });
  const { pushOutboxNow, stopDeviceSync } = registerDeviceIpc({
    ...services,
    staff,
    approve,
    assertPermission,
  });
  // Billing gets this stricter check: holding the key is not enough, the person must also pass
  // assertWorksHere.
  const assertMayMake = (key: string) => {
    assertPermission(key);
    assertWorksHere(services.db, staff.actingUserId());
  };
  registerBillingIpc({ ...services, staff, assertPermission: assertMayMake, pushOutboxNow });
  registerAuthIpc({ ...services, staff });
  registerMirrorIpc({ ...services, assertPermission });
  return { assertPermission, approve, staff, stop: stopDeviceSync };
}
