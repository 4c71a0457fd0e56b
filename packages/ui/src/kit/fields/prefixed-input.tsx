import { type ReactNode, useId } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { FieldInput } from "./field-input.tsx";
import { INPUT_SIZES, type TextInputProps } from "./text-input.tsx";

interface PrefixedInputProps extends Omit<TextInputProps, "prefix" | "shape"> {
  /** What stands beside the value: ₹, %, a unit. */
  prefix: ReactNode;
  side?: "left" | "right";
  wrapperClassName?: string;
}

export function PrefixedInput({
  prefix,
  side = "left",
  inputSize = "md",
  invalid,
  mono,
  wrapperClassName,
  className,
  id,
  ...rest
}: PrefixedInputProps) {
  const ownId = useId();
  const inputId = id ?? ownId;
  const isMoney = prefix === translate("common.currencySymbol");
  return (
    <div
      className={classList(
        "field-box input-field flex items-center gap-1.5",
        side === "right" && "flex-row-reverse",
        INPUT_SIZES[inputSize],
        wrapperClassName,
      )}
    >
      <label
        aria-hidden="true"
        htmlFor={inputId}
        className="text-body font-normal whitespace-nowrap text-ink-3"
      >
        {prefix}
      </label>
      <FieldInput
        {...rest}
        isMoney={isMoney}
        id={inputId}
        aria-invalid={invalid || rest["aria-invalid"]}
        className={classList("field-bare h-full", mono && "input-mono", className)}
      />
    </div>
  );
}

/** An amount in rupees. */
export const RupeeInput = (props: Omit<PrefixedInputProps, "prefix">) => (
  <PrefixedInput prefix={translate("common.currencySymbol")} inputMode="decimal" {...props} />
);
