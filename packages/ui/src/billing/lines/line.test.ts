/*
 * Checks how cart lines are made from items, saved documents and estimates, and what later steps
 * do to them: merging, another unit, another tier, another discount unit, an edited item. Most
 * cases start from the fixture item rice, sold by the piece at 100.00, in a box of ten at ten
 * times that, and in a box of twelve with its own price of 1100.00. Expected prices and quantities
 * are mostly texts, since that is how a line holds them, so a lost or added zero fails a test too.
 */
import { expect, test } from "vitest";
import type { EstimateItemResponse } from "#shared/commerce/estimates.ts";
import { plainUnit, rice } from "./cart.fixture.ts";
import { cartDiscountUnit, switchDiscountMode } from "./discount-unit.ts";
import { blankCartLine, type CartLine, cartLineFromItem, isLineComplete, mergeItemIntoCart } from "./line.ts";
import { linesAtTier, NO_TIER, setLineUnit, typedPrice } from "./prices.ts";
import { refreshLinesFromItem, soldAsItem } from "./refresh-lines.ts";
import {
  cartLineFromSaved,
  cartLinesFromEstimate,
  cartLinesFromSaved,
  type SavedLine,
} from "./saved-lines.ts";
import { goneUnitMessage, lineMrp, quantityInCart } from "./units.ts";

test("the same item again adds to its line, but never to a batch", () => {
  const once = mergeItemIntoCart([], rice, "0.1");
  const twice = mergeItemIntoCart(once, rice, "1.2");
  expect(twice.map((line) => line.quantity)).toEqual(["1.3"]);
  const batch = once.map((line) => ({ ...line, batchId: "batch" }));
  // The line with a batch is passed over, so the item gets a second line with the default quantity
  // of 1.
  expect(mergeItemIntoCart(batch, rice).map((line) => line.quantity)).toEqual(["0.1", "1"]);
});

test("a kilogram more is no gram more on a line that was switched to grams", () => {
  const gram = plainUnit({ unitId: "gram", code: "gram", factorToPrimary: "0.001" });
  const dal = { ...rice, uom: "kg", sellableUnits: [plainUnit({ code: "kg", isPrimary: true }), gram] };
  // Another unit leaves the typed number alone: 250 stays 250 and now counts grams.
  const grams = setLineUnit(cartLineFromItem(dal, "250"), "gram");
  // The first merge finds no line in the item's own unit and appends 1 kg; the second finds that
  // one and makes it 2. Adding to the gram line instead would turn a kilogram into 251 gram.
  const lines = mergeItemIntoCart(mergeItemIntoCart([grams], dal), dal);
  expect(lines.map(({ quantity, uom }) => `${quantity} ${uom}`)).toEqual(["250 gram", "2 kg"]);
});

test("two packs may share a unit: each keeps its own price", () => {
  const line = cartLineFromItem(rice, "2");
  // A value that names no unit gives the line back as it was, so the third entry is still sold by
  // the piece.
  const packs = ["ten", "dozen", "no such pack"].map((value) => setLineUnit(line, value));
  expect(packs.map(({ uom, packId, unitPrice }) => [uom, packId, unitPrice])).toEqual([
    ["box", "ten", "1000.00"],
    ["box", "dozen", "1100.00"],
    ["pcs", null, "100.00"],
  ]);
  // Counted in thousandths of a piece: 2 loose, 2 × 10, 2 × 12 and 2 loose again make 48.
  expect(quantityInCart([line, ...packs], "rice")).toBe(48_000n);
  // The printed price grows with the pack, 120.00 × 10 and 120.00 × 12, even where the pack's
  // selling price is its own.
  expect(packs.map(lineMrp)).toEqual(["1200.00", "1440.00", "120.00"]);
});

test("a line costs what the tier in force says, unless its price was typed or its pack has one", () => {
  const item = { ...rice, tierPrices: [{ tierId: "wholesale", price: "85.00" }] };
  const wholesale = { ...NO_TIER, id: "wholesale" };
  const lines = [
    cartLineFromItem(item, "1", { tier: wholesale }),
    { ...cartLineFromItem(item), ...typedPrice("99") },
    cartLineFromItem(item, "1", { packId: "ten" }),
    cartLineFromItem(item, "1", { packId: "dozen" }),
  ];
  const prices = (now: readonly CartLine[]) => now.map(({ unitPrice }) => unitPrice);
  expect(prices(lines)).toEqual(["85.00", "99", "1000.00", "1100.00"]);
  // The box of ten has no price of its own, so it follows the tier at 10 × 85.00, while the dozen
  // keeps its 1100.00.
  expect(prices(linesAtTier(lines, wholesale))).toEqual(["85.00", "99", "850.00", "1100.00"]);
  // The server charges no less than the lowest price, and so says the screen.
  const kept = linesAtTier(lines, { ...wholesale, keepsFloor: true });
  // The floor is applied per piece before the pack is reckoned: 85.00 is raised to 90.00, and the
  // box of ten costs 10 × 90.00.
  expect(prices(kept)).toEqual(["90.00", "99", "900.00", "1100.00"]);
  // Starts from the raised lines to show that nothing of the former tier sticks: each listed price
  // is worked out anew.
  expect(prices(linesAtTier(kept, { ...NO_TIER, keepsFloor: true }))).toEqual([
    "100.00",
    "99",
    "1000.00",
    "1100.00",
  ]);
});

test("a branch's price comes before that of the shop's usual tier, and the buyer's own before both", () => {
  const tierPrices = [
    { tierId: "retail", price: "95.00" },
    { tierId: "wholesale", price: "85.00" },
  ];
  const prices = [{}, { branchSellingPrice: "93.00" }].map((atBranch) =>
    [null, "wholesale", "retail"].map((id) => {
      // Retail is the usual tier throughout. With a null id it is only the fallback, which the
      // branch's 93.00 beats; as the buyer's own id the same tier gives 95.00 even at that branch.
      const tier = { id, usualId: "retail", keepsFloor: false };
      return cartLineFromItem({ ...rice, ...atBranch, tierPrices }, "1", { tier }).unitPrice;
    }),
  );
  expect(prices).toEqual([
    ["95.00", "85.00", "95.00"],
    ["93.00", "85.00", "95.00"],
  ]);
});

test("an item priced by the bag is sold by the kilo", () => {
  const kilo = plainUnit({ unitId: "kg", code: "kg", isPrimary: true, factorToStock: "1" });
  const flour = {
    ...rice,
    unitId: "kg",
    priceUnitId: "bag",
    priceFactorToStock: "50",
    sellableUnits: [kilo],
  };
  // The bag is not among the sellable units, so its size comes from the item's price factor: 1000
  // for 50 kilos is 20.00 for one.
  expect(cartLineFromItem({ ...flour, sellingPrice: "1000" }).unitPrice).toBe("20.00");
});

test("goods that are saved as an item stay one line, at what was asked for them", () => {
  const custom = (unitPrice: string, gstType: "inclusive" | "exclusive") => ({
    ...{
      ...blankCartLine({ gstType, gstRate: "18" }),
      ...typedPrice(unitPrice),
      name: "Rice",
      quantity: "3",
      description: "Old crop",
    },
  });
  const sold = [custom("25", "inclusive"), custom("100", "inclusive"), custom("25", "exclusive")];
  // Only the first keeps its typed price. 100 is what the list asks anyway, so it stops counting
  // as typed, and 25 without tax gives way to the listed 100.00. The uid stays, so it is still the
  // same line to whoever holds it.
  expect(sold.map((line) => soldAsItem(line, rice))).toMatchObject([
    { uid: sold[0]?.uid, itemId: "rice", quantity: "3", description: "Old crop", typedPrice: "25" },
    { unitPrice: "100.00", typedPrice: null },
    { unitPrice: "100.00", typedPrice: null },
  ]);
});

test("a custom line needs a name and a price", () => {
  const line = { ...blankCartLine(), name: "Gift wrap" };
  const prices = ["", "0", "0.5"];
  // An empty price is read as 0, so it fails in the same way as a typed 0.
  expect(prices.map((unitPrice) => isLineComplete({ ...line, unitPrice }))).toEqual([false, false, true]);
});

/**
 * The base that the tests below spread and override. Its factor of 2 fits neither of rice's boxes,
 * so a test that wants a known pack has to set the factor as well.
 */
const saved: SavedLine = {
  id: "saved",
  itemId: "rice",
  itemName: "Rice",
  itemCode: null,
  description: null,
  customFields: [
    { key: "size", label: "Size", fieldType: "number", value: 4 },
    { key: "site", label: "Site", fieldType: "address", value: [] },
  ],
  hsnCode: null,
  unitId: "box",
  uom: "box",
  unitFactor: "2",
  unitPrice: "50",
  gstRate: "18.00",
  gstType: "exclusive",
  quantity: "1",
  discountAmount: "0.00",
};

test("a saved line comes back with the unit it was sold in", () => {
  // No item is passed, so the only unit is the one rebuilt from the saved line, and the price for
  // one stock unit is 50 / 2 = 25.00. A discount of 0.00 comes back as an empty field.
  expect(cartLineFromSaved(saved)).toMatchObject({
    sourceLineId: "saved",
    primaryUnitPrice: "25.00",
    priceUnitFactor: "1",
    gstRate: "18",
    sellableUnits: [{ unitId: "box", factorToStock: "2", isPrimary: false }],
    customFields: { size: "4" },
    discountValue: "",
  });
});

test("a kilogram out of a bag is no bag, also where the counter's own copy knows no other unit", () => {
  const flour = { ...rice, unitId: "", uom: "bag", sellableUnits: [] };
  const isPrimary = (uom: string, unitFactor: string) =>
    cartLineFromSaved({ ...saved, unitId: uom, uom, unitFactor }, flour).sellableUnits[0]?.isPrimary;
  // The unit's name decides, not its factor: kg is not the item's own unit although its factor is
  // 1, and bag is although its factor is 50.
  expect([isPrimary("kg", "1"), isPrimary("bag", "50")]).toEqual([false, true]);
});

test.each([
  ["50.0000", "50.00"],
  ["0.0860", "0.086"],
  ["50", "50"],
])("a price that is stored as %s stands as %s in its box", (unitPrice, shown) => {
  // Zeros are cut from the stored decimals of a price only down to two places, while a quantity
  // loses all of its trailing ones.
  expect(cartLineFromSaved({ ...saved, unitPrice, quantity: "1.500" })).toMatchObject({
    unitPrice: shown,
    quantity: "1.5",
  });
});

test("of two packs in the same unit the saved one comes back, at the price that was agreed", () => {
  // Both packs are called box, so the factor of 12 is what finds the dozen. The agreed 1000.00
  // differs from its listed 1100.00 and therefore has to be held as a typed price.
  const dozen = { ...saved, unitFactor: "12", unitPrice: "1000.00" };
  const [line] = cartLinesFromSaved([dozen], new Map([["rice", rice]]));
  expect(line).toMatchObject({ packId: "dozen", unitPrice: "1000.00", typedPrice: "1000.00", mrp: "120.00" });
  // Not the agreed price carried over: another unit drops that, and ten pieces at the listed
  // 100.00 come to the same figure.
  expect(line && setLineUnit(line, "ten").unitPrice).toBe("1000.00");
});

test("goods in a pack of a size that is no longer sold ask for another unit", () => {
  const [line] = cartLinesFromSaved([{ ...saved, unitFactor: "30" }], new Map([["rice", rice]]));
  if (!line) throw new Error("No line");
  expect(goneUnitMessage(line)).toBe("The box of 30 is no longer sold: choose a unit");
  // The line still knows its old factor, so one box goes on counting as 30 pieces until another
  // unit is chosen.
  expect(quantityInCart([line], "rice")).toBe(30_000n);
  // Choosing a unit also takes the old box off the line's list, so it cannot be picked again.
  const chosen = setLineUnit(line, "dozen");
  expect([goneUnitMessage(chosen), chosen.unitPrice, chosen.sellableUnits]).toEqual([
    null,
    "1100.00",
    rice.sellableUnits,
  ]);
});

test("a draft that was made without the server is in the item's own unit, at the price list in force", () => {
  // With no unit id, the name pcs has to lead back to the item's own unit.
  const draft = { ...saved, unitId: null, uom: "pcs", unitFactor: "1", isPriceOverridden: false };
  const line = cartLineFromSaved(draft, rice);
  expect(line).toMatchObject({ unitId: "piece", packId: null, isAgreedByList: true, mrp: "120.00" });
});

test("a saved line follows the next buyer's price list, unless its price was given by hand or its goods were handed over", () => {
  const item = { ...rice, tierPrices: [{ tierId: "wholesale", price: "95.00" }] };
  const draft = { ...saved, unitId: "piece", uom: "pcs", unitFactor: "1", unitPrice: "98.00" };
  const lines = cartLinesFromSaved(
    [
      { ...draft, isPriceOverridden: false },
      { ...draft, isPriceOverridden: true },
      { ...draft, isPriceOverridden: false, batchId: "b1", expiryDate: "2026-12-15" },
    ],
    new Map([["rice", item]]),
  );
  // The same list, read anew, changes nothing that was agreed.
  expect(lines.map(({ unitPrice }) => unitPrice)).toEqual(["98.00", "98.00", "98.00"]);
  const wholesale = { ...NO_TIER, id: "wholesale" };
  const moved = linesAtTier(lines, wholesale);
  // The first line lets go of its agreed price and takes the tier's 95.00. The second was given by
  // hand, and the third sells from a batch, so both stay at 98.00.
  expect(moved.map(({ unitPrice }) => unitPrice)).toEqual(["95.00", "98.00", "98.00"]);
  // The goods of a batch have a price of their own printed on them, and a date.
  expect(lines.map(({ mrp }) => mrp)).toEqual(["120.00", "120.00", null]);
  expect(lines.at(-1)?.expiryDate).toBe("2026-12-15");
  // A price that was agreed for a piece says nothing of a box, but the buyer's list does.
  const [piece] = cartLinesFromSaved([draft], new Map([["rice", item]]), wholesale);
  // Another unit drops the agreed price. The piece then takes the buyer's tier, 10 × 95.00, and
  // the line with a batch takes 10 × 98.00.
  const prices = [piece, lines[2]].map(
    (line) => line && [line.unitPrice, setLineUnit(line, "ten").unitPrice],
  );
  expect(prices).toEqual([
    ["98.00", "950.00"],
    // Its batch has a price of its own.
    ["98.00", "980.00"],
  ]);
});

test("the price of an item that is edited from its bill changes there, unless another was given", () => {
  const draft = { ...saved, unitId: "piece", uom: "pcs", unitFactor: "1", isPriceOverridden: false };
  const agreed = ["100.00", "98.00"].map((unitPrice) => ({ ...draft, unitPrice }));
  const lines = [
    { ...cartLineFromItem(rice), expiryDate: "2026-12-15" },
    { ...cartLineFromItem(rice), ...typedPrice("97") },
    ...cartLinesFromSaved(agreed, new Map([["rice", rice]])),
  ];
  const edited = refreshLinesFromItem(lines, { ...rice, sellingPrice: "110.00" });
  // An agreed price that equals the old list price moves with it to 110.00; 98.00 already differed
  // from the list and stays, though it is not marked as overridden.
  expect(edited.map(({ unitPrice }) => unitPrice)).toEqual(["110.00", "97", "110.00", "98.00"]);
  // The item carries no such date, so a refresh that rebuilt the line from the item alone would
  // lose it.
  expect(edited[0]?.expiryDate).toBe("2026-12-15");
});

test("an estimate is billed in the unit that it was made in, or not at all", () => {
  const gram = plainUnit({ unitId: "g", code: "gram", factorToPrimary: "0.001" });
  const tierPrices = [{ tierId: "wholesale", price: "95.00" }];
  const item = { ...rice, tierPrices, sellableUnits: [...rice.sellableUnits, gram] };
  // Gives the id of the pack, or of the unit where there is no pack, so that the two boxes can be
  // told apart; a line that cannot be billed is named by its unit.
  const bill = (uom: string, unitPrice: string, id: string | null = null) => {
    const line = { ...saved, uom, unitPrice, quantity: "250" } as unknown as EstimateItemResponse;
    const tier = { ...NO_TIER, id };
    const { lines, unsold } = cartLinesFromEstimate([line], new Map([["rice", item]]), tier);
    return unsold ? `not in ${unsold.uom}` : lines.map(({ unitId, packId }) => packId ?? unitId).join();
  };
  expect(bill("gram", "0.10")).toBe("g");
  // Two packs are called "box": the price tells which one was meant.
  expect(bill("box", "1100.00")).toBe("dozen");
  // Neither box costs 1050.00, and a guess would bill the wrong number of pieces.
  expect(bill("box", "1050.00")).toBe("not in box");
  // 950.00 is ten times the tier's 95.00, so the packs have to be priced at the bill's tier before
  // they are compared.
  expect(bill("box", "950.00", "wholesale")).toBe("ten");
  expect(bill("sack", "100")).toBe("not in sack");
});

const discounted = (quantity: string, unitPrice: string, discountAmount: string) => ({
  ...saved,
  quantity,
  unitPrice,
  discountAmount,
});
/**
 * A line without a discount in percent shows as a bare %, which keeps its unit visible in the
 * expected texts.
 */
const discounts = (lines: readonly CartLine[]) =>
  lines.map((line) => `${line.discountValue}${line.discountIsFlat ? "" : "%"}`);

test("saved discounts come back in percent only where that gives back the very amounts", () => {
  const exact = [
    discounted("1", "9.99", "1.00"),
    discounted("3", "100", "7.50"),
    discounted("1", "5", "0.00"),
  ];
  // 10 % of 9.99 is 0.999, which rounds to the saved 1.00, and 7.50 of 300.00 is exactly 2.5 %.
  expect(discounts(cartLinesFromSaved(exact))).toEqual(["10%", "2.5%", "%"]);
  // 10.00 of 300.00 is 3.33 % at two decimals, which gives back only 9.99. That one line turns the
  // whole cart to rupees, so that its lines share a unit.
  expect(discounts(cartLinesFromSaved([...exact, discounted("3", "100", "10.00")]))).toEqual([
    "1.00",
    "7.50",
    "",
    "10.00",
  ]);
});

test("discounts change their unit with the column", () => {
  const line = cartLineFromItem(rice, "10");
  const lines = [{ ...line, discountValue: "12.5" }, line, { ...line, unitPrice: "0", discountValue: "15" }];
  const flat = switchDiscountMode(lines, "flat");
  // 12.5 % of 10 × 100.00 is 125. On the line that costs nothing, 15 % comes to 0.
  expect(discounts(flat)).toEqual(["125", "", "0"]);
  // The 15 does not return: the rupees hold only what the percentage came to, and a 0 merely
  // changes its unit.
  expect(discounts(switchDiscountMode(flat, "pct"))).toEqual(["12.5%", "%", "0%"]);
  expect([cartDiscountUnit(flat), cartDiscountUnit([line])]).toEqual(["flat", null]);
});
