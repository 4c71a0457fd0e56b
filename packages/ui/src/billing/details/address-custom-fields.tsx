/*
 * Draws the address blocks that the shop defines itself, one for each custom field spec handed in.
 * A block keeps no text of its own: it reads its parts from `extras.custom` under the spec's key,
 * and each edit hands a whole new extras form to `onExtras`. The order of the parts comes from the
 * spec's options, and `addressRows` turns it into rows. Picking a saved address fills the parts
 * through the same path as typing.
 */
import { useState } from "react";
import { applySavedAddressParts, type SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import type { BillExtrasForm } from "../sale/extras.ts";
import type { CustomFieldSpec } from "../sale/field-specs.ts";
import { Column } from "./address-body.tsx";
import { addressRows } from "./address-rows.ts";
import { BillTextField } from "./text-field.tsx";

const PART_LABELS: Readonly<Record<string, TextKey | undefined>> = {
  line1: "billing.invoice.addressLine1",
  line2: "billing.invoice.addressLine2",
  area: "billing.invoice.area",
  city: "billing.invoice.city",
  state: "billing.invoice.state",
  pincode: "billing.invoice.pin",
  phone: "billing.invoice.addrPhone",
  gstin: "billing.invoice.addrGstin",
};

/** A part that the shop named itself is its own label. */
function partLabel(part: string): string {
  const label = PART_LABELS[part];
  return label ? translate(label) : part;
}

interface AddressCustomFieldsProps {
  specs: readonly CustomFieldSpec[];
  extras: BillExtrasForm;
  onExtras: (extras: BillExtrasForm) => void;
  guidePrefix: string;
  /** The blocks alone, for a grid that is there already. */
  bare?: boolean;
}

/** Further addresses that the shop asks for. */
export function AddressCustomFields({ specs, bare = false, ...block }: AddressCustomFieldsProps) {
  // No specs means no grid either, so the caller gets no empty gap. With `bare` the blocks come
  // back as a plain keyed array, for the caller's grid to lay out.
  if (specs.length === 0) return null;
  const blocks = specs.map((spec) => <AddressBlock key={spec.key} spec={spec} {...block} />);
  if (bare) return blocks;
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,21rem),1fr))] items-start gap-x-6 gap-y-4">
      {blocks}
    </div>
  );
}

interface AddressBlockProps extends Pick<AddressCustomFieldsProps, "extras" | "onExtras" | "guidePrefix"> {
  spec: CustomFieldSpec;
}

function AddressBlock({ spec, extras, onExtras, guidePrefix }: AddressBlockProps) {
  // The options of an address field are the names of its parts. Null gives an empty list, and the
  // block then shows its title alone.
  const parts = spec.def.options ?? [];
  const given = extras.custom[spec.key];
  // Text, a yes or no, or nothing at all under this key reads as an address without parts.
  const value = typeof given === "object" ? given : {};
  // Spreads the old value first, so { city: "Pune" } with a changed pincode of "411001" keeps its
  // city. The copy starts from the extras of this render, so a step that changes several parts
  // must pass them in one call.
  const change = (changed: Readonly<Record<string, string>>) =>
    onExtras({ ...extras, custom: { ...extras.custom, [spec.key]: { ...value, ...changed } } });
  const [picked, setPicked] = useState<SavedAddressResponse>();
  const pick = (address: SavedAddressResponse) => {
    // `picked` is still the address chosen before this one, since `setPicked` shows only in the
    // next render. The helper works on a copy, so the form's own object is not written to.
    change(applySavedAddressParts<Record<string, string>>(address, parts, { ...value }, picked));
    setPicked(address);
  };
  const guide = `${guidePrefix}.custom-address-part`;

  // Each part is text except the state, which has its own select. Only the first part of the block
  // offers saved addresses.
  const field = (part: string) =>
    part === "state" ? (
      <GstinStateSelect
        key={part}
        value={value[part] ?? ""}
        onValueChange={(state) => change({ state })}
        aria-label={`${spec.label} ${translate("billing.invoice.state")}`}
        {...guideId(guide)}
      />
    ) : (
      <BillTextField
        key={part}
        value={value[part] ?? ""}
        onChange={(text) => change({ [part]: text })}
        placeholder={partLabel(part)}
        maxLength={300}
        mono={part === "gstin" || part === "pincode"}
        phone={part === "phone"}
        guide={guide}
        onPick={part === parts[0] ? pick : undefined}
        className={part === "pincode" && parts.length > 1 ? "w-20! flex-none" : undefined}
      />
    );

  // The star only marks the title; nothing here stops an empty required block.
  return (
    <div data-bill-field={spec.key} {...guideId(`${guidePrefix}.custom-address`)}>
      <Column title={spec.required ? `${spec.label} *` : spec.label}>
        {addressRows(parts).map((row) => (
          <div key={row[0]} className="flex gap-2">
            {row.map(field)}
          </div>
        ))}
      </Column>
    </div>
  );
}
