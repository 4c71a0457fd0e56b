/*
 * Renders the switches for what a bill needs to know about its customer and how walk-in customers
 * are treated, plus the action on clicking a customer, all bound to the billing draft.
 */
import { ITEM_CLICK_ACTIONS } from "#shared/settings/billing.ts";
import { choiceOf, switchOf } from "../kit/draft.ts";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { BillingTabProps } from "./billing-draft.ts";

/**
 * The first two rows set their guide after the spread so that it overrides one from the helper.
 * Changes reach the draft only and are not saved here.
 */
export const CustomerTab = ({ billing }: BillingTabProps) => (
  <SettingsSection title="settings.billing.customerRequirements" layout="inline">
    <SettingsToggleRow
      {...switchOf(billing, "requireCustomerNameOnBill")}
      guide="settings.billing.require-customer-name"
    />
    <SettingsToggleRow
      {...switchOf(billing, "requireCustomerPhoneOnBill")}
      guide="settings.billing.require-customer-phone"
    />
    <SettingsToggleRow {...switchOf(billing, "autoRegisterWalkIn")} />
    <SettingsToggleRow {...switchOf(billing, "allowWalkInCredit")} />
    <SettingsToggleRow {...switchOf(billing, "showCustomerDues")} />
    <SettingsPillRow {...choiceOf(billing, "customerClickAction", ITEM_CLICK_ACTIONS, "customerClick_")} />
  </SettingsSection>
);
