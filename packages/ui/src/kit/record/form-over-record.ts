import { useLayoutEffect, useState } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { mergeEdits } from "#ui/lib/merged-edits.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { changedFields } from "./changes.ts";

interface Typed<Values> {
  values: Values;
  begun: Values;
  /** What the record said before it was saved here: read no later than that, it says nothing new. */
  replaced?: Values | undefined;
}

/**
 * A form over a record that may be read again at any time: what was typed stays until the record says the same, and
 * the other fields follow it. `layOver` gives null while what was typed would mean something else in the record as it
 * is by now: then the form stays as it is. `first`: what stands in it already, as it opens.
 */
export function useTypedOver<Values extends object>(
  stored: Values,
  layOver: (typed: Values, begun: Values, stored: Values) => Values | null = mergeEdits,
  first: Typed<Values> = { values: stored, begun: stored },
) {
  const [form] = useState(() => createStore<Typed<Values>>(() => first));
  const typed = useStore(form);
  const isKnown = isSameValue(stored, typed.replaced ?? typed.begun);
  const laid = isKnown ? null : layOver(typed.values, typed.begun, stored);
  const { values, begun } = laid ? { values: laid, begun: stored } : typed;
  useLayoutEffect(() => {
    if (laid) form.setState({ values: laid, begun: stored, replaced: undefined });
  });
  const [acts] = useState(() => ({
    /** As they stand now: several scans may come before the screen is drawn again. */
    now: () => form.getState().values,
    change: (fields: Partial<Values> | ((values: Values) => Partial<Values>)) =>
      form.setState((now) => ({
        values: { ...now.values, ...(typeof fields === "function" ? fields(now.values) : fields) },
      })),
    /** Saved, or given up: the form begins once more. */
    begin: (values: Values, replaced?: Values) => form.setState({ values, begun: values, replaced }),
  }));
  return { values, begun, changes: changedFields(begun, values), ...acts };
}
