import { useFeature } from "#ui/session/modules.ts";
import { POS_DOC_TYPES, type PosDocType } from "./constants.ts";

/** What a billing screen can issue: without the module no screen would show an estimate again. */
export function useDocTypes(current: PosDocType): readonly PosDocType[] {
  const hasEstimates = useFeature("estimates");
  return POS_DOC_TYPES.filter((type) => type === "invoice" || type === current || hasEstimates);
}
