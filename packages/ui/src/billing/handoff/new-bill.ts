import { useCallback } from "react";
import { useNavigate } from "react-router";
import { BILLING_SETTINGS_DEFAULTS, type DEFAULT_BILLING_SCREENS } from "#shared/settings/billing.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { newBillNavState } from "./handoff.ts";

export type BillingScreen = (typeof DEFAULT_BILLING_SCREENS)[number];

export const BILLING_SCREEN_PATHS = {
  pos: BILLING_ROUTES.pos,
  quick: BILLING_ROUTES.quickPos,
  invoice: BILLING_ROUTES.invoice,
} as const satisfies Record<BillingScreen, string>;

/** Opens a new bill on the screen that the shop bills on. */
export function useNewBill() {
  const navigate = useNavigate();
  const canBill = usePermission("billing.invoice.create");
  const { defaultBillingScreen } = { ...BILLING_SETTINGS_DEFAULTS, ...useSettingsBundle().data?.billing };
  const newBill = useCallback(() => {
    if (canBill) void navigate(BILLING_SCREEN_PATHS[defaultBillingScreen], newBillNavState());
  }, [canBill, defaultBillingScreen, navigate]);
  return { canBill, defaultScreen: defaultBillingScreen, newBill };
}
