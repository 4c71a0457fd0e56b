/*
 * Edits the rules of the loyalty programme. The panel makes one draft of the stored settings and
 * hands that same object to the earning and redemption sections, so their edits and the save bar
 * work on the same values. Most rows are bound to a field by the helpers from the draft module;
 * rows that hold plain inputs call `set` themselves. Whatever depends on another field, such as a
 * lock, the choice of rate or the text about blocks, is worked out from the draft on each render
 * and so follows an edit before it is saved.
 */
import {
  LOYALTY_EARN_BASES,
  LOYALTY_EARNING_METHODS,
  LOYALTY_ROUNDINGS,
  type LoyaltySettings,
} from "#shared/settings/loyalty.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsInput, SettingsNumberInput } from "../kit/controls.tsx";
import { choiceOf, fieldOf, type SettingsDraft, switchOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsLock, SettingsSaveBar } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { SettingsPanelProps } from "../panels.ts";
import { TiersSection } from "./tiers-section.tsx";

/**
 * `Required` gives optional settings a value in the draft too, so the inputs below need no
 * fallbacks of their own.
 */
type LoyaltyDraft = SettingsDraft<Required<LoyaltySettings>, "loyalty">;

/**
 * The upper bound of the point fields, and also of the amount that earns one point.
 */
const MOST_POINTS = 1_000_000;

export function LoyaltySettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const loyalty = useSettingsDraft("loyalty", settings.loyalty);
  const { draft, set } = loyalty;
  // The switch stands outside both locks: inside them, a programme that is off could not be turned
  // on again. The locks go by the draft, so the fields open as soon as the switch is moved. The
  // tiers are outside as well, since that section has nothing to edit.
  return (
    <>
      <SettingsSaveBar title={translate("settings.loyalty.panelTitle")} canEdit={canEdit} {...loyalty.bar} />
      <SettingsContent canEdit={canEdit} discards={loyalty.discards}>
        <SettingsSection title="settings.loyalty.program">
          <SettingsToggleRow {...switchOf(loyalty, "enabled")} guide="settings.loyalty.enable" />
          <SettingsLock locked={!draft.enabled}>
            <SettingsFieldRow label="settings.loyalty.programName">
              <SettingsInput
                value={draft.programName}
                onChange={(name) => set("programName", name)}
                maxLength={60}
                width="medium"
              />
            </SettingsFieldRow>
            <SettingsFieldRow label="settings.loyalty.pointName">
              <SettingsInput
                value={draft.pointName}
                onChange={(name) => set("pointName", name)}
                maxLength={20}
                width="medium"
              />
            </SettingsFieldRow>
          </SettingsLock>
        </SettingsSection>
        <SettingsLock locked={!draft.enabled}>
          <EarningSection loyalty={loyalty} />
          <RedemptionSection loyalty={loyalty} />
          <SettingsSection title="settings.loyalty.expirySection">
            <SettingsNumberRow
              {...fieldOf(loyalty, "expiryMonths")}
              label="settings.loyalty.expiry"
              min={0}
              max={120}
              unit={translate("settings.loyalty.months")}
            />
          </SettingsSection>
        </SettingsLock>
        <TiersSection tiers={draft.tiers} />
      </SettingsContent>
    </>
  );
}

/**
 * The two earning methods keep their rates in separate fields, `earnPerAmount` and `earnPercent`.
 * Changing the method swaps the row that is shown and leaves the other rate in the draft, so
 * changing back finds it again. The rows have different ranges: an amount of 1 or more for one
 * point, or a percentage from 0.5 to 100 that may have fractions.
 */
function EarningSection({ loyalty }: { loyalty: LoyaltyDraft }) {
  const isPerAmount = loyalty.draft.earningMethod === "per_amount";
  return (
    <SettingsSection title="settings.loyalty.earningRules">
      <SettingsPillRow {...choiceOf(loyalty, "earningMethod", LOYALTY_EARNING_METHODS, "earning_")} />
      {isPerAmount ? (
        <SettingsNumberRow
          {...fieldOf(loyalty, "earnPerAmount")}
          label="settings.loyalty.earnRate"
          desc="settings.loyalty.earnRateSpendDesc"
          min={1}
          max={MOST_POINTS}
          unitBefore={translate("settings.loyalty.onePointPer")}
        />
      ) : (
        <SettingsNumberRow
          {...fieldOf(loyalty, "earnPercent")}
          label="settings.loyalty.earnRate"
          desc="settings.loyalty.earnRatePercentDesc"
          fractions
          min={0.5}
          max={100}
          unit={translate("settings.loyalty.ofBillTotal")}
        />
      )}
      <SettingsNumberRow
        {...fieldOf(loyalty, "capPointsPerBill")}
        label="settings.loyalty.cap"
        min={0}
        max={MOST_POINTS}
        unit={translate("settings.loyalty.points")}
      />
      <SettingsPillRow {...choiceOf(loyalty, "rounding", LOYALTY_ROUNDINGS, "rounding_")} />
      <SettingsPillRow {...choiceOf(loyalty, "earnBase", LOYALTY_EARN_BASES, "earnBase_")} />
      <SettingsToggleRow {...switchOf(loyalty, "reverseOnReturn")} />
    </SettingsSection>
  );
}

/** "On: redeem 100, 200, 300… points. Off: any amount from 50." */
export function redeemInBlocksText({ redeemBlockPoints, minRedeemPoints }: LoyaltyDraft["draft"]): string {
  // A block of 0 would read "0, 0, 0…", so it counts as 1 and gives 1, 2, 3. A block of 100 gives
  // 100, 200, 300. This changes the text alone, not the draft.
  const block = Math.max(1, redeemBlockPoints);
  return translate("settings.loyalty.redeemInBlocksDesc", {
    one: block,
    two: 2 * block,
    three: 3 * block,
    min: minRedeemPoints,
  });
}

/**
 * One row holds two inputs, points and their value in rupees, so each has an `ariaLabel` of its
 * own. The value is text in the draft and a number in the input: typing 12.5 stores "12.50".
 * Whoever changes one direction of that conversion has to change the other. The description of the
 * blocks switch is built from the draft, so it follows the block size and the minimum while they
 * are edited.
 */
function RedemptionSection({ loyalty }: { loyalty: LoyaltyDraft }) {
  const { draft, set } = loyalty;
  return (
    <SettingsSection title="settings.loyalty.redemptionRules">
      <SettingsFieldRow label="settings.loyalty.redemptionRate">
        <SettingsNumberInput
          ariaLabel={translate("settings.loyalty.blockPoints")}
          value={draft.redeemBlockPoints}
          onChange={(points) => set("redeemBlockPoints", points)}
          min={1}
          max={MOST_POINTS}
        />
        <span className="text-ink-2">{translate("settings.loyalty.pointsAreRupees")}</span>
        <SettingsNumberInput
          ariaLabel={translate("settings.loyalty.blockValue")}
          fractions
          value={Number(draft.redeemBlockValue)}
          onChange={(rupees) => set("redeemBlockValue", rupees.toFixed(2))}
          min={1}
        />
      </SettingsFieldRow>
      <SettingsToggleRow {...switchOf(loyalty, "redeemInBlocks")} descText={redeemInBlocksText(draft)} />
      <SettingsNumberRow
        {...fieldOf(loyalty, "minRedeemPoints")}
        min={0}
        max={MOST_POINTS}
        unit={translate("settings.loyalty.points")}
      />
      <SettingsNumberRow
        {...fieldOf(loyalty, "maxRedeemPercent")}
        label="settings.loyalty.maxRedeem"
        min={0}
        max={100}
        unit={translate("settings.loyalty.ofBillTotal")}
      />
    </SettingsSection>
  );
}
