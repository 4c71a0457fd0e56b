/*
 * Shows a warning that is also a dropdown, on a line whose unit can no longer be had. The choice
 * goes to the caller with the line's uid, and the warning leaves once goneUnitMessage has nothing
 * more to say about the line.
 */
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import type { CartLine } from "../lines/line.ts";
import { goneUnitMessage, unitOptionValue, withoutGoneUnit } from "../lines/units.ts";
import { unitLabel } from "./line-unit-select.tsx";

interface GoneUnitProps {
  line: CartLine;
  onUnit: (uid: string, unit: string) => void;
}

/** What a draft was made in is no longer sold: says so where the goods stand, and lets another unit be chosen there. */
export function GoneUnit({ line, onUnit }: GoneUnitProps) {
  // This message is both the test and the text: without one nothing is drawn, with one it becomes
  // the trigger's content and part of its accessible label.
  const message = goneUnitMessage(line);
  if (!message) return null;
  return (
    <span data-sale-field="unit" className="flex-none">
      <SelectDropdown
        ariaLabel={`${translate("billing.pos.unitLabel")} - ${line.name}: ${message}`}
        value=""
        options={withoutGoneUnit(line.sellableUnits).map((unit) => ({
          value: unitOptionValue(unit),
          label: unitLabel(unit),
        }))}
        onChange={(unit) => onUnit(line.uid, unit)}
        triggerContent={message}
        menuWidth={180}
        className="cart-field gap-1 text-label font-medium text-danger-ink!"
        chevronSize={12}
        guide="billing.pos.gone-unit"
      />
    </span>
  );
}
