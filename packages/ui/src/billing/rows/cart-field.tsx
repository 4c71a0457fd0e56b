/*
 * Wraps the shared input for cart cells: it hands on the text instead of the event, and selects
 * the content on focus, so that typing replaces the old value.
 */
import { FieldInput, type FieldInputProps } from "#ui/kit/fields/field-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CartFieldProps extends Omit<FieldInputProps, "onChange" | "value"> {
  value: string;
  onText: (text: string) => void;
  invalid?: boolean;
}

/** A cell of the cart that can be typed in. */
export const CartField = ({ onText, invalid, className, ...rest }: CartFieldProps) => (
  <FieldInput
    {...rest}
    aria-invalid={invalid || undefined}
    className={classList("cart-field", className)}
    onChange={(event) => onText(event.target.value)}
    onFocus={(event) => event.target.select()}
  />
);
