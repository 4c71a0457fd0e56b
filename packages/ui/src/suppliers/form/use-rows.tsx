import { type ReactNode, useCallback } from "react";
import { get, useController, useFormState } from "react-hook-form";
import type { SupplierFormControl } from "./field.tsx";
import type { SupplierFormValues } from "./values.ts";

/** A list that is typed row by row; the form leads to the first wrong field in it as to any other. */
export function useRows<Name extends "contactPersons" | "customFields">(
  { control }: SupplierFormControl,
  name: Name,
) {
  const { field } = useController({ control, name });
  const { errors } = useFormState({ control, name });
  const { ref } = field;
  const boxRef = useCallback(
    (box: HTMLElement | null) =>
      ref({ focus: () => box?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus() }),
    [ref],
  );
  return {
    rows: field.value,
    change: (rows: SupplierFormValues[Name]) => field.onChange(rows),
    faultOf: (index: number, part: string): string | undefined =>
      get(errors, `${name}.${index}.${part}.message`),
    /** For the element around the rows. */
    boxRef,
  };
}

/** One row, with what is wrong under it. */
export const TypedRow = ({ fault, children }: { fault: string | undefined; children: ReactNode }) => (
  <div className="grid gap-1">
    <div className="flex items-center gap-2">{children}</div>
    {fault && <p className="text-label text-danger-ink">{fault}</p>}
  </div>
);
