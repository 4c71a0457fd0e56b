/*
 * Checks what the field schemas accept and the exact messages they refuse with, along with the
 * laying out of addresses. Most cases go through `problems`, which turns a failed parse into short
 * texts.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import {
  addressFieldParts,
  CustomFieldFiltersParamSchema,
  CustomFieldInputSchema,
  fieldsSettingSchema,
} from "./custom-fields.ts";

/**
 * Gives "path: message" for each issue and an empty list for a valid value. A problem with the
 * value as a whole has no path, so its text starts with the colon.
 */
function problems(schema: z.ZodType, value: unknown): string[] {
  return (schema.safeParse(value).error?.issues ?? []).map(
    (issue) => `${issue.path.join(".")}: ${issue.message}`,
  );
}

/**
 * `taxCategory` may be hidden but never required.
 */
const Setting = fieldsSettingSchema(["tags", "notes", "hsn"], ["gst", "recurring"], ["taxCategory"]);

test("a form's settings keep what is required apart from what is hidden", () => {
  expect(Setting.parse({ fields: ["tags"] })).toEqual({ fields: ["tags"], hidden: [], hiddenSections: [] });
  // The clashing names come in the order of `fields`, not of `hidden`.
  expect(problems(Setting, { fields: ["notes", "tags"], hidden: ["tags", "taxCategory", "notes"] })).toEqual([
    "fields: a hidden field cannot also be required: notes, tags",
  ]);
  expect(problems(Setting, { fields: ["tags", "tags"] })).toEqual(["fields: duplicate field"]);
  expect(Setting.safeParse({ fields: ["taxCategory"] }).success).toBe(false);
  expect(Setting.safeParse({}).success).toBe(false);
  // A repeated section is accepted, but the list may be no longer than the two sections that
  // exist.
  expect(Setting.safeParse({ fields: [], hiddenSections: ["gst", "gst"] }).success).toBe(true);
  expect(Setting.safeParse({ fields: [], hiddenSections: ["gst", "gst", "gst"] }).success).toBe(false);
  // A form without sections still lets a list of one through the length check, so the message is
  // about the unknown name.
  expect(problems(fieldsSettingSchema(["tags"]), { fields: [], hiddenSections: ["gst"] })).toEqual([
    "hiddenSections.0: unknown section",
  ]);
});

test.each([
  [{ fieldType: "formula", formula: "{mrp} * 2" }, []],
  [{ fieldType: "formula" }, ["formula: Enter a formula"]],
  [{ fieldType: "select", options: [] }, ["options: a select field needs at least one option"]],
  [{ fieldType: "address" }, ["options: an address field needs at least one part"]],
  [{ fieldType: "text", key: "Colour" }, ["key: must be snake_case starting with a letter"]],
])("the field %j", (field, messages) => {
  // The row is spread last, so it can replace the default key, as "Colour" does.
  expect(problems(CustomFieldInputSchema, { key: "size", label: "Size", ...field })).toEqual(messages);
});

test("an address keeps its parts in order, or is not recorded at all", () => {
  expect(addressFieldParts(["city", "gstin", "Landmark"], { gstin: " 29abcde1234f1z5 " })).toEqual([
    { key: "city", label: "City", value: "" },
    { key: "gstin", label: "GSTIN", value: "29ABCDE1234F1Z5" },
    { key: "Landmark", label: "Landmark", value: "" },
  ]);
  // Spaces count as nothing filled in.
  expect(addressFieldParts(["city"], { city: "  " })).toBeNull();
});

test("filters travel as JSON text or as a record", () => {
  const filters = { size: { kind: "any", values: ["L"] }, weight: { kind: "between", min: "1.5" } };
  expect(CustomFieldFiltersParamSchema.parse(JSON.stringify(filters))).toEqual(filters);
  expect(CustomFieldFiltersParamSchema.parse(filters)).toEqual(filters);
  expect(problems(CustomFieldFiltersParamSchema, "{size")).toEqual([": customFilters must be JSON"]);
  // Exponents are not accepted, though `Number` would read them.
  expect(problems(CustomFieldFiltersParamSchema, { w: { kind: "equals", value: "1e3" } })).toEqual([
    "w.value: a number",
  ]);
  // One more than the limit, each valid by itself.
  const many = Object.fromEntries(
    Array.from({ length: 21 }, (_, index) => [`f${index}`, { kind: "is", value: true }]),
  );
  expect(problems(CustomFieldFiltersParamSchema, many)).toEqual([": At most 20 field filters"]);
  expect(CustomFieldFiltersParamSchema.safeParse(" ".repeat(4001)).success).toBe(false);
});
