import type { Notices } from "#main/device/notices.ts";
import type { NumberedPaper } from "#shared/sync/counter-notices.ts";
import type { Inquiry } from "./inquiry.ts";
import { findHolders } from "./number-holder.ts";

const KINDS: NumberedPaper["kind"][] = ["invoice", "estimate", "draft"];

/** An older copy of this counter's data was put back, and lacks documents that had not been delivered. */
export function sayMissing(notices: Notices, papers: readonly NumberedPaper[]): Promise<void> {
  const known = notices.find("missing numbers")?.papers ?? [];
  const all = new Map([...known, ...papers].map((paper) => [paper.number, paper]));
  notices.say({ kind: "missing numbers", papers: [...all.values()], isCertain: false });
  return notices.settled();
}

/** Some may have reached the shop after all, without an answer. */
export async function checkMissing({ db, api, notices }: Inquiry): Promise<void> {
  const notice = notices.find("missing numbers");
  if (!notice || notice.isCertain) return;
  const booked = new Set<string>();
  const asked = new Set<string>();
  for (const kind of KINDS) {
    const numbers = notice.papers.flatMap((paper) =>
      paper.kind === kind && !paper.isMissing ? paper.number : [],
    );
    if (numbers.length === 0) continue;
    // Not everybody may read estimates and drafts: then the next one is asked.
    const holders = await findHolders(db, api, kind, numbers).catch(() => null);
    if (!holders) continue;
    for (const number of numbers) asked.add(number);
    for (const { number } of holders) booked.add(number);
  }
  // Somebody has dealt with it meanwhile.
  if (notices.find("missing numbers") !== notice) return;
  const papers = notice.papers
    .filter(({ number }) => !booked.has(number))
    .map((paper) => (asked.has(paper.number) ? { ...paper, isMissing: true as const } : paper));
  if (papers.length === 0) notices.close("missing numbers");
  else
    notices.say({ kind: "missing numbers", papers, isCertain: papers.every(({ isMissing }) => isMissing) });
}
