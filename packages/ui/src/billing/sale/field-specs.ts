/*
 * Decides which further fields a bill shows, how they are labelled and which required ones are
 * still blank. The shop's rules come from its field configuration; `billExtraFieldSpecs` joins
 * them with the custom definitions into one list, told apart by `kind`. `missingBillFields` uses
 * the same rules on the built-in fields alone, so custom ones are not checked there.
 */
import type { REQUIRABLE_BILL_FIELDS } from "#shared/commerce/bills.ts";
import { DISPATCH_FIELDS, type DispatchField } from "#shared/commerce/document-fields.ts";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { DISPATCH_FIELD_LABELS } from "#ui/data/bill-texts.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { type FieldRules, fieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { MissingField } from "./field-values.ts";

/** Which fields a bill of this shop shows and asks for. */
export const useBillFieldRules = (): FieldRules => fieldRules(useFieldConfig("bill").data);

export const ADDRESS_FIELD_KEYS = ["customerEmail", "billingAddress", "shippingAddress"] as const;

interface DispatchText {
  placeholder: TextKey;
  /** Ends the field's guide id. */
  guide: string;
}

/**
 * `satisfies` makes the compiler ask for an entry here as soon as `DispatchField` gains a name,
 * and still keeps the exact text keys.
 */
export const DISPATCH_FIELD_TEXTS = {
  ewayBillNumber: {
    placeholder: "billing.invoice.ewayBillPlaceholder",
    guide: "eway-bill",
  },
  transporterName: {
    placeholder: "billing.invoice.transporterPlaceholder",
    guide: "transporter",
  },
  vehicleNumber: {
    placeholder: "billing.invoice.vehiclePlaceholder",
    guide: "vehicle-no",
  },
  lrNumber: {
    placeholder: "billing.invoice.lrPlaceholder",
    guide: "lr-no",
  },
} as const satisfies Record<DispatchField, DispatchText>;

interface DispatchFieldSpec {
  kind: "dispatch";
  key: DispatchField;
  label: string;
  required: boolean;
}

export interface CustomFieldSpec {
  kind: "custom";
  key: string;
  def: CustomFieldDefResponse;
  label: string;
  required: boolean;
}

/** One further field of a bill: of the transport, or of the shop's own. */
export type BillFieldSpec = DispatchFieldSpec | CustomFieldSpec;

export function billExtraFieldSpecs(
  rules: FieldRules,
  customFields: readonly CustomFieldDefResponse[],
): BillFieldSpec[] {
  // Transport fields come first, in the order of `DISPATCH_FIELDS`, then the custom ones in the
  // order given. The rules filter only the former: each custom definition that is passed in gets a
  // spec, and says itself whether it is required.
  return [
    ...DISPATCH_FIELDS.filter(rules.isShown).map((key) => ({
      kind: "dispatch" as const,
      key,
      label: translate(DISPATCH_FIELD_LABELS[key]),
      required: rules.isRequired(key),
    })),
    ...customFields.map((def) => ({
      kind: "custom" as const,
      key: def.key,
      def,
      label: def.label,
      required: def.isRequired,
    })),
  ];
}

export const isAddressBlock = (spec: BillFieldSpec): spec is CustomFieldSpec =>
  spec.kind === "custom" && spec.def.fieldType === "address";

/**
 * The order of these entries is the order in which missing fields are reported.
 */
const REQUIRED_FIELD_LABELS = {
  poReference: "billing.invoice.poRef",
  customerEmail: "billing.invoice.emailAddr",
  billingAddress: "billing.invoice.billing",
  shippingAddress: "billing.invoice.shippingAddress",
  ewayBillNumber: "settings.billFields.f_ewayBillNumber",
  transporterName: "settings.billFields.f_transporterName",
  vehicleNumber: "settings.billFields.f_vehicleNumber",
  lrNumber: "settings.billFields.f_lrNumber",
  notes: "settings.billFields.f_notes",
  terms: "settings.billFields.f_terms",
} as const satisfies Record<RequirableField, TextKey>;

// A sale always has a price tier.
type RequirableField = Exclude<(typeof REQUIRABLE_BILL_FIELDS)[number], "saleType">;

/**
 * `Object.keys` is typed as plain strings; the cast holds because `satisfies` above allows neither
 * a missing nor an extra key.
 */
const requirableFields = Object.keys(REQUIRED_FIELD_LABELS) as RequirableField[];

/** What the shop asks for and the bill does not say. Only fields that the screen has are given. */
export function missingBillFields(
  rules: Pick<FieldRules, "isRequired">,
  values: Readonly<Partial<Record<RequirableField, string>>>,
): MissingField[] {
  // A field that is absent from `values` gives undefined, which is not "", and is passed over.
  // With `notes` and `terms` both required, `{ notes: "  " }` reports `notes` alone: it trims to
  // "", while `terms` was never offered.
  return requirableFields
    .filter((field) => values[field]?.trim() === "" && rules.isRequired(field))
    .map((key) => ({ key, label: translate(REQUIRED_FIELD_LABELS[key]) }));
}
