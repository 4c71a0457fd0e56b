import { z } from "zod";
import { BoolFlag } from "#shared/money/text-forms.ts";

// Seeded rows of the shop server may carry ids that no UUID version would produce.
export const Uuid = z.guid();

/** Of a bill, a draft or an estimate. */
export const MAX_DOCUMENT_LINES = 200;
export const MAX_DOCUMENT_CHARGES = 20;

const PHONE_MESSAGE = "must be a 10-digit Indian mobile number";

export const Phone = z
  .string(PHONE_MESSAGE)
  .trim()
  .regex(/^[6-9][0-9]{9}$/, PHONE_MESSAGE);

export const OptionalPhone = z.union([z.literal(""), Phone], PHONE_MESSAGE).nullish();

export const Pincode = z
  .string()
  .trim()
  .regex(/^[0-9]{6}$/, "must be a 6-digit pincode");

export const EmailAddress = z.email("must be a valid email").max(160);

/** A text that loses its outer blanks before its length is checked. */
export const trimmed = (max: number) => z.string().trim().max(max);

/** The same, and it may be left out or null. */
export const optionalText = (max: number) => trimmed(max).nullish();

/** The address of a customer or a salesperson, in the order in which it is entered and printed. */
export const addressFields = {
  addressLine1: optionalText(200),
  addressLine2: optionalText(200),
  area: optionalText(120),
  city: optionalText(80),
  state: optionalText(80),
  pincode: Pincode.nullish(),
};

export const ADDRESS_FIELDS = ["addressLine1", "addressLine2", "area", "city", "state", "pincode"] as const;

export const addressResponseFields = {
  addressLine1: z.string().nullable(),
  addressLine2: z.string().nullable(),
  area: z.string().nullable(),
  city: z.string().nullable(),
  state: z.string().nullable(),
  pincode: z.string().nullable(),
};

/** A text that must be there: left out, null or blank, it fails with `missing`. */
export const requiredText = (missing: string, min: number, max: number) =>
  z
    .string({ error: (issue) => (issue.code === "invalid_type" ? missing : undefined) })
    .trim()
    .min(min, missing)
    .max(max);

/** Why a document was voided or deleted. */
export const reasonText = (missing: string) => requiredText(missing, 3, 500);

/** Forms send an emptied field as "", so it counts as left out where a record asks for a value. */
export const isGiven = (value: unknown) => value !== undefined && value !== null && value !== "";

/** A number that may arrive as text. Plain coercion would read an emptied field as 0. */
export const NumberFromText = z.union([
  z.number(),
  z
    .string()
    .regex(/^-?[0-9]+(\.[0-9]+)?$/)
    .transform(Number),
]);
export const integerFromText = (min: number, max: number) =>
  NumberFromText.pipe(z.number().int().min(min).max(max));

export const PAYMENT_METHODS = ["cash", "upi", "card"] as const;
export const PaymentMethodSchema = z.enum(PAYMENT_METHODS);
export type PaymentMethod = z.infer<typeof PaymentMethodSchema>;

export const BILL_PAYMENT_MODES = [...PAYMENT_METHODS, "credit"] as const;
export const BillPaymentModeSchema = z.enum(BILL_PAYMENT_MODES);
export type BillPaymentMode = z.infer<typeof BillPaymentModeSchema>;

export const DEFAULT_PAYMENT_MODES = ["none", ...BILL_PAYMENT_MODES] as const;
export const DefaultPaymentModeSchema = z.enum(DEFAULT_PAYMENT_MODES);
export type DefaultPaymentMode = z.infer<typeof DefaultPaymentModeSchema>;

/** A list of a query, as one comma-separated text or as it is. */
export const ListFromText = z.union([z.string().transform((text) => text.split(",")), z.array(z.string())]);

export const UuidList = ListFromText.pipe(z.array(Uuid).max(50));
export const IdList = ListFromText.pipe(z.array(z.string().min(1).max(64)).max(50));

export const SORT_ORDERS = ["asc", "desc"] as const;
export const SortOrderSchema = z.enum(SORT_ORDERS);
export type SortOrder = z.infer<typeof SortOrderSchema>;

export const pageQueryFields = {
  cursor: z.string().max(512).nullish(),
  limit: integerFromText(1, 100).nullish(),
};

/** The days that a list is asked for, both included. */
export const dayRangeFields = {
  dateFrom: z.iso.date().nullish(),
  dateTo: z.iso.date().nullish(),
};

/** What every list query has besides its own filters and sort fields. */
export const listQueryFields = {
  ...pageQueryFields,
  search: z.string().max(100).nullish(),
  order: SortOrderSchema.nullish(),
  withTotal: BoolFlag.nullish(),
};

/** One page of a list; a null cursor marks the last one. */
export interface Page<Row, Summary = never> {
  items: Row[];
  nextCursor: string | null;
  /** On the first page, when asked for with `withTotal`. */
  total?: number;
  summary?: Summary;
}
