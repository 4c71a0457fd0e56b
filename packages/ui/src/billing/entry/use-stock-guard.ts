import { useMemo } from "react";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { CartLine } from "../lines/line.ts";
import { checkStock, isBelowCost } from "../lines/stock-guard.ts";

type Checked = Parameters<typeof checkStock>;

/** The shop's stock rules, as they hold for the person at the counter. */
export function useStockGuard() {
  const canOverrideStock = usePermission("billing.stock.override");
  const canSeeCost = usePermission("billing.margin.view");
  const { outOfStockPolicy, warnBelowPurchasePrice } = useSettings().inventory;
  const warnsBelowCost = warnBelowPurchasePrice && canSeeCost;

  const taxPolicy = useTaxPolicy();

  return useMemo(() => {
    const rules = { outOfStockPolicy, canOverrideStock };
    return {
      checkStock: (item: Checked[1], adding: string, inCart?: Checked[3]) =>
        checkStock(rules, item, adding, inCart),
      isBelowCost: (line: CartLine) => warnsBelowCost && isBelowCost(line, taxPolicy),
    };
  }, [outOfStockPolicy, canOverrideStock, warnsBelowCost, taxPolicy]);
}
