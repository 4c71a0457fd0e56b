import { useCallback, useMemo, useState } from "react";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { cartDiscountUnit, switchDiscountMode } from "./discount-unit.ts";
import type { CartLine } from "./line.ts";

export type SetLines = (change: (lines: readonly CartLine[]) => readonly CartLine[]) => void;

/** The unit of the discount column: that of the discounts there are, else the one chosen last. */
export function useLineDiscountUnit(lines: readonly CartLine[], setLines: SetLines, policy: BillingPolicy) {
  const [chosen, setChosen] = useState<DiscountType | null>(null);
  const itemDiscountType = cartDiscountUnit(lines, chosen ?? policy.itemDiscountType);
  const cartPolicy = useMemo(() => ({ ...policy, itemDiscountType }), [policy, itemDiscountType]);
  const onDiscUnit = useCallback(
    (unit: DiscountType) => {
      setChosen(unit);
      setLines((current) => switchDiscountMode(current, unit));
    },
    [setLines],
  );
  return { cartPolicy, onDiscUnit };
}
