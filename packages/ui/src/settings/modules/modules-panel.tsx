import { COMMISSION_CALCULATION_MODES, SALESPERSON_BILLING_MODES } from "#shared/settings/modules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsPillButton } from "../kit/controls.tsx";
import { fieldOf, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsMenuRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";

/** Which areas the shop uses at all. */
export function ModulesSettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const modules = useSettingsDraft("modules", settings.modules);
  const hasSalesTeam = modules.draft.salespersonEnabled;
  const commission = switchOf(modules, "commissionEnabled");
  // What is stored comes back with the sales team.
  const hasCommission = hasSalesTeam && commission.checked;
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.modules")} canEdit={canEdit} {...modules.bar} />
      <SettingsContent canEdit={canEdit}>
        <SettingsSection title="settings.modules.salespersonGroup" layout="inline">
          <SettingsToggleRow
            {...switchOf(modules, "salespersonEnabled")}
            guide="settings.modules.salesperson-toggle"
          />
          <SettingsPillRow
            {...fieldOf(modules, "salespersonInBilling")}
            options={textOptions(SALESPERSON_BILLING_MODES, "settings.modules.spBilling_")}
            inert={!hasSalesTeam}
            guide="settings.modules.salesperson-billing"
          />
          <SettingsToggleRow
            {...commission}
            checked={hasCommission}
            inert={!hasSalesTeam}
            guide="settings.modules.commission-toggle"
          />
          <SettingsMenuRow
            {...fieldOf(modules, "commissionCalculation")}
            options={textOptions(COMMISSION_CALCULATION_MODES, "settings.modules.commission_")}
            inert={!hasCommission}
            guide="settings.modules.commission-calc"
          />
        </SettingsSection>
        <SettingsSection title="settings.modules.expensesGroup" layout="inline">
          <SettingsToggleRow
            {...switchOf(modules, "expensesEnabled")}
            guide="settings.modules.expenses-toggle"
          />
        </SettingsSection>
        <SettingsSection title="settings.modules.purchasingGroup" layout="inline">
          <SettingsToggleRow {...switchOf(modules, "purchasingEnabled")} guide="settings.modules.po-toggle" />
        </SettingsSection>
        <SettingsSection title="settings.modules.estimatesGroup" layout="inline">
          <SettingsToggleRow
            {...switchOf(modules, "estimatesEnabled")}
            guide="settings.modules.estimates-toggle"
          />
        </SettingsSection>
        <SettingsSection title="settings.modules.loyaltyGroup" layout="inline">
          <SettingsToggleRow
            {...switchOf(modules, "loyaltyEnabled")}
            guide="settings.modules.loyalty-toggle"
          />
        </SettingsSection>
        <SettingsSection title="settings.modules.gstGroup" layout="inline">
          <ShownSwitch label="settings.modules.gstEnabled" />
        </SettingsSection>
        <SettingsSection title="settings.modules.accountingGroup" layout="inline">
          <SettingsToggleRow
            {...switchOf(modules, "accountingEnabled")}
            guide="settings.modules.accounting-toggle"
          />
          <FixedAccounting />
        </SettingsSection>
      </SettingsContent>
    </>
  );
}

const unchanged = () => {};

const ShownSwitch = ({ label }: { label: "settings.modules.gstEnabled" | "settings.modules.trackCost" }) => (
  <SettingsToggleRow label={label} checked onChange={unchanged} inert />
);

/** How the books are kept for every shop. */
const FixedAccounting = () => (
  <>
    <ShownSwitch label="settings.modules.trackCost" />
    <SettingsMenuRow
      label="settings.modules.saleAccount"
      value="accountSales"
      options={textOptions(["accountSales", "accountOtherIncome"], "settings.modules.")}
      onChange={unchanged}
      inert
    />
    <SettingsMenuRow
      label="settings.modules.cogsAccount"
      value="accountCogs"
      options={textOptions(["accountCogs"], "settings.modules.")}
      onChange={unchanged}
      inert
    />
    <SettingsMenuRow
      label="settings.modules.financialYear"
      value="april"
      options={textOptions(["april", "january"], "settings.modules.fy_")}
      onChange={unchanged}
      inert
    />
    <SettingsFieldRow label="settings.modules.chartOfAccounts" inert>
      <SettingsPillButton label={translate("settings.modules.openChartOfAccounts")} onClick={unchanged} />
    </SettingsFieldRow>
  </>
);
