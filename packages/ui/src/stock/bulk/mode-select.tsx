/*
 * Draws a select of the stock modes with their translated labels and reports the choice as a mode
 * instead of a change event. The bar above the list and each row use it, and the remaining props
 * go on to SelectInput.
 */
import type { ComponentProps } from "react";
import { translate } from "#ui/i18n/translate.ts";
import type { AdjustMode } from "#ui/items/stock-change.ts";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { BULK_STOCK_MODE_LABELS, BULK_STOCK_MODES, modeOf } from "./line.ts";

interface ModeSelectProps extends Omit<ComponentProps<typeof SelectInput>, "value" | "onChange"> {
  value: AdjustMode;
  onChange: (mode: AdjustMode) => void;
}

/** What a quantity does to the stock. */
export function ModeSelect({ value, onChange, ...select }: ModeSelectProps) {
  // The browser hands back plain text; modeOf makes a mode of it and takes text that it doesn't
  // know for "in".
  return (
    <SelectInput {...select} value={value} onChange={({ target }) => onChange(modeOf(target.value))}>
      <Options of={BULK_STOCK_MODES} text={(mode) => translate(BULK_STOCK_MODE_LABELS[mode])} />
    </SelectInput>
  );
}
