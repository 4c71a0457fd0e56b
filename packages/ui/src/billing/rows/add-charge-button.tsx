/*
 * Offers a button that adds a charge to a bill, in one of two ways. If the shop has usable presets
 * it opens a menu of them, with an empty charge as the last entry; if not, a click adds the empty
 * charge at once. The charge goes to the caller through `onAdd`, and nothing of it is kept here.
 * The presets come from the settings by way of `useChargePresets`, which leaves out unfinished
 * ones.
 */
import { type ReactNode, useMemo } from "react";
import type { ChargePreset } from "#shared/settings/billing.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { MenuDivider } from "#ui/kit/popover/menu-parts.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { blankCharge, type Charge, chargeFromPreset } from "../lines/charges.ts";

/** The shop's usual charges, as far as they say what they are and what they come to. */
export function useChargePresets(): readonly ChargePreset[] {
  const presets = useSettings().billing.chargePresets;
  // A label of blanks, an empty amount or one that is no number drops the preset, as `Number("")`
  // is 0 and NaN is not above 0. The memo hands out the same array until the settings change.
  return useMemo(
    () => presets.filter(({ label, amount }) => label.trim() !== "" && Number(amount) > 0),
    [presets],
  );
}

interface AddChargeButtonProps {
  /**
   * Gets a new charge for the caller to put on its bill; the menu is closed by then.
   */
  onAdd: (charge: Charge) => void;
  /**
   * Names the button for the guides; the menu gets the same name with "-menu" behind it.
   */
  guide: string;
  children: ReactNode;
}

/** Adds an empty charge, or asks which of the shop's usual ones. */
export function AddChargeButton({ onAdd, guide, children }: AddChargeButtonProps) {
  const presets = useChargePresets();
  const popover = usePopover();
  // Both the presets and the custom entry go through here, so that no choice leaves the menu open.
  const choose = (charge: Charge) => {
    popover.close();
    onAdd(charge);
  };

  return (
    <>
      <Button
        {...(presets.length
          ? popover.button
          : { ref: popover.button.ref, onClick: () => onAdd(blankCharge()) })}
        variant="subtle"
        guide={guide}
      >
        {children}
      </Button>
      <PopoverPanel
        {...popover.panel}
        label={translate("billing.posCart.addCharge")}
        guide={`${guide}-menu`}
        width={232}
        maxHeight={300}
        className="p-1"
      >
        {presets.map((preset) => (
          <button
            key={preset.id}
            type="button"
            className="menu-row"
            onClick={() => choose(chargeFromPreset(preset))}
          >
            <span className="min-w-0 flex-1 truncate">{preset.label}</span>
            <span className="text-label text-ink-2">{presetNote(preset)}</span>
          </button>
        ))}
        <MenuDivider />
        <button type="button" className="menu-row" onClick={() => choose(blankCharge())}>
          <Icon name="plus" className="text-ink-2" />
          {translate("billing.posCart.chargeCustom")}
        </button>
      </PopoverPanel>
    </>
  );
}

/** "₹50.00 · 18%" */
const presetNote = ({ amount, gstRate }: ChargePreset) =>
  [formatRupees(amount), ...(Number(gstRate) > 0 ? [`${stripTrailingZeros(gstRate)}%`] : [])].join(" · ");
