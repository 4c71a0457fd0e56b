/*
 * Draws one text field of the bill's details in one of two ways. With `onPick` it becomes an
 * autocomplete over saved addresses; otherwise it is a plain input that may also act as a phone
 * field.
 */
import type { ComponentProps } from "react";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import { guideId } from "#ui/guides/registry.ts";
import { readMobileInput } from "#ui/kit/fields/phone.ts";
import { SavedAddressAutocomplete } from "#ui/kit/fields/saved-address-autocomplete.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";

interface BillTextFieldProps {
  value: string;
  onChange: (text: string) => void;
  /** Names the field as well. */
  placeholder: string;
  type?: ComponentProps<"input">["type"];
  mono?: boolean;
  required?: boolean;
  guide?: string | undefined;
  /** By this the shop may ask for it. */
  field?: string;
  /** Offers the shop's saved addresses for what is typed. */
  onPick?: ((address: SavedAddressResponse) => void) | undefined;
  phone?: boolean;
  disabled?: boolean;
  maxLength?: number | undefined;
  className?: string;
}

/** A field of the bill's details: its label stands inside it. */
export function BillTextField(props: BillTextFieldProps) {
  const { value, onChange, type = "text", mono = false, required = false, guide, onPick, phone } = props;
  const { maxLength } = props;
  // The label has no element of its own, so the star goes into the placeholder: "City" becomes
  // "City *". The plain input uses the same text as its accessible name.
  const placeholder = required ? `${props.placeholder} *` : props.placeholder;
  // Checked first, so `onPick` outranks `phone`. The string `field` is taken out because the
  // autocomplete has a prop of that name that holds an object.
  if (onPick) {
    const { field: _, ...rest } = props;
    return (
      <SavedAddressAutocomplete {...rest} placeholder={placeholder} onPick={onPick} field={{ maxLength }} />
    );
  }
  // `phone` outranks `type`: it sets "tel", a numeric keypad and the mobile number reader
  // together.
  return (
    <TextInput
      value={value}
      onChange={(event) => onChange(event.target.value)}
      type={phone ? "tel" : type}
      inputMode={phone ? "numeric" : undefined}
      reads={phone ? readMobileInput : undefined}
      mono={mono}
      placeholder={placeholder}
      aria-label={placeholder}
      autoComplete="off"
      disabled={props.disabled}
      maxLength={maxLength}
      className={props.className}
      data-bill-field={props.field}
      {...guideId(guide)}
    />
  );
}
