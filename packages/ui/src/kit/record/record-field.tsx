import type { ComponentProps, ReactNode } from "react";
import {
  Controller,
  type ControllerRenderProps,
  type FieldValues,
  type Path,
  type UseFormReturn,
} from "react-hook-form";
import type { z } from "zod";
import { guideId } from "#ui/guides/registry.ts";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";

export type FieldControl<Values extends FieldValues, Name extends Path<Values>> = ControllerRenderProps<
  Values,
  Name
> &
  FieldAttributes;

export interface RecordFieldProps<Values extends FieldValues, Name extends Path<Values>>
  extends Omit<ComponentProps<typeof FormField>, "error" | "children"> {
  form: UseFormReturn<Values>;
  name: Name;
  /** Limits its text. */
  record: z.ZodObject;
  guide?: string | undefined;
  children: (control: FieldControl<Values, Name>) => ReactNode;
}

/** A field of a record's form, with its label and what is wrong with it. */
export const RecordField = <Values extends FieldValues, Name extends Path<Values>>({
  form,
  name,
  record,
  guide,
  children,
  ...field
}: RecordFieldProps<Values, Name>) => (
  <Controller
    control={form.control}
    name={name}
    render={({ field: control, fieldState }) => (
      <FormField {...field} error={fieldState.error?.message}>
        {(attributes) =>
          children({
            ...control,
            ...attributes,
            maxLength: textLimit(record, name),
            ...guideId(guide),
          })
        }
      </FormField>
    )}
  />
);
