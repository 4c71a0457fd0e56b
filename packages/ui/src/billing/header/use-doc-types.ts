import { useFeature } from "#ui/session/modules.ts";
import { POS_DOC_TYPES, type PosDocType } from "../constants.ts";

export const DOC_TYPE_LABELS = {
  invoice: "billing.pos.invoice",
  estimate: "billing.invoice.estimate",
} as const satisfies Record<PosDocType, string>;

/** What a billing screen can issue: without the module no screen would show an estimate again. */
export function useDocTypes(current: PosDocType): readonly PosDocType[] {
  const hasEstimates = useFeature("estimates");
  return POS_DOC_TYPES.filter((type) => type === "invoice" || type === current || hasEstimates);
}
