/*
 * Switches whole areas of the application on and off, from one draft shared by all rows and the
 * save bar. The sales team's rows form a chain: the team's switch opens the billing choice and the
 * commission switch, and commission in turn opens its calculation. The areas with a single switch
 * come from a table. The rows for GST and the way the books are kept are inert and show fixed
 * values that are not read from the draft.
 */
import { COMMISSION_CALCULATION_MODES, SALESPERSON_BILLING_MODES } from "#shared/settings/modules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsPillButton } from "../kit/controls.tsx";
import { choiceOf, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsMenuRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";

/** Each has one switch. */
const AREAS = [
  { area: "expenses", guide: "expenses-toggle" },
  { area: "purchasing", guide: "po-toggle" },
  { area: "estimates", guide: "estimates-toggle" },
  { area: "loyalty", guide: "loyalty-toggle" },
] as const;

/** Which areas the shop uses at all. */
export function ModulesSettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const modules = useSettingsDraft("modules", settings.modules);
  // Read from the draft and not from `settings`, so the rows below react before anything is saved.
  const hasSalesTeam = modules.draft.salespersonEnabled;
  // Taken out of the row because its `checked` is needed twice: for the row itself and for whether
  // the calculation is open.
  const commission = switchOf(modules, "commissionEnabled");
  // What is stored comes back with the sales team.
  const hasCommission = hasSalesTeam && commission.checked;
  // In the commission row `checked` has to come after the spread, or the draft's own value would
  // win. With the team off and commission stored as on, the switch shows off and the calculation
  // is inert, while the draft still says on. For the table of areas, one name gives both keys:
  // "loyalty" leads to the title `settings.modules.loyaltyGroup` and the field `loyaltyEnabled`,
  // so a new entry needs a text and a setting spelled that way.
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.modules")} canEdit={canEdit} {...modules.bar} />
      <SettingsContent canEdit={canEdit}>
        <SettingsSection title="settings.modules.salespersonGroup">
          <SettingsToggleRow
            {...switchOf(modules, "salespersonEnabled")}
            guide="settings.modules.salesperson-toggle"
          />
          <SettingsPillRow
            {...choiceOf(modules, "salespersonInBilling", SALESPERSON_BILLING_MODES, "spBilling_")}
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
            {...choiceOf(modules, "commissionCalculation", COMMISSION_CALCULATION_MODES, "commission_")}
            inert={!hasCommission}
            guide="settings.modules.commission-calc"
          />
        </SettingsSection>
        {AREAS.map(({ area, guide }) => (
          <SettingsSection key={area} title={`settings.modules.${area}Group`}>
            <SettingsToggleRow {...switchOf(modules, `${area}Enabled`)} guide={`settings.modules.${guide}`} />
          </SettingsSection>
        ))}
        <SettingsSection title="settings.modules.gstGroup">
          <SettingsToggleRow label="settings.modules.gstEnabled" checked inert />
        </SettingsSection>
        <SettingsSection title="settings.modules.accountingGroup">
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

/** How the books are kept for every shop. */
const FixedAccounting = () => (
  <>
    <SettingsToggleRow label="settings.modules.trackCost" checked inert />
    <SettingsMenuRow
      label="settings.modules.saleAccount"
      value="accountSales"
      options={textOptions(["accountSales", "accountOtherIncome"], "settings.modules.")}
      inert
    />
    <SettingsMenuRow
      label="settings.modules.cogsAccount"
      value="accountCogs"
      options={textOptions(["accountCogs"], "settings.modules.")}
      inert
    />
    <SettingsMenuRow
      label="settings.modules.financialYear"
      value="april"
      options={textOptions(["april", "january"], "settings.modules.fy_")}
      inert
    />
    <SettingsFieldRow label="settings.modules.chartOfAccounts" inert>
      <SettingsPillButton label={translate("settings.modules.openChartOfAccounts")} />
    </SettingsFieldRow>
  </>
);
