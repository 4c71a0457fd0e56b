import { DocumentFieldsSchema } from "#shared/commerce/document-fields.ts";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import type { BillPartyForm } from "#ui/data/buyer.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { BillTextField } from "./text-field.tsx";

type AddressForm = BillPartyForm["shipping"];

/** Ends a field's guide id. */
export type AddressGuidePart = "line1" | "line2" | "area" | "city" | "state" | "pin";

/** Both addresses of a bill have the same. */
const limitOf = (part: "AddressLine1" | "AddressLine2" | "Area" | "City" | "Pincode") =>
  textLimit(DocumentFieldsSchema, `billing${part}`);

interface AddressFieldsProps {
  value: AddressForm;
  onChange: (patch: Partial<AddressForm>) => void;
  required?: boolean;
  /** The GSTIN that fixes the state. */
  gstin?: string;
  guide: (part: AddressGuidePart) => string;
  onPick: (address: SavedAddressResponse) => void;
}

export function AddressFields({ value, onChange, required, gstin, guide, onPick }: AddressFieldsProps) {
  const state = translate("billing.invoice.state");
  return (
    <>
      <BillTextField
        value={value.addressLine1}
        onChange={(addressLine1) => onChange({ addressLine1 })}
        placeholder={translate("billing.invoice.addressLine1")}
        maxLength={limitOf("AddressLine1")}
        required={required ?? false}
        guide={guide("line1")}
        onPick={onPick}
      />
      <BillTextField
        value={value.addressLine2}
        onChange={(addressLine2) => onChange({ addressLine2 })}
        placeholder={translate("billing.invoice.addressLine2")}
        maxLength={limitOf("AddressLine2")}
        guide={guide("line2")}
      />
      <BillTextField
        value={value.area}
        onChange={(area) => onChange({ area })}
        placeholder={translate("billing.invoice.area")}
        maxLength={limitOf("Area")}
        guide={guide("area")}
      />
      <div className="flex gap-2">
        <BillTextField
          value={value.city}
          onChange={(city) => onChange({ city })}
          placeholder={translate("billing.invoice.city")}
          maxLength={limitOf("City")}
          guide={guide("city")}
        />
        <GstinStateSelect
          value={value.state}
          onValueChange={(chosen) => onChange({ state: chosen })}
          {...(gstin !== undefined && { gstin })}
          aria-label={state}
          {...guideId(guide("state"))}
        />
        <BillTextField
          value={value.pincode}
          onChange={(pincode) => onChange({ pincode })}
          mono
          placeholder={translate("billing.invoice.pin")}
          maxLength={limitOf("Pincode")}
          guide={guide("pin")}
          className="w-20! flex-none"
        />
      </div>
    </>
  );
}
