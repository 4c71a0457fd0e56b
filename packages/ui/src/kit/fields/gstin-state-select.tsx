import { type ComponentProps, useEffectEvent, useLayoutEffect } from "react";
import { GST_STATE_NAMES, isAbroad, stateOf, stateOptions } from "#shared/documents/gst-states.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "./select-input.tsx";
import { useToldFault } from "./unfinished.ts";

interface GstinStateSelectProps extends Omit<ComponentProps<typeof SelectInput>, "value" | "onChange"> {
  value: string;
  onValueChange: (state: string) => void;
  /** The GSTIN beside it: once it names a state, that state is the one. */
  gstin?: string;
  /** Where it is not India, any text may stand. */
  country?: string;
}

/** Chooses a state. One that was saved as "KA" is given back by its full name, and what is none is marked. */
export function GstinStateSelect(props: GstinStateSelectProps) {
  const { value, onValueChange, gstin, country, disabled, ...rest } = props;
  const fixed = stateOf({ gstin });
  const state = fixed ?? (isAbroad(country) ? null : stateOf({ state: value }));
  const shown = state?.name ?? value.trim();
  const report = useEffectEvent(onValueChange);
  useLayoutEffect(() => {
    if (shown !== value) report(shown);
  }, [shown, value]);

  const fault =
    shown === "" || state || isAbroad(country) ? undefined : translate("common.noState", { state: shown });
  useToldFault(fault);

  return (
    <SelectInput
      {...rest}
      title={fixed ? translate("common.stateFromGstin") : fault}
      invalid={fault !== undefined}
      value={shown}
      disabled={disabled || fixed !== null}
      onChange={(event) => onValueChange(event.target.value)}
    >
      <option value="">{translate("common.selectState")}</option>
      <Options of={[...new Set([...GST_STATE_NAMES, ...stateOptions(shown)])]} />
    </SelectInput>
  );
}
