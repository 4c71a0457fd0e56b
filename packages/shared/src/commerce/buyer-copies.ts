import { recordOf } from "#shared/rules/record-of.ts";
import { type ADDRESS_FIELDS, optionalText } from "./fields.ts";

/**
 * What a sales document says of its buyer beside name and phone: the field of his own record, and the document's copy.
 * A layout prints it as `customer.<field>`, once `shared:templates/catalog.ts` offers that.
 */
export const BUYER_COPIES = {
  email: "customerEmail",
  gstin: "customerGstin",
  addressLine1: "billingAddressLine1",
  addressLine2: "billingAddressLine2",
  area: "billingArea",
  city: "billingCity",
  state: "billingState",
  pincode: "billingPincode",
} as const;
export type BuyerField = keyof typeof BUYER_COPIES;
export type BuyerCopy = (typeof BUYER_COPIES)[BuyerField];

/** The same for the address that the goods go to. */
export const SHIPPING_COPIES = {
  addressLine1: "shippingAddressLine1",
  addressLine2: "shippingAddressLine2",
  area: "shippingArea",
  city: "shippingCity",
  state: "shippingState",
  pincode: "shippingPincode",
} as const satisfies Record<(typeof ADDRESS_FIELDS)[number], string>;
export type ShippingCopy = (typeof SHIPPING_COPIES)[keyof typeof SHIPPING_COPIES];

/** How long each text may be. */
const LENGTHS: Readonly<Record<BuyerField, number>> = {
  email: 160,
  gstin: 15,
  addressLine1: 200,
  addressLine2: 200,
  area: 120,
  city: 80,
  state: 80,
  pincode: 10,
};

export const buyerText = (field: BuyerField) => optionalText(LENGTHS[field]);

type Copies = Readonly<Record<string, string>>;
type FieldOf<Listed extends Copies> = keyof Listed & string;
const fieldsOf = <Listed extends Copies>(copies: Listed) => Object.keys(copies) as FieldOf<Listed>[];

export const BUYER_FIELDS: readonly BuyerField[] = fieldsOf(BUYER_COPIES);

/** A value for each field, under the names of the buyer's own record. */
export const byField = <Listed extends Copies, Value>(
  copies: Listed,
  valueFor: (copy: Listed[FieldOf<Listed>]) => Value,
) => recordOf(fieldsOf(copies), (field) => valueFor(copies[field]));

/** A value for each copy, under the names of the document. */
export const byCopy = <Listed extends Copies, Value>(
  copies: Listed,
  valueFor: (copy: Listed[FieldOf<Listed>], field: FieldOf<Listed>) => Value,
) =>
  Object.fromEntries(
    fieldsOf(copies).map((field) => [copies[field], valueFor(copies[field], field)]),
  ) as Record<Listed[FieldOf<Listed>], Value>;
