import { expect, test } from "vitest";
import { DISPATCH_FIELDS } from "#shared/commerce/document-fields.ts";
import type { BillFieldSpec } from "../sale/field-specs.ts";
import { headerColumns, splitHeaderFields } from "./layout.ts";

const specs: BillFieldSpec[] = DISPATCH_FIELDS.map((key) => ({
  kind: "dispatch",
  key,
  label: key,
  required: false,
}));

test.each([
  [null, 2],
  [300, 1],
  [700, 2],
  [1000, 4],
])("a card of %o px has %i columns", (width, columns) => {
  expect(headerColumns(width)).toBe(columns);
});

test.each([
  [6, 2, 0],
  [6, 3, 3],
  [6, 4, 4],
])("%i fields in %i columns leave room for %i more", (fixed, columns, room) => {
  const { inline, overflow } = splitHeaderFields(specs, fixed, columns);
  expect([inline.length, overflow.length]).toEqual([room, specs.length - room]);
});
