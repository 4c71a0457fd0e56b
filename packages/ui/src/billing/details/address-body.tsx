/*
 * Shows the billing and shipping addresses side by side and turns each change into a patch for
 * `setParty`. Typing patches single fields, while choosing a saved address goes through
 * `pickBilling` or `pickShipping`, which also note the choice under `party.picked`. That note is
 * what the next choice is compared with, so text and note have to change in the same patch. With a
 * customer on the bill the billing fields are disabled; shipping stays open to change.
 */
import type { ReactNode } from "react";
import { CustomerGstin } from "#shared/commerce/customers.ts";
import { DocumentFieldsSchema } from "#shared/commerce/document-fields.ts";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { gstinNote } from "#ui/kit/fields/faults.ts";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { changesBySavedAddress } from "../sale/buyer.ts";
import { AddressFields, type AddressGuidePart } from "./address-fields.tsx";
import { OnFileNote } from "./on-file-note.tsx";
import { BillTextField } from "./text-field.tsx";
import type { BillToDetail } from "./use-bill-details.ts";

/**
 * Only the parts are needed, so `{ parts: [] }` can stand for "no address" when a choice is taken
 * back.
 */
type Picked = Pick<SavedAddressResponse, "parts">;

interface BillAddressBodyProps {
  details: BillToDetail;
  rules: FieldRules;
  guidePrefix: string;
  /** Stands after the two addresses. */
  extra?: ReactNode;
}

/** Pasted, it may have blanks in it: `maxLength` would count them. */
const billGstin = (text: string) =>
  gstinText(text).slice(0, textLimit(DocumentFieldsSchema, "customerGstin"));

/** The buyer claims his tax with it, and the tax office refuses one that is not whole. The bill is saved all the same. */
const gstinDoubt = (gstin: string) =>
  gstin === "" || CustomerGstin.safeParse(gstin).success
    ? gstinNote(gstin)
    : translate("customers.form.gstinInvalid");

/**
 * Guide names of the shipping fields, which do not follow the `address-` pattern of the billing
 * ones. The `Record` type makes a new `AddressGuidePart` a type error until it has an entry here.
 */
const SHIPPING_GUIDES: Readonly<Record<AddressGuidePart, string>> = {
  line1: "shipping-address",
  line2: "shipping-line2",
  area: "shipping-area",
  city: "shipping-city",
  state: "shipping-state",
  pin: "shipping-pin",
};

/** Where the bill and the goods go. */
export function BillAddressBody({ details, rules, guidePrefix, extra }: BillAddressBodyProps) {
  const { customer, party, setParty: onParty } = details;
  const { picked, shipping } = party;
  // The earlier choice is passed along with the current text, so the helper can tell what came
  // from a saved address. Spreading `picked` keeps the shipping choice.
  const pickBilling = (address: Picked) => {
    const { gstin, ...changed } = changesBySavedAddress(address, party, picked?.billing);
    // The number is cut to the same limit as a typed one. When the address brings none, the key is
    // left out altogether: an undefined `gstin` in the patch could overwrite the one on the bill.
    const change = gstin === undefined ? changed : { ...changed, gstin: billGstin(gstin) };
    onParty({ ...change, picked: { ...picked, billing: address } });
  };
  /** Whoever has emptied its first line does not mean that address. */
  const leaveBilling = () => {
    // Acts only on an address that was picked: one typed by hand has no note to take back. A first
    // line of blanks counts as empty.
    if (picked?.billing && !party.addressLine1.trim()) pickBilling({ parts: [] });
  };
  // Calls `pickShipping`, declared below; that works because this runs only after the whole
  // component body has been evaluated.
  const leaveShipping = () => {
    if (picked?.shipping && !shipping.addressLine1.trim()) pickShipping({ parts: [] });
  };
  // The shipping address is nested in the party, so its patch is spread over the current
  // `shipping` first; passing `changed` alone would drop the fields it does not name. The billing
  // choice in `picked` is kept the same way.
  const pickShipping = (address: Picked) => {
    const changed = changesBySavedAddress(address, shipping, picked?.shipping);
    onParty({ shipping: { ...shipping, ...changed }, picked: { ...picked, shipping: address } });
  };

  return (
    <div
      className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,21rem),1fr))] items-start gap-x-6 gap-y-4"
      {...guideId(`${guidePrefix}.address-body`)}
    >
      {rules.isShown("billingAddress") && (
        <Column title={translate("billing.invoice.billing")} field="billingAddress">
          {customer && <OnFileNote customer={customer} onChange={details.setCustomer} />}
          <fieldset disabled={customer !== null} className="contents">
            <AddressFields
              value={party}
              onChange={onParty}
              required={rules.isRequired("billingAddress")}
              gstin={party.gstin}
              guide={(part) => `${guidePrefix}.address-${part}`}
              onPick={pickBilling}
              onLeave={leaveBilling}
            />
            <div className="group">
              <BillTextField
                mono
                value={party.gstin}
                onChange={(gstin) => onParty({ gstin: billGstin(gstin) })}
                placeholder={translate("billing.invoice.gstinPlaceholder")}
                guide={`${guidePrefix}.address-gstin`}
              />
              <p className="text-label text-warning-ink group-focus-within:hidden">
                {gstinDoubt(party.gstin)}
              </p>
            </div>
          </fieldset>
        </Column>
      )}
      {rules.isShown("shippingAddress") && (
        <Column title={translate("billing.invoice.shipping")} field="shippingAddress">
          <CheckboxInput
            label={translate("billing.invoice.shipSameAsBilling")}
            checked={party.shipSameAsBilling}
            onChange={(event) => onParty({ shipSameAsBilling: event.target.checked })}
            {...guideId(`${guidePrefix}.ship-same`)}
          />
          {!party.shipSameAsBilling && (
            <AddressFields
              value={party.shipping}
              onChange={(patch) => onParty({ shipping: { ...party.shipping, ...patch } })}
              required={rules.isRequired("shippingAddress")}
              guide={(part) => `${guidePrefix}.${SHIPPING_GUIDES[part]}`}
              onPick={pickShipping}
              onLeave={leaveShipping}
            />
          )}
        </Column>
      )}
      {extra}
    </div>
  );
}

interface ColumnProps {
  title: string;
  field?: string;
  children: ReactNode;
}

/**
 * Without a `field` React leaves `data-bill-field` out. `min-w-0` lets the column shrink below the
 * width of its content, so long text cannot push the grid wider.
 */
export const Column = ({ title, field, children }: ColumnProps) => (
  <section className="grid min-w-0 gap-2" data-bill-field={field}>
    <h4 className="text-label font-medium text-ink-2">{title}</h4>
    {children}
  </section>
);
