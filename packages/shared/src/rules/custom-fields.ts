/*
 * Defines the rules for what a shop may require, hide and add on its forms, and for filtering
 * lists by the added fields. Schemas for requests check names, limits and the parts that depend on
 * a field's type, while those for responses take names as plain text. The TypeScript types are
 * inferred from the schemas, so a change to a schema changes both. Addresses are the one field
 * type that is also laid out here, from the parts a field lists and the values entered.
 */
import { z } from "zod";
import { FORMULA_MAX_LENGTH, parseFormula } from "./formula.ts";

export const FIELD_ENTITIES = [
  "item",
  "supplier",
  "customer",
  "purchase_order",
  "purchase_receipt",
  "expense",
  "salesperson",
  "bill",
] as const;
export const FieldEntitySchema = z.enum(FIELD_ENTITIES);
export type FieldEntity = z.infer<typeof FieldEntitySchema>;

/** The form sections that a shop does not show. */
export function sectionList(sections: readonly string[]) {
  // The limit is at least one even for a form without sections, so a name sent there is answered
  // with "unknown section" rather than with a length error.
  return z
    .array(
      z
        .string()
        .max(40)
        .refine((section) => sections.includes(section), "unknown section"),
    )
    .max(Math.max(1, sections.length));
}

/**
 * The `const` type parameter keeps the names as literals, so the parsed list is typed by them and
 * not as plain strings.
 */
function fieldList<const Field extends string>(fields: readonly Field[]) {
  return z
    .array(z.enum(fields))
    .max(fields.length)
    .refine((names) => new Set(names).size === names.length, "duplicate field");
}

/** What a shop may require and hide on one entity's form. */
export function fieldsSettingSchema<const Field extends string, const HideOnly extends string = never>(
  requirable: readonly Field[],
  sections: readonly string[] = [],
  hideOnly: readonly HideOnly[] = [],
) {
  // `fields` must be sent, while the other two lists default to empty. Names in `hideOnly` are
  // accepted in `hidden` alone.
  return z
    .object({
      fields: fieldList(requirable),
      hidden: fieldList([...requirable, ...hideOnly]).default([]),
      hiddenSections: sectionList(sections).default([]),
    })
    .superRefine((setting, context) => {
      const hidden = new Set<string>(setting.hidden);
      const clashing = setting.fields.filter((field) => hidden.has(field));
      // A clash is reported only if nothing else was found wrong before it, so that a faulty list
      // gives one kind of message at a time.
      if (context.issues.length > 0 || clashing.length === 0) return;
      context.addIssue({
        code: "custom",
        path: ["fields"],
        message: `a hidden field cannot also be required: ${clashing.join(", ")}`,
      });
    });
}

export const FieldSettingResponseSchema = z.object({
  fields: z.array(z.string()),
  hidden: z.array(z.string()),
  hiddenSections: z.array(z.string()),
});
export type FieldSettingResponse = z.infer<typeof FieldSettingResponseSchema>;

export const CUSTOM_FIELD_ENTITIES = ["item", "bill", "bill_line"] as const;
export type CustomFieldEntity = (typeof CUSTOM_FIELD_ENTITIES)[number];
export const CUSTOM_FIELD_TYPES = [
  "text",
  "number",
  "date",
  "boolean",
  "select",
  "address",
  "formula",
] as const;
export const CustomFieldTypeSchema = z.enum(CUSTOM_FIELD_TYPES);
export type CustomFieldType = z.infer<typeof CustomFieldTypeSchema>;

/**
 * For a select the options are its choices; for an address they are the keys of its parts.
 */
export function hasFieldOptions(type: CustomFieldType): boolean {
  return type === "select" || type === "address";
}

/**
 * The anchors make the whole key match: "size_2" passes, while "Colour" and "2nd" do not.
 */
const FIELD_KEY = /^[a-z][a-z0-9_]*$/;
export const FIELD_KEY_MAX_LENGTH = 40;

/**
 * Shared by creating and updating a field. `key` is left out, so only creation sets it.
 */
const definitionFields = {
  label: z.string().min(1).max(80),
  fieldType: CustomFieldTypeSchema,
  options: z.array(z.string().min(1).max(80)).max(50).nullish(),
  formula: z.string().max(FORMULA_MAX_LENGTH).nullish(),
  isRequired: z.boolean(),
  sortOrder: z.int().min(0).max(999),
  isActive: z.boolean(),
};

/**
 * The flags and the sort order may be missing or null here. The checks that depend on `fieldType`
 * need several properties at once and so follow the object itself.
 */
export const CustomFieldInputSchema = z
  .object({
    key: z
      .string()
      .min(1)
      .max(FIELD_KEY_MAX_LENGTH)
      .regex(FIELD_KEY, "must be snake_case starting with a letter"),
    ...definitionFields,
    isRequired: definitionFields.isRequired.nullish(),
    sortOrder: definitionFields.sortOrder.nullish(),
    isActive: definitionFields.isActive.nullish(),
  })
  .superRefine((field, context) => {
    const refuse = (path: string, message: string) =>
      context.addIssue({ code: "custom", path: [path], message });
    if (field.fieldType === "formula") {
      // A missing formula is read as empty text, so the parser's own message also answers for one
      // that was left out.
      const parsed = parseFormula(field.formula ?? "");
      if (!parsed.ok) refuse("formula", parsed.error);
    }
    // Missing, null and empty options all count as none. Only the two types below need any.
    if (field.options?.length) return;
    if (field.fieldType === "select") refuse("options", "a select field needs at least one option");
    if (field.fieldType === "address") refuse("options", "an address field needs at least one part");
  });
export type CustomFieldInput = z.infer<typeof CustomFieldInputSchema>;

/**
 * A `key` sent with an update is dropped in parsing, since the object does not know it.
 */
export const CustomFieldUpdateSchema = z.object(definitionFields).partial();
export type CustomFieldUpdate = z.infer<typeof CustomFieldUpdateSchema>;

export const CustomFieldDefResponseSchema = z.object({
  id: z.guid(),
  entity: z.string(),
  key: z.string(),
  label: z.string(),
  fieldType: CustomFieldTypeSchema,
  options: z.array(z.string()).nullable(),
  formula: z.string().nullish(),
  isRequired: z.boolean(),
  sortOrder: z.int(),
  isActive: z.boolean(),
});
export type CustomFieldDefResponse = z.infer<typeof CustomFieldDefResponseSchema>;

/** What an entity's form is drawn and checked from. */
export const FieldFormConfigSchema = z.object({
  entity: FieldEntitySchema,
  requiredFields: z.array(z.string()),
  coreRequiredFields: z.array(z.string()),
  hiddenFields: z.array(z.string()),
  hiddenSections: z.array(z.string()),
  customFields: z.array(CustomFieldDefResponseSchema),
});
export type FieldFormConfig = z.infer<typeof FieldFormConfigSchema>;

/**
 * The label table below is typed by this list, so a part added here does not compile until it has
 * a label.
 */
export const ADDRESS_PARTS = [
  "line1",
  "line2",
  "area",
  "city",
  "state",
  "pincode",
  "phone",
  "gstin",
] as const;
export type AddressPart = (typeof ADDRESS_PARTS)[number];
export const ADDRESS_PART_LABELS: Record<AddressPart, string> = {
  line1: "Address 1",
  line2: "Address 2",
  area: "Area / Locality",
  city: "City",
  state: "State",
  pincode: "PIN code",
  phone: "Phone",
  gstin: "GSTIN",
};

export function isAddressPart(part: string): part is AddressPart {
  // `includes` on this tuple would accept only the known literals as its argument, so the
  // comparison is made by hand to take any string.
  return ADDRESS_PARTS.some((known) => known === part);
}

/** A part that the shop named itself reads as it was named. */
export function addressPartLabel(part: string): string {
  return isAddressPart(part) ? ADDRESS_PART_LABELS[part] : part;
}

export interface AddressFieldPart {
  key: string;
  label: string;
  value: string;
}

/** An address as a document keeps it, or nothing when no part was filled in. */
export function addressFieldParts(
  parts: readonly string[],
  values: Readonly<Record<string, string | null | undefined>>,
): AddressFieldPart[] | null {
  // The order is that of `parts`, and values for keys not listed there are dropped. Blank parts
  // stay in as empty text.
  const laidOut = parts.map((key) => {
    const value = values[key]?.trim() ?? "";
    return { key, label: addressPartLabel(key), value: key === "gstin" ? value.toUpperCase() : value };
  });
  // One filled part is enough to keep the whole layout, the empty parts included.
  return laidOut.some((part) => part.value) ? laidOut : null;
}

/**
 * The number stays text after the check, so its digits are kept as typed. "-2" and "1.5" pass;
 * ".5", "+2" and "1e3" do not.
 */
const NumberText = z
  .string()
  .trim()
  .regex(/^-?\d+(\.\d+)?$/, "a number");

/**
 * `kind` selects the shape to check against, so errors concern that shape alone. "between" and
 * "range" may leave out either end.
 */
export const CustomFieldFilterSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("any"), values: z.array(z.string().min(1).max(80)).min(1).max(50) }),
  z.object({ kind: z.literal("contains"), value: z.string().trim().min(1).max(100) }),
  z.object({ kind: z.literal("equals"), value: NumberText }),
  z.object({ kind: z.literal("is"), value: z.boolean() }),
  z.object({ kind: z.literal("between"), min: NumberText.optional(), max: NumberText.optional() }),
  z.object({ kind: z.literal("range"), from: z.iso.date().optional(), to: z.iso.date().optional() }),
]);
export type CustomFieldFilter = z.infer<typeof CustomFieldFilterSchema>;

export const CUSTOM_FILTERS_MAX = 20;
/**
 * Keys follow the same pattern and length as a custom field's key, and the limit counts fields,
 * not the values inside a filter.
 */
export const CustomFieldFiltersSchema = z
  .record(z.string().max(FIELD_KEY_MAX_LENGTH).regex(FIELD_KEY), CustomFieldFilterSchema)
  .refine(
    (filters) => Object.keys(filters).length <= CUSTOM_FILTERS_MAX,
    `At most ${CUSTOM_FILTERS_MAX} field filters`,
  );
export type CustomFieldFilters = z.infer<typeof CustomFieldFiltersSchema>;

const FILTERS_TEXT_MAX = 4000;

/** The filters as a list query carries them: JSON text in an address, or the record itself. */
export const CustomFieldFiltersParamSchema = z
  .unknown()
  .transform((given, context): unknown => {
    // Anything but text goes on unchanged to the schema in `pipe`, which decides whether it is a
    // valid record.
    if (typeof given !== "string") return given;
    // The length is checked before parsing, so an overlong text is refused without being parsed.
    if (given.length > FILTERS_TEXT_MAX) {
      context.addIssue({ code: "too_big", origin: "string", maximum: FILTERS_TEXT_MAX, input: given });
      return z.NEVER;
    }
    try {
      // Valid JSON need not be a record: "5" parses here and is then refused by the piped schema.
      return JSON.parse(given);
    } catch {
      context.addIssue({ code: "custom", message: "customFilters must be JSON", input: given });
      // The issue added above makes the transform fail, so the piped schema does not run and adds
      // no second message.
      return z.NEVER;
    }
  })
  .pipe(CustomFieldFiltersSchema);
