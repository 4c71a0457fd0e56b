import { useCallback, useMemo, useState } from "react";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { cartDiscountUnit, switchDiscountMode } from "./discount-unit.ts";
import type { CartLine } from "./line.ts";

export type SetLines = (change: (lines: readonly CartLine[]) => readonly CartLine[]) => void;

/**
 * The unit of the discount column: that of the discounts there are, else the one chosen last. Whoever clears the only one to
 * type another goes on in its unit.
 */
export function useLineDiscountUnit(
  { id, lines, setLines }: { id: string; lines: readonly CartLine[]; setLines: SetLines },
  policy: BillingPolicy,
) {
  const [chosen, setChosen] = useState<DiscountType | null>(null);
  const [last, keep] = useState<{ id: string; unit: DiscountType | null }>({ id, unit: null });
  const unit = cartDiscountUnit(lines);
  if (last.id !== id || (unit && unit !== last.unit)) keep({ id, unit });
  const ofBill = unit ?? (last.id === id ? last.unit : null);
  const itemDiscountType = ofBill ?? chosen ?? policy.itemDiscountType;
  const cartPolicy = useMemo(() => ({ ...policy, itemDiscountType }), [policy, itemDiscountType]);
  const onDiscUnit = useCallback(
    (unit: DiscountType) => {
      setChosen(unit);
      keep({ id, unit });
      setLines((current) => switchDiscountMode(current, unit));
    },
    [id, setLines],
  );
  return { cartPolicy, onDiscUnit };
}
