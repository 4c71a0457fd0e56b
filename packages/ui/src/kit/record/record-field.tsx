import type { ComponentProps, ReactNode } from "react";
import type { z } from "zod";
import { guideId } from "#ui/guides/registry.ts";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import type { RecordForm } from "./use-record-form.ts";

type Typed = { target: { value: string } };

/** What the field hands to its control, which spreads it. */
export interface FieldControl<Values, Name extends keyof Values> extends FieldAttributes {
  name: string;
  value: Values[Name];
  /** Takes the value, or the event of the input that has it. */
  onChange: (changed: Values[Name] | Typed) => void;
  onBlur: () => void;
}

export interface RecordFieldProps<Values, Name extends keyof Values>
  extends Omit<ComponentProps<typeof FormField>, "error" | "children"> {
  form: RecordForm<Values>;
  name: Name & string;
  /** Limits its text. */
  record: z.ZodObject;
  guide?: string | undefined;
  children: (control: FieldControl<Values, Name>) => ReactNode;
}

const isTyped = (changed: unknown): changed is Typed =>
  typeof changed === "object" && changed !== null && "target" in changed;

/** A field of a record's form, with its label and what is wrong with it. */
export const RecordField = <Values, Name extends keyof Values>(props: RecordFieldProps<Values, Name>) => {
  const { form, name, record, guide, children, ...field } = props;
  return (
    <FormField {...field} error={form.faultOf(name)}>
      {(attributes) =>
        children({
          ...attributes,
          name,
          value: form.values[name],
          onChange: (changed) =>
            form.change({ [name]: isTyped(changed) ? changed.target.value : changed } as Partial<Values>),
          onBlur: () => form.leave(name),
          maxLength: textLimit(record, name),
          ...guideId(guide),
        })
      }
    </FormField>
  );
};
