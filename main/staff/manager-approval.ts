import { readEnrolment } from "#main/device/enrolment.ts";
import { forgetDeviceTokens, type TokenStore } from "#main/device/tokens.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import { MeResponseSchema } from "#shared/session/session.ts";
import { type ApprovalQuestion, ManagerApprovalSchema } from "#shared/staff/manager-approval.ts";
import { readPasswordProof } from "./password-proof.ts";
import { checkPin, listLocalUsers } from "./pin.ts";
import type { StaffOnDuty } from "./session.ts";
import { MANAGES_SHOP, managesShop } from "./users.ts";

const ManagerSchema = MeResponseSchema.pick({ tenantId: true, permissions: true });

interface ApprovalOptions extends TokenStore {
  api: Pick<ServerApi, "callApi">;
  staff: Pick<StaffOnDuty, "actingUserId">;
  clock: Pick<ShopClock, "steady">;
  isServerConfirmed: () => boolean;
}

/**
 * Whoever gives a counter another server, or another shop, decides where its sales go and who may sign in. A counter that
 * belongs to a shop therefore asks its own copy of the staff list, before it believes a word of the new one.
 */
export function createManagerApproval(options: ApprovalOptions) {
  const { db, api, staff, clock, isServerConfirmed } = options;

  /** A shop that allows no copy leaves no staff list here, and only its server knows. */
  async function isManagerThere(): Promise<boolean> {
    const answer = await api.callApi("GET", "/api/v1/me").catch(() => null);
    const person = ManagerSchema.safeParse(answer).data;
    return (
      person?.tenantId === readEnrolment(db)?.tenantId && person?.permissions.includes(MANAGES_SHOP) === true
    );
  }

  /** By PIN; a server that is not confirmed may name anybody as signed in, so there a password that is known here serves too. */
  function findApprovers() {
    const managers = listLocalUsers(db, clock.steady()).filter(({ id }) => managesShop(db, id));
    const withPin = managers.filter(({ hasPin }) => hasPin);
    if (withPin.length > 0 || isServerConfirmed()) return withPin;
    return managers.filter(({ id }) => readPasswordProof(options, id) !== null);
  }

  /** "nobody": the counter can ask nobody itself, and whoever may manage the shop confirms the server when it is in use. */
  return async function approve(given: unknown): Promise<"approved" | "nobody" | ApprovalQuestion> {
    const isManager = () => managesShop(db, staff.actingUserId());
    if (!readEnrolment(db) || (isServerConfirmed() && isManager())) return "approved";
    const approvers = findApprovers();
    if (approvers.length === 0) {
      if (isManager() || (await isManagerThere())) return "approved";
      // Who confirms the new server is known from that server alone: it must get nothing that signs in at the shop's own.
      forgetDeviceTokens(db);
      return "nobody";
    }
    const approval = ManagerApprovalSchema.safeParse(given).data;
    const approver = approvers.find(({ id }) => id === approval?.userId);
    if (!approval || !approver) return { approvers };
    const byPassword = () => readPasswordProof(options, approver.id);
    const refusal = await checkPin(
      db,
      approver.id,
      approval.secret,
      clock.steady(),
      approver.hasPin ? undefined : byPassword,
    );
    return refusal.ok ? "approved" : { approvers, refusal };
  };
}

export type Approve = ReturnType<typeof createManagerApproval>;
