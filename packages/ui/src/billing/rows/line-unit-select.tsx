/*
 * Shows the unit a line sells in and lets it be changed where there is a choice. The names of
 * units are made by unitLabel, which is exported so that other unit lists read alike. The chosen
 * option value goes to the caller as it is; the line itself is not changed here.
 */
import type { SellableUnit } from "#shared/commerce/units.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";
import { unitLabelWithNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import type { CartLine } from "../lines/line.ts";
import { lineUnitValue, unitOptionValue } from "../lines/units.ts";

/** A pack says what is in it: "Box · 12 pcs". */
export const unitLabel = ({ code, label, packId }: SellableUnit) =>
  label && (packId || label.includes(" · ")) ? unitLabelWithNote(label) : unitShortLabel(code);

interface LineUnitSelectProps {
  line: CartLine;
  onChange: (value: string) => void;
  className?: string;
}

/** In which unit a line sells; plain text when its item has only one. */
export function LineUnitSelect({ line, onChange, className }: LineUnitSelectProps) {
  // An empty list of units also lands here, and then the line's own uom is still shown.
  if (line.sellableUnits.length < 2) return <span className="text-ink-2">{unitShortLabel(line.uom)}</span>;
  return (
    <SelectDropdown
      ariaLabel={`${translate("billing.pos.unitLabel")} - ${line.name}`}
      value={lineUnitValue(line)}
      options={line.sellableUnits.map((unit) => ({
        value: unitOptionValue(unit),
        label: unitLabel(unit),
      }))}
      onChange={onChange}
      className={className}
      chevronSize={12}
      guide="billing.pos.line-unit-select"
    />
  );
}
