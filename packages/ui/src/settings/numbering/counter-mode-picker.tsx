/*
 * Lets someone pick, for each active trading branch, how its tills number bills. The parent owns
 * the picks: a chosen mode is looked up by branch id, falls back to the mode the branch has now,
 * and a click hands the branch id and option up through onChange without changing anything here.
 * Each card gets a sample function bound to its branch, so it can print example numbers from a
 * till code alone. A notice stands under the cards while the pick differs from the branch's
 * current mode.
 */
import type { Branch } from "#shared/commerce/branches.ts";
import { previewDocumentNumber } from "#shared/rules/number-preview.ts";
import {
  BRANCH_NUMBER_MODES,
  type BranchNumberMode,
  DEFAULT_BRANCH_NUMBER_MODE,
  type NumberingSettings,
  offlineBillingAllowed,
} from "#shared/rules/numbering.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SettingsSection } from "../kit/section.tsx";
import type { ChosenModes } from "./changes.ts";

interface CounterModePickerProps {
  settings: NumberingSettings;
  branches: readonly Branch[];
  chosen: ChosenModes;
  canEdit: boolean;
  onChange: (branchId: string, mode: BranchNumberMode) => void;
}

/** How the tills of each branch number their bills. */
export function CounterModePicker(props: CounterModePickerProps) {
  const { settings, branches, chosen, canEdit, onChange } = props;
  // The headings and group labels below count this filtered list, so an inactive second branch
  // doesn't make a lone shop show branch names.
  const trading = branches.filter((branch) => branch.isActive && branch.isTrading);
  // With no such branch the whole section goes, rather than standing as a heading without cards.
  if (trading.length === 0) return null;
  const title = translate("settings.numbering.counterNumbers");
  return (
    <SettingsSection
      layout="stacked"
      title="settings.numbering.counterNumbers"
      desc="settings.numbering.counterNumbersIntro"
      guide="settings.numbering.counter-modes"
    >
      {trading.map((branch) => {
        // A pick wins over the branch's own mode. With numberMode "counter_offline" and a pick of
        // "counter_always", the counter_always card is checked and the notice below appears.
        const mode = chosen[branch.id] ?? branch.numberMode;
        // Several radio groups would otherwise share one accessible name, so the branch name is
        // added as soon as there are two.
        const label = trading.length > 1 ? `${title}, ${branch.name}` : title;
        return (
          <div key={branch.id} className="flex flex-col gap-2 py-3">
            {trading.length > 1 && <h3 className="font-semibold">{branch.name}</h3>}
            <div
              role="radiogroup"
              aria-label={label}
              className="grid grid-cols-3 gap-2"
              onKeyDown={moveFocusByArrows}
            >
              {BRANCH_NUMBER_MODES.map((option) => (
                <ModeCard
                  key={option}
                  mode={option}
                  isChosen={option === mode}
                  disabled={!canEdit}
                  sample={(counterCode) =>
                    previewDocumentNumber(settings, "invoice", {
                      seq: 1,
                      branchCode: branch.invoiceCode,
                      counterCode,
                    })
                  }
                  onChoose={() => onChange(branch.id, option)}
                />
              ))}
            </div>
            {mode !== branch.numberMode && (
              <p role="status" className="text-label text-warning-ink">
                {translate("settings.branches.numberModeChanged")}
              </p>
            )}
          </div>
        );
      })}
    </SettingsSection>
  );
}

interface ModeCardProps {
  mode: BranchNumberMode;
  isChosen: boolean;
  disabled: boolean;
  /**
   * Prints invoice number 1 of the branch with the given till code; the card decides which code to
   * pass.
   */
  sample: (counterCode: string) => string;
  onChoose: () => void;
}

const TILL = "A";

function ModeCard({ mode, isChosen, disabled, sample, onChoose }: ModeCardProps) {
  // Under counter_always the till's code belongs in the online number too, so this makes the same
  // call as the offline line does when offline billing is allowed.
  const online = sample(mode === "counter_always" ? TILL : "");
  // A mode without offline billing has no offline number to show, so words take its place.
  const offline = offlineBillingAllowed(mode) ? sample(TILL) : translate("settings.numbering.cannotBill");
  const choice = { role: "radio", "aria-checked": isChosen } as const;
  return (
    <PlainButton
      {...choice}
      disabled={disabled}
      className={classList(
        "flex flex-col items-start gap-1 rounded-lg border p-3 text-left disabled:cursor-not-allowed",
        isChosen ? "border-accent bg-accent-soft" : "border-line-strong enabled:hover:bg-hover",
      )}
      onClick={onChoose}
      guide={`settings.numbering.counter-mode.${mode}`}
    >
      <span className="flex w-full items-center justify-between gap-2">
        <span className="font-semibold">{translate(`settings.numbering.mode.${mode}.title`)}</span>
        {mode === DEFAULT_BRANCH_NUMBER_MODE && (
          <ToneBadge tone="success">{translate("settings.numbering.recommended")}</ToneBadge>
        )}
      </span>
      <span className="flex-1 text-label text-ink-2">
        {translate(`settings.numbering.mode.${mode}.desc`)}
      </span>
      <Sample label={translate("settings.numbering.tillOnlineSample")} number={online} />
      <Sample label={translate("settings.numbering.tillOfflineSample")} number={offline} />
    </PlainButton>
  );
}

const Sample = ({ label, number }: { label: string; number: string }) => (
  <span className="text-label text-ink-3">
    {label} <span className="input-mono font-medium text-ink">{number}</span>
  </span>
);
