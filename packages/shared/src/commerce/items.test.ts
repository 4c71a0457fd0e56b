/*
 * Hands sample records to the item, category, photo and field-setting schemas and compares the
 * fields they refuse with an expected list, an empty list meaning that the record passes. The
 * table rows spread one valid item or photo and change a single aspect, so a failure points at one
 * rule. Two smaller tests cover what an update keeps after parsing and which barcodes pass as
 * EAN-13.
 */
import { expect, test } from "vitest";
import { isValidEan13 } from "./barcodes.ts";
import { CreateCategorySchema, UpdateCategorySchema } from "./categories.ts";
import { ItemImageUploadRequestSchema, MAX_IMAGE_BYTES } from "./item-images.ts";
import { CreateItemSchema, ItemFieldsSettingSchema, UpdateItemSchema } from "./items.ts";
import { ID, refusals } from "./refusals.fixture.ts";

const item = { name: "Soap", sellingPrice: "40", gstRate: "18", gstType: "inclusive", unitId: ID };
/**
 * Exactly at the limit, which must still pass; the table adds one byte to show that the next size
 * is refused.
 */
const photo = { contentType: "image/png", sizeBytes: MAX_IMAGE_BYTES };

test.each([
  ["the least an item has", CreateItemSchema, item, []],
  [
    "what every item needs",
    CreateItemSchema,
    { name: "Soap" },
    ["sellingPrice", "gstRate", "gstType", "unitId"],
  ],
  ["a tax category or none, not null", CreateItemSchema, { ...item, taxCategory: null }, ["taxCategory"]],
  [
    "code and stock keeping cannot be unset",
    UpdateItemSchema,
    { itemCode: null, trackInventory: null },
    ["itemCode", "trackInventory"],
  ],
  ["an icon of the catalog", CreateCategorySchema, { name: "Soap", icon: "bath-soap" }, []],
  ["another icon", CreateCategorySchema, { name: "Soap", icon: "soap" }, ["icon"]],
  ["an icon cannot be unset", UpdateCategorySchema, { icon: null }, ["icon"]],
  ["a photo of 5 MB", ItemImageUploadRequestSchema, photo, []],
  [
    "one byte more",
    ItemImageUploadRequestSchema,
    { ...photo, sizeBytes: MAX_IMAGE_BYTES + 1 },
    ["sizeBytes"],
  ],
  ["a hidden field", ItemFieldsSettingSchema, { fields: [], hidden: ["taxCategory"] }, []],
  ["one that can only be hidden", ItemFieldsSettingSchema, { fields: ["taxCategory"] }, ["fields.0"]],
  [
    "required and hidden",
    ItemFieldsSettingSchema,
    { fields: ["itemCode"], hidden: ["itemCode"] },
    ["fields: a hidden field cannot also be required: itemCode"],
  ],
])("%s", (_name, record, value, expected) => {
  expect(refusals(record, value)).toEqual(expected);
});

// The update schema has no `openingStock`, and a zod object drops keys it does not know instead of
// refusing them. The null of `mrp` must survive, since it differs from leaving the field out.
test("opening stock is for new items only", () => {
  expect(UpdateItemSchema.parse({ openingStock: "5", mrp: null })).toEqual({ mrp: null });
});

// The weighted sum of 890123456789 is 130, already a multiple of ten, so the check digit is 0 and
// a final 5 fails. The last case has thirteen characters, but one is a blank.
test.each([
  ["8901234567890", true],
  ["8901234567895", false],
  ["890123456789", false],
  ["89012345 7894", false],
])("EAN-13 %s: %s", (barcode, valid) => {
  expect(isValidEan13(barcode)).toBe(valid);
});
