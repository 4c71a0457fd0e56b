import { type ReactNode, useId, useState } from "react";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useAfterPress } from "./after-press.ts";
import { FaultContext } from "./unfinished.ts";

/** What the field hands to its control, which spreads it. */
export interface FieldAttributes {
  id: string;
  "aria-invalid"?: true;
  "aria-describedby"?: string;
  /** For texts, where the form's record has a limit. */
  maxLength?: number | undefined;
}

/** For controls of several parts, which a label alone does not name. */
export const fieldLabelId = (fieldId: string) => `${fieldId}-label`;

export interface FormFieldProps {
  label: ReactNode;
  required?: boolean;
  error?: string;
  /** Marks the control as wrong where the reason is told elsewhere. */
  invalid?: boolean;
  hint?: ReactNode;
  /** Shown in parentheses after the label: `common.optionalNote`, or a note of the caller. */
  optionalNote?: string;
  labelBadge?: ReactNode;
  className?: string;
  children: (attributes: FieldAttributes) => ReactNode;
}

export function FormField({
  label,
  required = false,
  error: refusal,
  invalid = false,
  hint,
  optionalNote,
  labelBadge,
  className,
  children,
}: FormFieldProps) {
  const id = useId();
  const [fault, tellFault] = useState<string>();
  const error = useAfterPress(refusal ?? fault);
  const describedBy = error ? `${id}-error` : hint ? `${id}-hint` : undefined;
  return (
    <div className={classList("flex min-w-0 flex-col gap-1", className)}>
      <label
        id={fieldLabelId(id)}
        htmlFor={id}
        className="flex items-center gap-1 text-label font-medium whitespace-nowrap text-ink-2"
      >
        {label}
        {required && <span className="text-danger-ink">*</span>}
        {optionalNote && <span className="font-normal text-ink-3">({optionalNote})</span>}
        {labelBadge}
      </label>
      <FaultContext value={tellFault}>
        {children({
          id,
          "aria-invalid": error || invalid ? true : undefined,
          "aria-describedby": describedBy,
        })}
      </FaultContext>
      {error ? (
        <p id={describedBy} className="flex gap-1 text-label text-danger-ink">
          <Icon name="alertCircle" size={14} className="mt-px" />
          {error}
        </p>
      ) : (
        hint && (
          <p id={describedBy} className="text-label text-ink-3">
            {hint}
          </p>
        )
      )}
    </div>
  );
}
