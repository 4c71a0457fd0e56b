/*
 * Draws the fixed set of billing address fields for a form that its owner holds. Each field sends
 * up a patch with just the name it changed, and the owner merges it. Saved addresses are offered
 * on the first line only, and leaving that line is reported apart from its changes. City, state
 * and PIN share one row.
 */
import { DocumentFieldsSchema } from "#shared/commerce/document-fields.ts";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import type { BillPartyForm } from "#ui/data/buyer.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { BillTextField } from "./text-field.tsx";

type AddressForm = BillPartyForm["shipping"];

/** Ends a field's guide id. */
export type AddressGuidePart = "line1" | "line2" | "area" | "city" | "state" | "pin";

interface AddressFieldsProps {
  value: AddressForm;
  onChange: (patch: Partial<AddressForm>) => void;
  required?: boolean;
  /** The GSTIN that fixes the state. */
  gstin?: string;
  guide: (part: AddressGuidePart) => string;
  onPick: (address: SavedAddressResponse) => void;
  /** The first line was left. */
  onLeave: () => void;
}

/**
 * The length limits come from the billing names in the document schema: "city" is looked up as
 * "billingCity" and "addressLine1" as "billingAddressLine1". A renamed form field must therefore
 * still match a schema name. `gstin` is spread in only when it is given, so the select otherwise
 * gets no such prop at all.
 */
export function AddressFields({
  value,
  onChange,
  required,
  gstin,
  guide,
  onPick,
  onLeave,
}: AddressFieldsProps) {
  /** Both addresses of a bill take as much. */
  const field = (name: Exclude<keyof AddressForm, "state">, part: AddressGuidePart, label: TextKey) => ({
    value: value[name],
    // The computed key makes the patch, so typing in the area field sends { area: text } and
    // leaves the other fields out.
    onChange: (text: string) => onChange({ [name]: text }),
    placeholder: translate(label),
    maxLength: textLimit(DocumentFieldsSchema, `billing${name[0]?.toUpperCase()}${name.slice(1)}`),
    guide: guide(part),
  });
  // React's blur events bubble, so the wrapper learns that the first line lost focus without the
  // field needing a prop for it.
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: hears of the field inside. */}
      <div onBlur={onLeave}>
        <BillTextField
          {...field("addressLine1", "line1", "billing.invoice.addressLine1")}
          required={required ?? false}
          onPick={onPick}
        />
      </div>
      <BillTextField {...field("addressLine2", "line2", "billing.invoice.addressLine2")} />
      <BillTextField {...field("area", "area", "billing.invoice.area")} />
      <div className="flex gap-2">
        <BillTextField {...field("city", "city", "billing.invoice.city")} />
        <GstinStateSelect
          value={value.state}
          onValueChange={(chosen) => onChange({ state: chosen })}
          {...(gstin !== undefined && { gstin })}
          aria-label={translate("billing.invoice.state")}
          {...guideId(guide("state"))}
        />
        <BillTextField {...field("pincode", "pin", "billing.invoice.pin")} mono className="w-20! flex-none" />
      </div>
    </>
  );
}
