/*
 * Pins down how packs, units and prices convert into each other. One shared list of units feeds
 * the tests of stock basis, unit choice and pack cost, while the later tests price whole items
 * through their sellable units. Most of the sums use a bag of 50 kg, so a price per kg and a price
 * per bag differ by a factor of 50.
 */
import { expect, test } from "vitest";
import {
  derivedPackPrice,
  effectiveSellingPrice,
  factorToStockBasis,
  ItemUnitSchema,
  packPrices,
  priceForUnit,
  resolveUnitBasis,
  type SellableUnit,
  toPrimaryUnitPrice,
  type UnitFamily,
  unitChoices,
} from "./units.ts";

const unit = (id: string, family: UnitFamily | null, baseFactor: string | null, isActive = true) => ({
  id,
  family,
  baseFactor,
  isActive,
});
/**
 * The order is deliberately not by size, and it fixes the order of the factors expected for the
 * bag of 50 kg. The tola and the box are inactive, and the bag has neither family nor size.
 */
const units = [
  unit("quintal", "weight", "100000"),
  unit("gram", "weight", "1"),
  unit("milligram", "weight", "0.001"),
  unit("kg", "weight", "1000"),
  unit("tola", "weight", "11", false),
  unit("bag", null, null),
  unit("box", "count", null, false),
];

test("a pack says how much it holds, in one form or the other", () => {
  const id = "5b0a4f0e-51a1-4d22-9a06-0d7a4b6f1c11";
  const problems = (pack: object) =>
    ItemUnitSchema.safeParse({ unitId: id, ...pack }).error?.issues.map((issue) => [
      issue.path.join("."),
      issue.message,
    ]);
  expect(problems({ factorToPrimary: "12" })).toBeUndefined();
  expect(problems({ containsQty: "2", containsUnitId: id })).toBeUndefined();
  expect(problems({ containsQty: "2" })).toEqual([["containsQty", "Say how much the pack holds"]]);
  // "0" is a non-empty string, which the check on the whole pack would let through, so the field
  // has to refuse it itself.
  expect(problems({ containsQty: "0", containsUnitId: id })).toEqual([
    ["containsQty", "must be more than zero"],
  ]);
});

test("only a countable unit holds a content, and then stock counts in it", () => {
  const names = (primary: string, quantity: string, content: string) => {
    const basis = resolveUnitBasis(units, primary, quantity, content);
    return [basis.primary?.id, basis.stock?.id, basis.stockFactor];
  };
  expect(names("bag", "50", "kg")).toEqual(["bag", "kg", 50]);
  // A kg is a weight, so its content is ignored and stock stays in kg.
  expect(names("kg", "50", "gram")).toEqual(["kg", "kg", 1]);
  expect(names("bag", "", "kg")).toEqual(["bag", "bag", 1]);
  expect(names("bag", "0", "kg")).toEqual(["bag", "bag", 1]);
});

test("an item may be priced in its primary unit, then in the others by size", () => {
  const choices = (primary: string) =>
    unitChoices(units, resolveUnitBasis(units, primary, null, null)).map((choice) => choice.id);
  // The milligram is left out because 0.000001 kg is finer than a thousandth, and the tola because
  // it is inactive.
  expect(choices("kg")).toEqual(["kg", "gram", "quintal"]);
  expect(choices("bag")).toEqual(["bag"]);
  // An inactive unit stays on offer while it is the item's own primary unit.
  expect(choices("box")).toEqual(["box"]);
});

test("prices follow the units of a bag of 50 kg", () => {
  const bag = resolveUnitBasis(units, "bag", "50", "kg");
  expect(units.map((one) => factorToStockBasis(one, bag))).toEqual([
    100,
    0.001,
    0.000001,
    1,
    0.011,
    50,
    null,
  ]);
  const packet = { containsQty: "500", containsUnitId: "gram" };
  // 500 gram is 0.5 kg, and 2000 for 50 kg is 40 a kg, which makes 20. The empty price unit stands
  // for the bag.
  expect(derivedPackPrice(units, bag, packet, "2000", "")).toBe(20);
  expect(derivedPackPrice(units, bag, packet, "0", "")).toBeNull();
  expect(derivedPackPrice(units, bag, { ...packet, containsQty: "" }, "2000", "")).toBeNull();
  expect(toPrimaryUnitPrice(units, bag, "40", "kg")).toBe("2000.00");
  // A price already per bag comes back as typed, without added decimals.
  expect(toPrimaryUnitPrice(units, bag, "2000", "bag")).toBe("2000");
  expect(toPrimaryUnitPrice(units, bag, "", "kg")).toBe("");
});

const sellable = (
  unitId: string,
  factorToPrimary: string,
  more: Partial<SellableUnit> = {},
): SellableUnit => ({
  unitId,
  code: unitId,
  name: unitId,
  factorToPrimary,
  isPrimary: false,
  priceOverride: null,
  ...more,
});

test("an item sold only in packs is priced by the unit that its price is quoted in", () => {
  const rice = {
    unitId: "bag",
    priceUnitId: "kg",
    sellingPrice: "40",
    stockFactor: "50",
    priceFactorToStock: "1",
    sellableUnits: [
      sellable("bag", "1", { factorToStock: "50", isPrimary: true }),
      sellable("packet", "0.1", { factorToStock: "5", packId: "p1", label: "packet of 5 kg" }),
      sellable("packet", "0.2", { factorToStock: "10", packId: "p2", priceOverride: "390.5" }),
    ],
  };
  // 40 a kg × 50 kg in a bag.
  expect(priceForUnit(rice)).toBe("2000.00");
  expect(packPrices(rice)).toEqual([
    { key: "p1", label: "packet of 5 kg", price: "200.00", derived: true },
    { key: "p2", label: "packet", price: "390.5", derived: false },
  ]);
});

test("without factors of its own an item is priced by its sellable units", () => {
  const item = {
    unitId: "kg",
    priceUnitId: "gram",
    sellingPrice: "0.5",
    sellableUnits: [
      sellable("kg", "1", { isPrimary: true }),
      sellable("gram", "0.001"),
      sellable("packet", "0.25", { packId: "p" }),
    ],
  };
  // 0.5 a gram ÷ 0.001 kg in a gram gives 500 a kg, and the packet of 0.25 kg then costs 125.
  expect(priceForUnit(item)).toBe("500.00");
  expect(packPrices(item).map((pack) => pack.price)).toEqual(["125.00"]);
  expect(priceForUnit({ ...item, priceUnitId: null })).toBe("0.5");
  // No sellable unit gives the size of a quintal here, so the price is left as it is.
  expect(priceForUnit({ ...item, priceUnitId: "quintal" })).toBe("0.5");
});

test("a branch's own price goes first", () => {
  expect(effectiveSellingPrice({ sellingPrice: "10", branchSellingPrice: "12" })).toBe("12");
  expect(effectiveSellingPrice({ sellingPrice: "10", branchSellingPrice: null })).toBe("10");
});
