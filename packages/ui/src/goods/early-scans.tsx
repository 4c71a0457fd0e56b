import { useLayoutEffect } from "react";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useScanner } from "./use-scanner.ts";

/** What was scanned before a form was there, while its document was still being read: the codes of each scan. */
export type EarlyScans = string[][];

/** In the place of a form while its document is still being read: the goods may be under the scanner already. */
export function PendingGoods({ early }: { early: EarlyScans }) {
  useScanner((...codes) => void early.push(codes));
  return <DetailPending error={null} />;
}

/** The form is there, and takes what was scanned before. */
export function useEarlyScans(early: EarlyScans, addByCode: (...codes: string[]) => Promise<void>): void {
  useLayoutEffect(() => {
    for (const codes of early.splice(0)) void addByCode(...codes);
  });
}
