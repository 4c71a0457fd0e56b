import { type FormEvent, useState } from "react";
import { flushSync } from "react-dom";
import { type PartyDraft, partyDraftOf } from "#ui/data/party-draft.ts";
import { useAskedDeparture } from "./departure.ts";
import { useTypedOver } from "./typed-over.ts";

/** What the fields of a form share. */
export interface RecordForm<Values> {
  values: Values;
  change: (fields: Partial<Values>) => void;
  /** What is wrong with a field, one inside a list as "contacts.0.phone", once it was left or a save was tried. */
  faultOf: (name: string) => string | undefined;
  leave: (name: string) => void;
}

interface RecordFormOptions<Values> {
  /** What a new record begins with, or the one that is edited, once read. */
  stored: Values;
  /** Over the whole form: the fields of a closed tab are checked too. */
  check: (values: Values) => Readonly<Record<string, string | undefined>>;
  /** Says what is wrong after a try to save alone. */
  tellsOnSave?: boolean;
  onDraftChange?: ((draft: PartyDraft) => void) | undefined;
  /** Then its host asks before it is left. */
  isEmbedded?: boolean;
}

/** The form of a customer, supplier, salesperson or expense. */
export function useRecordForm<Values extends object>(options: RecordFormOptions<Values>) {
  const { stored, check, tellsOnSave = false, onDraftChange, isEmbedded = false } = options;
  const { values, changes, change } = useTypedOver(stored);
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set());
  const [isTried, setTried] = useState(false);
  const isDirty = Object.keys(changes).length > 0;
  const leaveTo = useAskedDeparture(isDirty && !isEmbedded);
  const faults = check(values);

  const form: RecordForm<Values> = {
    values,
    change(fields) {
      change(fields);
      onDraftChange?.(partyDraftOf({ ...fields }));
    },
    faultOf: (name) => (isTried || left.has(name) ? faults[name] : undefined),
    leave: (name) => tellsOnSave || setLeft((names) => new Set(names).add(name)),
  };

  /** Saves, or opens the tab of the first wrong field and goes there. */
  const submit =
    (save: (values: Values) => void, openTabOf?: (field: string) => void) =>
    (event: FormEvent<HTMLFormElement>) => {
      event.preventDefault();
      // Events pass from a dialog to the form that it was opened from.
      event.stopPropagation();
      const wrong = Object.keys(faults).find((name) => faults[name] !== undefined);
      if (wrong === undefined) return save(values);
      const [field = wrong] = wrong.split(".");
      const fields = event.currentTarget;
      flushSync(() => {
        setTried(true);
        openTabOf?.(field);
      });
      fields.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
    };
  return { form, isDirty, leaveTo, submit };
}
