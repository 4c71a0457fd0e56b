/*
 * Shows the billing settings as a save bar, a row of tabs and the content of the chosen tab. One
 * draft is opened in the panel and handed to whichever tab is rendered, so edits made on several
 * tabs gather in the same draft and go through the same save bar. The tabs write to that draft
 * through the field helpers and hold no copy of their own. The bank list under the payment tab
 * stands apart: it reads the accounts straight from the settings and changes nothing here.
 */
import { useState } from "react";
import { Link } from "react-router";
import { invoiceBankAccounts, type MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { DEFAULT_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import { ITEM_CLICK_ACTIONS, ROUND_OFF_MODES } from "#shared/settings/billing.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { choiceOf, fieldOf, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsLock, SettingsSaveBar, SettingsTabs } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { type BillingTabProps, withoutEmptyCharges } from "./billing-draft.ts";
import { CorrectionsTab } from "./corrections-tab.tsx";
import { DiscountsTab } from "./discounts-tab.tsx";
import { DocumentsTab } from "./documents-tab.tsx";
import { GeneralTab } from "./general-tab.tsx";

/**
 * Each row names one draft field, and the helper supplies its value and change handler. Where a
 * guide is given it follows the spread, so it wins over a guide coming from the helper; keep that
 * order.
 */
const CustomerTab = ({ billing }: BillingTabProps) => (
  <SettingsSection title="settings.billing.customerRequirements">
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

/**
 * The round-off switch stands outside the lock it controls. Inside, it would be locked as soon as
 * it was turned off, and nobody could turn it on again. The payment mode "none" has its own text
 * key, while every other mode borrows its label from the point-of-sale texts under
 * "billing.pos.method.".
 */
const PaymentTab = ({ billing }: BillingTabProps) => (
  <>
    <SettingsSection title="settings.billing.paymentDefaults">
      <SettingsPillRow
        {...fieldOf(billing, "paymentEntry")}
        options={[
          { value: "inline", label: translate("settings.billing.payInline") },
          { value: "modal", label: translate("settings.billing.payModal") },
        ]}
      />
      <SettingsToggleRow {...switchOf(billing, "defaultFullyPaid")} />
      <SettingsPillRow
        {...fieldOf(billing, "defaultPaymentMode")}
        options={DEFAULT_PAYMENT_MODES.map((value) => ({
          value,
          label: translate(
            value === "none" ? "settings.billing.payMode_none" : `billing.pos.method.${value}`,
          ),
        }))}
      />
    </SettingsSection>
    <SettingsSection title="settings.billing.roundOff">
      <SettingsToggleRow {...switchOf(billing, "enableRoundOff")} />
      <SettingsLock locked={!billing.draft.enableRoundOff}>
        <SettingsPillRow {...choiceOf(billing, "roundOffMode", ROUND_OFF_MODES, "roundOffMode_")} />
        <SettingsToggleRow {...switchOf(billing, "showRoundOffLine")} />
      </SettingsLock>
    </SettingsSection>
  </>
);

/** The banks that customers can pay into; they are kept with the other accounts. */
function InvoiceBanks({ accounts }: { accounts: readonly MoneyAccountBundle[] }) {
  // The permission decides only whether the link to the accounts page appears. The banks
  // themselves are listed for whoever can open this tab.
  const canManage = usePermission("accounting.account.manage");
  // A bank without a bankName is shown by its account name; an empty bankName is not replaced,
  // since ?? reacts to null and undefined only. Missing details are filtered out before joining,
  // so an account number "123" without an ifsc reads "123", with no dangling dot. An empty list
  // gives the notice instead.
  const banks = invoiceBankAccounts(accounts, null);
  return (
    <SettingsSection title="settings.billing.invoiceBanks">
      {banks.map((bank) => (
        <div key={bank.id} className="border-b border-line-soft py-3">
          <span className="flex items-center gap-2 font-medium">
            {bank.bankName ?? bank.name}
            {bank.isInvoiceDefault && (
              <ToneBadge>{translate("settings.billing.invoiceBankDefault")}</ToneBadge>
            )}
          </span>
          <span className="input-mono text-label text-ink-3">
            {[bank.accountNumber, bank.ifsc].filter(Boolean).join(" · ")}
          </span>
        </div>
      ))}
      {banks.length === 0 && (
        <p className="py-3 text-ink-2">{translate("settings.billing.noInvoiceBanks")}</p>
      )}
      {canManage && (
        <Link
          to={ACCOUNTING_ROUTES.bankCash}
          className="self-start py-3 text-accent-ink underline-offset-2 hover:underline"
          {...guideId("settings.billing.manage-banks")}
        >
          {translate("settings.billing.manageBanks")}
        </Link>
      )}
    </SettingsSection>
  );
}

/**
 * The key order here is the order of the tabs on screen. Each key is also combined with the prefix
 * "settings.billing.tab_" to find its label, so a new entry needs a matching text.
 */
const TABS = {
  general: GeneralTab,
  customer: CustomerTab,
  discounts: DiscountsTab,
  payment: PaymentTab,
  documents: DocumentsTab,
  corrections: CorrectionsTab,
};
/**
 * Derived from the map, so a tab cannot be selected in code without a component behind it.
 * Object.keys returns plain strings, which is why the panel casts its result to this type.
 */
type BillingTab = keyof typeof TABS;

/** What a bill must carry, how the counter works, and what may still be changed afterwards. */
export function BillingSettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  // Lives above the tabs on purpose: the content below is keyed by tab and remounts on each
  // switch, and a draft kept inside it would be lost at that moment.
  const billing = useSettingsDraft("billing", settings.billing, withoutEmptyCharges);
  const [tab, setTab] = useState<BillingTab>("general");
  // Capitalised because JSX treats a lowercase tag as an HTML element. Tabs receive the draft
  // alone, so the bank list, which needs the accounts from the settings, is added beside the
  // payment tab by the panel.
  const Content = TABS[tab];
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.billing")} canEdit={canEdit} {...billing.bar} />
      <SettingsTabs
        tabs={textOptions(Object.keys(TABS) as BillingTab[], "settings.billing.tab_")}
        active={tab}
        onChange={setTab}
        guide="settings.billing"
      />
      <SettingsContent key={tab} canEdit={canEdit} discards={billing.discards}>
        <Content billing={billing} />
        {tab === "payment" && <InvoiceBanks accounts={settings.moneyAccounts} />}
      </SettingsContent>
    </>
  );
}
