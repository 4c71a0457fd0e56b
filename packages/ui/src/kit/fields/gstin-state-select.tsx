import { type ComponentProps, useEffect, useRef } from "react";
import { GST_STATE_CODES, gstStateName, INDIAN_STATES, stateOptions } from "#shared/documents/gst-states.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "./select-input.tsx";

/** Since 2020 a part of code 26: choosing it would tax a neighbour as another state. */
const MERGED_TERRITORY_CODE = "25";

const STATES: readonly string[] = INDIAN_STATES;
const UNION_TERRITORIES = Object.entries(GST_STATE_CODES)
  .filter(([code, name]) => code !== MERGED_TERRITORY_CODE && !STATES.includes(name))
  .map(([, name]) => name)
  .sort();

interface GstinStateSelectProps extends Omit<ComponentProps<typeof SelectInput>, "value" | "onChange"> {
  value: string;
  onValueChange: (state: string) => void;
  /** The GSTIN beside it: once it names a state, that state is the one. */
  gstin?: string;
}

export function GstinStateSelect(props: GstinStateSelectProps) {
  const { value, onValueChange, gstin, disabled, ...rest } = props;
  const fixed = gstStateName(gstin);
  const report = useRef(onValueChange);
  useEffect(() => {
    report.current = onValueChange;
  });
  useEffect(() => {
    if (fixed && fixed !== value) report.current(fixed);
  }, [fixed, value]);

  const shown = fixed ?? value;
  const offered = new Set([...STATES, ...UNION_TERRITORIES, ...stateOptions(shown)]);
  return (
    <SelectInput
      {...rest}
      {...(fixed && { title: translate("common.stateFromGstin") })}
      value={shown}
      disabled={disabled || fixed !== null}
      onChange={(event) => onValueChange(event.target.value)}
    >
      <option value="">{translate("common.selectState")}</option>
      {[...offered].map((state) => (
        <option key={state} value={state}>
          {state}
        </option>
      ))}
    </SelectInput>
  );
}
