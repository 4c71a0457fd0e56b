import { useLayoutEffect } from "react";
import { gstRateOfCategory } from "#shared/commerce/categories.ts";
import { isTaxableCategory } from "#shared/money/gst.ts";
import { useCategories, useUnits } from "#ui/data/properties.ts";
import { useSettings, useTaxPolicy } from "#ui/data/settings.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { suggestedSellingPrice } from "./pricing.ts";
import type { ItemForm } from "./use-item-form.ts";

/**
 * What the form fills in by itself follows what it was made of, on whatever tab that is changed: the GST rate its
 * category, the selling price the cost, the units and the GST. What somebody has typed or chosen stays.
 */
export function useProposals(form: ItemForm) {
  const { values, baseline, situation } = form;
  const { data: categories = [] } = useCategories();
  const { data: units = [] } = useUnits();
  const { defaultMarginPct, defaultCostPriceType } = useSettings().inventory;
  const taxPolicy = useTaxPolicy();
  const costPriceType = values.costPriceType || defaultCostPriceType;

  // A copy has the rate of its original.
  const isRateOpen = situation.isNew && !baseline.sellingPrice && !form.isFilled("gstRate");
  const rate = gstRateOfCategory(categories, values.categoryId) ?? baseline.gstRate;
  const proposedPrice = () =>
    suggestedSellingPrice(
      { ...values, purchasePrice: stripTrailingZeros(values.purchasePrice), sellingPrice: "" },
      defaultMarginPct,
      { costPriceType, taxPolicy, units },
    );

  useLayoutEffect(() => {
    if (isRateOpen && isTaxableCategory(values.taxCategory) && values.gstRate !== rate)
      form.propose({ gstRate: rate });
    if (!form.isProposed("sellingPrice")) return;
    // A cost that is empty for a moment, while it is corrected, changes nothing.
    const sellingPrice = proposedPrice();
    if (sellingPrice && Number(sellingPrice) !== Number(values.sellingPrice)) form.propose({ sellingPrice });
  });

  return {
    /** Once a cost was typed. */
    proposePrice() {
      const sellingPrice = values.sellingPrice.trim() ? null : proposedPrice();
      if (!sellingPrice) return;
      form.propose({ sellingPrice });
      form.markFilled("sellingPrice");
    },
  };
}
