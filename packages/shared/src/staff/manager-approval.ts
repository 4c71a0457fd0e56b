import { z } from "zod";
import type { CounterUser, PinVerifyResult } from "./local-session.ts";

/** Somebody who may manage the shop, and what shows it: their PIN, or where nobody has one their password. */
export const ManagerApprovalSchema = z.object({ userId: z.string(), secret: z.string() });
export type ManagerApproval = z.infer<typeof ManagerApprovalSchema>;

/** Stands in for an answer until one of these people approves; `refusal` says why what was typed did not do. */
export type ApprovalQuestion = {
  approvers: CounterUser[];
  refusal?: Extract<PinVerifyResult, { ok: false }>;
};
