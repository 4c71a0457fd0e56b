import { type RefObject, useRef, useState } from "react";
import { CreateItemSchema } from "#shared/commerce/items.ts";
import type { GstRate } from "#shared/money/gst.ts";
import { createUnreadTexts, type UnreadTexts } from "#ui/kit/fields/unread-texts.tsx";
import { fieldsOf, type RecordForm } from "#ui/kit/record/fields.tsx";
import { useTypedOver } from "#ui/kit/record/form-over-record.ts";
import { labelOf } from "./field-places.ts";
import { type ItemFormErrors, type ItemFormSituation, validateItemForm } from "./validate.ts";
import { type ItemFormValues, overItemAsItIs } from "./values.ts";

type Changes = Partial<ItemFormValues>;

/** The fields by their names, as of every record's form. */
const itemFields = (form: RecordForm<ItemFormValues>, rules: ItemFormSituation["fields"]) =>
  fieldsOf({ form, rules, record: CreateItemSchema, textsOf: (name) => ({ label: labelOf(name) }) });

/** The same for one text inside of a field: "tierPrices.<id>", "itemUnits.0.barcode". */
const partOf = (name: string, form: RecordForm<{ text: string }>) => ({
  ...fieldsOf({ form, record: CreateItemSchema, textsOf: () => ({ label: null }) })("text"),
  name,
});

export interface ItemForm {
  /** What stands in a field and has no value yet, on whatever tab. */
  unread: UnreadTexts;
  field: ReturnType<typeof itemFields>;
  values: ItemFormValues;
  /** What the form began with, or what was read since. */
  baseline: ItemFormValues;
  situation: ItemFormSituation;
  isChanged: boolean;
  change(changes: Changes | ((values: ItemFormValues) => Changes)): void;
  part(name: string, value: string, write: (text: string) => void): ReturnType<typeof partOf>;
  errorOf(name: string): string | undefined;
  /** The rate of goods that were called exempt meanwhile. */
  taxedRate: RefObject<GstRate>;
  /** Fills in what follows from other fields. It goes on following them until somebody types there. */
  propose(changes: Changes): void;
  /** Whether nobody has typed there, or chosen anything. */
  isProposed(name: keyof ItemFormValues): boolean;
  /** For a field that was filled in without being visited. */
  markFilled(name: string): void;
  isFilled(name: string): boolean;
  /** Looks at the whole form. What is wrong is shown from then on, until a check finds nothing. */
  check(): ItemFormErrors;
  /** What the last check refused and is still wrong. */
  refusals: ItemFormErrors;
}

const NO_ERRORS: ItemFormErrors = {};

/** `start` is what the form begins with; when it is read again, what was typed stays. */
export function useItemForm(start: ItemFormValues, situation: ItemFormSituation): ItemForm {
  const { values, begun, changes, change } = useTypedOver(
    start,
    situation.isNew ? undefined : overItemAsItIs,
  );
  const [unread] = useState(createUnreadTexts);
  const [typingIn, setTypingIn] = useState<string | null>(null);
  const taxedRate = useRef(start.gstRate);
  const [proposed, setProposed] = useState<readonly string[]>([]);
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set());
  const [isRefused, setRefused] = useState(false);
  const errors = validateItemForm(values, situation);

  const markFilled = (name: string) => setLeft((names) => new Set(names).add(name));

  /** An error shows once its field is left, not while it is being typed in. */
  const errorOf = (name: string) =>
    name !== typingIn && (isRefused || left.has(name)) ? errors[name] : undefined;
  const leave = (name: string, value: unknown) => {
    setTypingIn(null);
    // Whoever only passes a field that must be filled learns of it when saving.
    if (typeof value === "string" && value.trim()) markFilled(name);
  };
  const fields: RecordForm<ItemFormValues> = {
    values,
    change(typed) {
      const [name = ""] = Object.keys(typed);
      setTypingIn(name);
      // Left without a change, an amount only loses the zeros at its end.
      const isSame = Number(typed[name as "sellingPrice"]) === Number(values[name as "sellingPrice"]);
      if (!isSame) setProposed((names) => names.filter((other) => other !== name));
      change(typed);
    },
    faultOf: errorOf,
    leave: (name) => leave(name, values[name as keyof ItemFormValues]),
  };

  return {
    unread,
    taxedRate,
    field: itemFields(fields, situation.fields),
    values,
    baseline: begun,
    situation,
    isChanged: Object.keys(changes).length > 0,
    change,
    part: (name, value, write) =>
      partOf(name, {
        values: { text: value },
        change({ text = "" }) {
          setTypingIn(name);
          write(text);
        },
        faultOf: () => errorOf(name),
        leave: () => leave(name, value),
      }),
    errorOf,
    propose(changes) {
      setProposed((names) => [...new Set([...names, ...Object.keys(changes)])]);
      change(changes);
    },
    isProposed: (name) => proposed.includes(name),
    markFilled,
    isFilled: (name) => left.has(name),
    check() {
      setRefused(Object.keys(errors).length > 0);
      setTypingIn(null);
      return errors;
    },
    refusals: isRefused ? errors : NO_ERRORS,
  };
}
