/**
 * What a reply says of the request behind it. "refused": nothing was done. "failed": the server speaks, but may have
 * done the work. "no answer": something in front of the server spoke, or nobody did.
 */
export type ReplyJudgement = "done" | "refused" | "failed" | "no answer";

const UPGRADE_REQUIRED_STATUS = 426;

/** Whether a reply's JSON stands in the envelope in which the shop's server puts everything but sign-ins. */
export const hasEnvelope = (json: unknown): json is { success: boolean } =>
  typeof json === "object" && json !== null && "success" in json && typeof json.success === "boolean";

/** The envelope tells the shop's server from a gateway, a router's sign-in page or any other program. */
export function judgeReply(status: number, isInEnvelope: boolean): ReplyJudgement {
  if (status === UPGRADE_REQUIRED_STATUS) return "refused";
  if (!isInEnvelope) return "no answer";
  if (status >= 200 && status <= 299) return "done";
  return status >= 400 && status <= 499 ? "refused" : "failed";
}
