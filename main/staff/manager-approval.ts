import type { Database } from "better-sqlite3";
import { readEnrolment } from "#main/device/enrolment.ts";
import { forgetDeviceTokens } from "#main/device/tokens.ts";
import type { ServerApi } from "#main/server/api.ts";
import { MeResponseSchema } from "#shared/session/session.ts";
import { type ApprovalQuestion, ManagerApprovalSchema } from "#shared/staff/manager-approval.ts";
import { checkPin, listLocalUsers } from "./pin.ts";
import type { StaffOnDuty } from "./session.ts";
import { readUser } from "./users.ts";

const MANAGES_SHOP = "settings.global";

const ManagerSchema = MeResponseSchema.pick({ tenantId: true, permissions: true });

interface ApprovalOptions {
  db: Database;
  api: Pick<ServerApi, "callApi">;
  staff: Pick<StaffOnDuty, "actingUserId">;
  clock: () => Date;
}

/**
 * Whoever gives a counter another server, or another shop, decides where its sales go and who may sign in. A counter that
 * belongs to a shop therefore asks its own copy of the staff list, before it believes a word of the new one.
 */
export function createManagerApproval({ db, api, staff, clock }: ApprovalOptions) {
  const managesShop = (userId: string | null) =>
    userId !== null && readUser(db, userId)?.permissions.includes(MANAGES_SHOP) === true;

  /** A shop that allows no copy leaves no staff list here, and only its server knows. */
  async function isManagerThere(): Promise<boolean> {
    const answer = await api.callApi("GET", "/api/v1/me").catch(() => null);
    const person = ManagerSchema.safeParse(answer).data;
    return (
      person?.tenantId === readEnrolment(db)?.tenantId && person?.permissions.includes(MANAGES_SHOP) === true
    );
  }

  /** "nobody": whoever may manage the shop has no PIN here, and confirms the server when it is in use. */
  return async function approve(given: unknown): Promise<"approved" | "nobody" | ApprovalQuestion> {
    if (!readEnrolment(db) || managesShop(staff.actingUserId())) return "approved";
    const approvers = listLocalUsers(db, clock()).filter(({ id, hasPin }) => hasPin && managesShop(id));
    const approval = ManagerApprovalSchema.safeParse(given).data;
    if (approvers.length === 0) {
      if (await isManagerThere()) return "approved";
      // Who confirms the new server is known from that server alone: it must get nothing that signs in at the shop's own.
      forgetDeviceTokens(db);
      return "nobody";
    }
    if (!approvers.some(({ id }) => id === approval?.userId) || !approval) return { approvers };
    const refusal = await checkPin(db, approval.userId, approval.pin, clock());
    return refusal.ok ? "approved" : { approvers, refusal };
  };
}

export type Approve = ReturnType<typeof createManagerApproval>;
