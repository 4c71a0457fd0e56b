/**
 * What a reply says of the request behind it. "refused": nothing was done. "failed": the server speaks, but may have
 * done the work. "no answer": something in front of the server spoke, or nobody did.
 */
export type ReplyJudgement = "done" | "refused" | "failed" | "no answer";

const UPGRADE_REQUIRED_STATUS = 426;

/** The envelope tells the shop's server from a gateway, a router's sign-in page or any other program. */
export function judgeReply(status: number, hasEnvelope: boolean): ReplyJudgement {
  if (status === UPGRADE_REQUIRED_STATUS) return "refused";
  if (!hasEnvelope) return "no answer";
  if (status >= 200 && status <= 299) return "done";
  return status >= 400 && status <= 499 ? "refused" : "failed";
}
