import { type FormEvent, useEffect } from "react";
import { flushSync } from "react-dom";
import {
  type DefaultValues,
  type FieldErrors,
  type FieldValues,
  type Path,
  type Resolver,
  type UseFormReturn,
  useForm,
} from "react-hook-form";
import { type PartyDraft, useDraftReporter } from "#ui/data/party-draft.ts";

type FormCheck<Values> = (values: Values) => Partial<Record<keyof Values, string>>;

interface RecordFormOptions<Values extends FieldValues, Saved> {
  defaultValues: DefaultValues<Values>;
  /** What the form edits, once read. */
  record: Saved | undefined;
  toValues: (record: Saved) => Values;
  /** The messages of the wrong fields. Without it each field brings its own rule. */
  check?: FormCheck<Values>;
  onDraftChange: ((draft: PartyDraft) => void) | undefined;
}

/** The form of a customer, supplier or salesperson, filled from the record that it edits. */
export function useRecordForm<Values extends FieldValues, Saved>(options: RecordFormOptions<Values, Saved>) {
  const { defaultValues, record, toValues, check, onDraftChange } = options;
  const form = useForm<Values>({
    mode: "onTouched",
    defaultValues,
    ...(check && { resolver: resolverOf(check) }),
  });
  useDraftReporter(form, onDraftChange);
  // `dirtyFields` is kept up to date only while it is read, and the reset below needs it.
  const { isDirty, dirtyFields: _ } = form.formState;
  const { reset } = form;
  useEffect(() => {
    // The record may be read again at any time: what was typed stays.
    if (record) reset(toValues(record), { keepDirtyValues: true });
  }, [record, toValues, reset]);
  return { form, isDirty };
}

/** Over the whole form: the fields of a closed tab are checked too. */
function resolverOf<Values extends FieldValues>(check: FormCheck<Values>): Resolver<Values> {
  return (values) => {
    const wrong = Object.entries(check(values));
    if (wrong.length === 0) return { values, errors: {} };
    const errors = Object.fromEntries(wrong.map(([name, message]) => [name, { type: "validate", message }]));
    return { values: {}, errors: errors as FieldErrors<Values> };
  };
}

/** Saves, or opens the tab of everything that is checked and goes to the first wrong field. */
export function submitRecordForm<Values extends FieldValues>(
  form: UseFormReturn<Values>,
  save: (values: Values) => Promise<void>,
  openDetails: () => void,
) {
  return (event: FormEvent) => {
    // Events pass from a dialog to the form that it was opened from.
    event.stopPropagation();
    void form.handleSubmit(save, (errors) => {
      flushSync(openDetails);
      const [first] = Object.keys(errors);
      if (first) form.setFocus(first as Path<Values>);
    })(event);
  };
}
