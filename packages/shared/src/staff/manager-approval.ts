import { z } from "zod";
import type { CounterUser, PinVerifyResult } from "./local-session.ts";

/** Somebody who may manage the shop, and the PIN that shows it. */
export const ManagerApprovalSchema = z.object({ userId: z.string(), pin: z.string() });
export type ManagerApproval = z.infer<typeof ManagerApprovalSchema>;

/** Stands in for an answer until one of these people approves; `refusal` says why the PIN that was typed did not. */
export type ApprovalQuestion = {
  approvers: CounterUser[];
  refusal?: Extract<PinVerifyResult, { ok: false }>;
};
