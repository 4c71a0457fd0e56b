import { useFeature } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { POS_DOC_TYPES, type PosDocType } from "../constants.ts";

export const DOC_TYPE_LABELS = {
  invoice: "billing.pos.invoice",
  estimate: "billing.invoice.estimate",
} as const satisfies Record<PosDocType, string>;

/** What this person may make. Without the module no screen would show an estimate again. */
export function useOwnDocTypes(): readonly PosDocType[] {
  const invoice = usePermission("billing.invoice.create");
  const mayEstimate = usePermission("estimates.create");
  const estimate = useFeature("estimates") && mayEstimate;
  return POS_DOC_TYPES.filter((type) => ({ invoice, estimate })[type]);
}

/** What a billing screen offers: also what the document is already. */
export function useDocTypes(current: PosDocType): readonly PosDocType[] {
  const own = useOwnDocTypes();
  return POS_DOC_TYPES.filter((type) => type === current || own.includes(type));
}
