import { isApiUnreachable, isRefusal, wasNeverSent } from "#ui/api/errors.ts";
import type { OpenBill } from "../sale/open-bill.ts";

/**
 * How far a sale has come into the shop's books. From the moment in which its number is asked for it may stand there already,
 * and nobody here has heard of it.
 */
export type Step =
  | { at: "nothing sent"; billId: null }
  | { at: "draft on its way"; billId: null }
  | { at: "draft there"; billId: string }
  | { at: "number on its way"; billId: string | null; before: Step }
  | { at: "unanswered"; billId: string | null };

/** As the open bill is written down. After a power cut nobody knows whether a number on its way has arrived. */
export function stepOf({ sent }: Pick<OpenBill, "sent">): Step {
  if (!sent) return { at: "nothing sent", billId: null };
  const { billId, isIssuing } = sent;
  if (isIssuing) return { at: "unanswered", billId };
  return billId === null ? { at: "draft on its way", billId } : { at: "draft there", billId };
}

export const sentBy = ({ at, billId }: Step): OpenBill["sent"] =>
  at === "nothing sent" ? null : { billId, isIssuing: at === "number on its way" || at === "unanswered" };

type Answer = "refused" | "failed" | "never sent" | "silence";

/** "kept here": the counter takes it into its own books. "in doubt": only the server can tell whether it has it. */
type Next = "told" | "kept here" | "in doubt";

/** A late draft without a number harms nobody. */
const WITHOUT_NUMBER: Record<Answer, Next> = {
  refused: "told",
  failed: "told",
  "never sent": "kept here",
  silence: "kept here",
};

/** What becomes of a sale whose save ends without its document. Any other cell sells goods twice, or holds up the till. */
const NEXT: Record<Step["at"], Record<Answer, Next>> = {
  "nothing sent": WITHOUT_NUMBER,
  "draft on its way": WITHOUT_NUMBER,
  "draft there": WITHOUT_NUMBER,
  "number on its way": {
    refused: "told",
    failed: "in doubt",
    "never sent": "kept here",
    silence: "in doubt",
  },
  // An answer speaks of this try only, and not of the one before it.
  unanswered: { refused: "told", failed: "in doubt", "never sent": "in doubt", silence: "in doubt" },
};

export function nextAfter({ at }: Step, error: unknown): Next {
  if (isRefusal(error)) return NEXT[at].refused;
  if (wasNeverSent(error)) return NEXT[at]["never sent"];
  return NEXT[at][isApiUnreachable(error) ? "silence" : "failed"];
}
