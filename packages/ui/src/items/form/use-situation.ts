/*
 * Gathers settings, rights, field rules and lists into the one object that the form's checks read.
 * Tiers, units and branches count as empty until their data is there, so callers need not handle
 * undefined.
 */
import type { BranchList } from "#shared/commerce/branches.ts";
import { useBranches, useRulesBranch } from "#ui/data/branches.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { useUnits } from "#ui/data/properties.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { itemFieldRules } from "./field-rules.ts";
import type { ItemFormSituation } from "./validate.ts";

/** What the shop's settings and the person's rights make of the form. */
export function useItemFormSituation(isNew: boolean): ItemFormSituation {
  const { itemCodeMode } = useSettings().inventory;
  const rulesBranch = useRulesBranch();
  return {
    isNew,
    seesCost: usePermission("billing.margin.view"),
    typesItemCode: itemCodeMode === "manual",
    fields: itemFieldRules(useItemFieldConfig().data),
    tiers: usePriceTiers().data ?? [],
    units: useUnits().data ?? [],
    branches: branchesWithOwnPrices(useBranches().data).filter(({ id }) => rulesBranch(id)),
  };
}

/** The branches that may sell an item at a price of their own. */
function branchesWithOwnPrices(list: BranchList | undefined) {
  if (list?.sharing?.itemPrice !== "perBranch") return [];
  const selling = list.branches.filter((branch) => branch.isActive && branch.isTrading);
  // A single selling branch gets no price of its own. The count is taken before the caller filters
  // by rulesBranch: with two selling branches, a person who rules one of them still gets that one.
  return selling.length > 1 ? selling : [];
}
