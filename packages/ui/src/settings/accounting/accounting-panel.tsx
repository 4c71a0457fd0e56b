/*
 * Lets the shop choose whether ledgers are split by rate and lists below that where automatic
 * entries post. A change of a toggle or pill is saved at once, through the same attempt that
 * PostingRules uses for its own writes. A failure of either kind is therefore shown in one place,
 * above the table of the rules.
 */
import {
  type AccountingSettings,
  RATE_LEDGER_RETURNS,
  RATE_LEDGER_SPLITS,
} from "#shared/settings/accounting.ts";
import { useSaveSettings, useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsContent, SettingsLock, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import { PostingRules } from "./posting-rules.tsx";

/**
 * NonNullable takes away null and undefined, so that Partial below works on the keys of the object
 * itself.
 */
type RateLedgers = NonNullable<AccountingSettings["rateLedgers"]>;

/** How the books read: which ledgers are split by rate, and where each automatic entry posts. */
export function AccountingRulesPage() {
  const update = useSaveSettings<"accounting">();
  // This guards the rate section alone. PostingRules stands outside the lock and checks a
  // permission of its own, so one part can be open while the other is closed.
  const canEdit = usePermission("settings.global");
  const { failure, attempt } = useAttempt();
  // Keys that were never set are shown as "rate_supply" and "same" further down. Showing them
  // writes nothing; a value is stored when it is chosen.
  const rates = useSettings().accounting.rateLedgers;
  const change = (changed: Partial<RateLedgers>) =>
    attempt(() =>
      update.mutateAsync({
        key: "accounting",
        // The change is laid over the rateLedgers handed to this function, so the other keys are
        // kept. For example, { on: true, by: "rate" } changed by { on: false } becomes { on:
        // false, by: "rate" }.
        change: ({ rateLedgers }) => ({ rateLedgers: { ...rateLedgers, ...changed } }),
      }),
    );

  return (
    <TitledPanelFrame title={translate("settings.nav.accounting")}>
      <SettingsContent>
        <SettingsLock locked={!canEdit || update.isPending}>
          <SettingsSection title="settings.accounting.rateTitle">
            <SettingsToggleRow
              label="settings.accounting.rateLedgers"
              checked={rates.on === true}
              onChange={(on) => change({ on })}
              guide="accounting.rules.rate-ledgers"
            />
            {rates.on && (
              <>
                <SettingsPillRow
                  label="settings.accounting.rateSplit"
                  value={rates.by ?? "rate_supply"}
                  onChange={(by) => change({ by })}
                  options={textOptions(RATE_LEDGER_SPLITS, "settings.accounting.split_")}
                  guide="accounting.rules.rate-split"
                />
                <SettingsPillRow
                  label="settings.accounting.rateReturns"
                  value={rates.returns ?? "same"}
                  onChange={(returns) => change({ returns })}
                  options={textOptions(RATE_LEDGER_RETURNS, "settings.accounting.returns_")}
                  guide="accounting.rules.rate-returns"
                />
              </>
            )}
          </SettingsSection>
        </SettingsLock>
        <PostingRules failure={failure} attempt={attempt} />
      </SettingsContent>
    </TitledPanelFrame>
  );
}
