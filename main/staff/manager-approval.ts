import { readEnrolment } from "#main/device/enrolment.ts";
import { forgetDeviceTokens, type TokenStore } from "#main/device/tokens.ts";
import type { ServerApi } from "#main/server/api.ts";
import type { ShopClock } from "#main/server/shop-clock.ts";
import { MeResponseSchema } from "#shared/session/session.ts";
import type { CounterUser } from "#shared/staff/local-session.ts";
import { type ApprovalQuestion, ManagerApprovalSchema } from "#shared/staff/manager-approval.ts";
import { type Manager, readManagers } from "./managers.ts";
import { readPasswordProof } from "./password-proof.ts";
import { isLocked, listLocalUsers, pinRefusal } from "./pin.ts";
import type { StaffOnDuty } from "./session.ts";
import { MANAGES_SHOP, managesShop } from "./users.ts";

const ManagerSchema = MeResponseSchema.pick({ tenantId: true, permissions: true, user: true });

interface ApprovalOptions extends TokenStore {
  api: Pick<ServerApi, "callApi">;
  staff: Pick<StaffOnDuty, "actingUserId">;
  clock: Pick<ShopClock, "steady">;
  isServerConfirmed: () => boolean;
  isFormerServerThere: () => Promise<boolean>;
}

/**
 * "nobody": the counter can ask nobody itself, and whoever may manage the shop confirms the server when it is in use.
 * `believedBy`: that person's name, by the word of the server on trial alone.
 */
type Approval = "approved" | "nobody" | { believedBy: string } | ApprovalQuestion;

export const isQuestion = (answer: Approval | false): answer is ApprovalQuestion =>
  typeof answer === "object" && "approvers" in answer;

/**
 * Whoever gives a counter another server, or another shop, decides where its sales go and who may sign in. A counter that
 * belongs to a shop therefore asks its own copy of the staff list, before it believes a word of the new one.
 */
export function createManagerApproval(options: ApprovalOptions) {
  const { db, api, staff, clock, isServerConfirmed, isFormerServerThere } = options;

  /** The name of whoever manages the shop, by the word of the server in use; who may activate a counter in another, it says itself. */
  async function managerThere(leavesShop: boolean): Promise<string | null> {
    const answer = await api.callApi("GET", "/api/v1/me").catch(() => null);
    const person = ManagerSchema.safeParse(answer).data;
    if (!person) return null;
    const managesOurs =
      person.tenantId === readEnrolment(db)?.tenantId && person.permissions.includes(MANAGES_SHOP);
    return leavesShop || managesOurs ? person.user.name : null;
  }

  const asCounterUser = ({ id, name, lockedUntil }: Manager): CounterUser => ({
    id,
    name,
    hasPin: false,
    lockedUntil: isLocked(lockedUntil, clock.steady()) ? lockedUntil : null,
    roleName: null,
  });

  /** By PIN; a server that is not confirmed may name anybody as signed in, so there a password that is known here serves too. */
  function findApprovers(): CounterUser[] {
    const users = listLocalUsers(db, clock.steady()).filter(({ id }) => managesShop(db, id));
    if (isServerConfirmed()) return users.filter(({ hasPin }) => hasPin);
    const others = readManagers(db).filter(({ id }) => !users.some((user) => user.id === id));
    return [...users, ...others.map(asCounterUser)].filter(
      ({ id, hasPin }) => hasPin || readPasswordProof(options, id) !== null,
    );
  }

  return async function approve(given: unknown, { leavesShop = false } = {}): Promise<Approval> {
    const isConfirmed = isServerConfirmed();
    if (!readEnrolment(db) || (isConfirmed && managesShop(db, staff.actingUserId()))) return "approved";
    const approvers = findApprovers();
    if (approvers.length === 0) {
      if (isConfirmed && (await managerThere(false)) !== null) return "approved";
      // Who confirms the new server is known from that server alone: it must get nothing that signs in at the shop's own.
      forgetDeviceTokens(db);
      if (isConfirmed || (await isFormerServerThere())) return "nobody";
      const believedBy = await managerThere(leavesShop);
      return believedBy === null ? "nobody" : { believedBy };
    }
    const approval = ManagerApprovalSchema.safeParse(given).data;
    const approver = approvers.find(({ id }) => id === approval?.userId);
    if (!approval || !approver) return { approvers };
    const byPassword = () => readPasswordProof(options, approver.id);
    const refusal = await pinRefusal(
      db,
      approver.id,
      approval.secret,
      clock.steady(),
      approver.hasPin ? undefined : byPassword,
    );
    return refusal ? { approvers, refusal } : "approved";
  };
}

export type Approve = ReturnType<typeof createManagerApproval>;
