/*
 * Builds sample data for cart code: a sellable unit, an item with several units, and a billing
 * policy. The two builders start from defaults and let the caller replace single fields.
 */
import type { ItemResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { BILLING_SETTINGS_DEFAULTS, type BillingSettings } from "#shared/settings/billing.ts";
import { type BillingRights, resolveBillingPolicy } from "#ui/data/billing-rules.ts";
import type { CartItem } from "./line.ts";

export const plainUnit = (unit: Partial<SellableUnit>): SellableUnit => ({
  unitId: "piece",
  packId: null,
  code: "pcs",
  name: "Piece",
  factorToPrimary: "1",
  isPrimary: false,
  priceOverride: null,
  ...unit,
});

/**
 * Both packs share `unitId` and `code`, so only `packId` tells them apart. Ten pieces have no
 * price of their own and come to 10 × 100.00 = 1000.00; the dozen is set to 1100.00, below the
 * 1200.00 of twelve pieces.
 */
export const rice: CartItem & Pick<ItemResponse, "itemUnits"> = {
  id: "rice",
  name: "Rice",
  itemCode: "R1",
  categoryName: "Grain",
  hsnCode: "1006",
  unitId: "piece",
  uom: "pcs",
  sellableUnits: [
    plainUnit({ isPrimary: true }),
    plainUnit({ packId: "ten", unitId: "box", code: "box", factorToPrimary: "10" }),
    plainUnit({
      packId: "dozen",
      unitId: "box",
      code: "box",
      factorToPrimary: "12",
      priceOverride: "1100.00",
    }),
  ],
  gstRate: "18",
  gstType: "inclusive",
  sellingPrice: "100.00",
  mrp: "120.00",
  minSellingPrice: "90.00",
  tierPrices: [],
  itemUnits: [],
};

const RIGHTS: BillingRights = { canEditPrice: true, canEditIssued: true, canOverrideDiscount: false };

/**
 * Later spreads win, so what the caller passes beats the defaults. The registration is fixed as
 * "regular".
 */
export const policyWith = (billing: BillingSettings, rights: Partial<BillingRights> = {}) =>
  resolveBillingPolicy(
    { ...BILLING_SETTINGS_DEFAULTS, ...billing },
    { ...RIGHTS, ...rights },
    {
      gstin: "33ABCDE1234F1Z5",
      gstRegistrationType: "regular",
    },
  );
