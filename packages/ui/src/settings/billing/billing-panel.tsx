import { type ComponentType, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar, SettingsTabs } from "../kit/panel.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { type BillingTabProps, withoutEmptyCharges } from "./billing-draft.ts";
import { CorrectionsTab } from "./corrections-tab.tsx";
import { CustomerTab } from "./customer-tab.tsx";
import { DiscountsTab } from "./discounts-tab.tsx";
import { DocumentsTab } from "./documents-tab.tsx";
import { GeneralTab } from "./general-tab.tsx";
import { InvoiceBanks } from "./invoice-banks.tsx";
import { PaymentTab } from "./payment-tab.tsx";

const BILLING_SETTINGS_TABS = [
  "general",
  "customer",
  "discounts",
  "payment",
  "documents",
  "corrections",
] as const;
type BillingTab = (typeof BILLING_SETTINGS_TABS)[number];

const TAB_CONTENTS: Readonly<Record<BillingTab, ComponentType<BillingTabProps>>> = {
  general: GeneralTab,
  customer: CustomerTab,
  discounts: DiscountsTab,
  payment: PaymentTab,
  documents: DocumentsTab,
  corrections: CorrectionsTab,
};

/** What a bill must carry, how the counter works, and what may still be changed afterwards. */
export function BillingSettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const billing = useSettingsDraft("billing", settings.billing, withoutEmptyCharges);
  const [tab, setTab] = useState<BillingTab>("general");
  const Content = TAB_CONTENTS[tab];
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.billing")} canEdit={canEdit} {...billing.bar} />
      <SettingsTabs
        tabs={textOptions(BILLING_SETTINGS_TABS, "settings.billing.tab_")}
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
