import { expect, test } from "vitest";
import { withGoods } from "./with-goods.ts";

const carton = { id: "carton", factorToPrimary: "12" };
const soap = { id: "soap", itemUnits: [carton] } as unknown as Parameters<typeof withGoods>[1];
const make = () => ({ itemId: "soap", quantity: "" });

test.each([
  [[], null, "2.5", ["2.5"]],
  [[], "carton", "2", ["24"]],
  [["3"], "carton", "1", ["15"]],
  [["0.1"], null, "0.2", ["0.3"]],
  [["."], null, "1", ["1"]],
  [["2,5"], null, "1", ["2,5"]],
])("onto %j come %s %s", (quantities, packId, quantity, after) => {
  const lines = quantities.map((known) => ({ itemId: "soap", quantity: known }));
  expect(withGoods(lines, soap, { packId, quantity }, make).map((line) => line.quantity)).toEqual(after);
});
