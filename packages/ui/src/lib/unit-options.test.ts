/*
 * Follows three units of one item through their select key, label, factor and request reference,
 * which must agree on the same key.
 */
import { expect, test } from "vitest";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { unitFactorOf, unitOptions, unitRefOf } from "./unit-options.ts";

const unit = (fields: Partial<SellableUnit>): SellableUnit => ({
  unitId: "kg",
  code: "kg",
  name: "Kilogram",
  factorToPrimary: "1",
  isPrimary: false,
  priceOverride: null,
  ...fields,
});

test("each unit of an item has its key, its size and its name in a request", () => {
  // None has a stock factor, so the factor to the primary unit is used as it stands. The bag has
  // both ids, and its pack id wins in the key and in the request.
  const units = [
    unit({ isPrimary: true }),
    unit({ unitId: "gram", code: "gram", factorToPrimary: "0.001" }),
    unit({ unitId: "bag", code: "bag", packId: "p1", label: "Bag · 5 kg", factorToPrimary: "5" }),
  ];
  const rows = unitOptions(units).map(({ value, label }) => [
    value,
    label,
    unitFactorOf(units, value),
    unitRefOf(units, value),
  ]);
  expect(rows).toEqual([
    ["primary", "Kg", 1, {}],
    ["unit:gram", "g", 0.001, { unitId: "gram" }],
    ["pack:p1", "Bag · 5 kg", 5, { packId: "p1" }],
  ]);
  // A key that matches no unit gives the same answers as the primary unit.
  expect([unitFactorOf(units, "pack:gone"), unitRefOf(units, "pack:gone")]).toEqual([1, {}]);
});
