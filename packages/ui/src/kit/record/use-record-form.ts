import { type FormEvent, useEffect } from "react";
import { flushSync } from "react-dom";
import {
  type DefaultValues,
  type FieldErrors,
  type FieldValues,
  type Path,
  type Resolver,
  set,
  type UseFormReturn,
  useForm,
} from "react-hook-form";
import { type PartyDraft, useDraftReporter } from "#ui/data/party-draft.ts";
import { useAskedDeparture } from "./departure.ts";

/** The messages of the wrong fields, one inside a list as "contacts.0.phone". */
type FormCheck<Values> = (values: Values) => Readonly<Record<string, string | undefined>>;

interface RecordFormOptions<Values extends FieldValues, Saved> {
  /** When a wrong field says so first. */
  mode?: "onTouched" | "onSubmit";
  defaultValues: DefaultValues<Values>;
  /** What the form edits, once read. */
  record: Saved | undefined;
  toValues: (record: Saved) => Values;
  check: FormCheck<Values>;
  onDraftChange?: ((draft: PartyDraft) => void) | undefined;
  /** Then its host asks before it is left. */
  isEmbedded?: boolean;
}

/** The form of a customer, supplier, salesperson or expense, filled from the record that it edits. */
export function useRecordForm<Values extends FieldValues, Saved>(options: RecordFormOptions<Values, Saved>) {
  const { mode = "onTouched", defaultValues, record, toValues, check, onDraftChange } = options;
  const form = useForm<Values>({
    mode,
    defaultValues,
    resolver: resolverOf(check),
  });
  useDraftReporter(form, onDraftChange);
  // `dirtyFields` is kept up to date only while it is read, and the reset below needs it.
  const { isDirty, dirtyFields: _ } = form.formState;
  const leaveTo = useAskedDeparture(isDirty && !options.isEmbedded);
  const { reset } = form;
  useEffect(() => {
    // The record may be read again at any time: what was typed stays.
    if (record) reset(toValues(record), { keepDirtyValues: true });
  }, [record, toValues, reset]);
  return { form, isDirty, leaveTo };
}

/** Over the whole form: the fields of a closed tab are checked too. */
function resolverOf<Values extends FieldValues>(check: FormCheck<Values>): Resolver<Values> {
  return (values) => {
    const wrong = Object.entries(check(values)).filter(([, message]) => message !== undefined);
    if (wrong.length === 0) return { values, errors: {} };
    const errors: FieldErrors<Values> = {};
    for (const [name, message] of wrong) set(errors, name, { type: "validate", message });
    return { values: {}, errors };
  };
}

/** Saves, or opens the tab of the first wrong field and goes there. */
export function submitRecordForm<Values extends FieldValues>(
  form: UseFormReturn<Values>,
  save: (values: Values) => void | Promise<void>,
  openTabOf: (field: string) => void,
) {
  return (event: FormEvent) => {
    // Events pass from a dialog to the form that it was opened from.
    event.stopPropagation();
    void form.handleSubmit(save, (errors) => {
      const [first] = Object.keys(errors);
      if (!first) return;
      flushSync(() => openTabOf(first));
      form.setFocus(first as Path<Values>);
    })(event);
  };
}
