import { expect, test } from "vitest";
import { apiConfig } from "#ui/api/client.ts";
import { archiveItems } from "./item-writes.ts";
import { movementBatchLabel } from "./stock.ts";

const answer = (data: unknown, status = 200) =>
  new Response(JSON.stringify(status === 200 ? { success: true, data } : { success: false, error: data }), {
    status,
  });

test("a bulk archive goes on past failures and names them", async () => {
  apiConfig.fetch = async (path) =>
    String(path).endsWith("/b") ? answer({ code: "CONFLICT", message: "In use" }, 409) : answer({});
  expect(await archiveItems(["a", "b", "c"], () => {})).toEqual(["b"]);
});

test.each([
  [{ batchSeq: 3, supplierBatchNo: null, qtyDelta: "-2" }, "#3"],
  [{ batchSeq: 3, supplierBatchNo: "LOT-7", qtyDelta: "-2" }, "#3 · LOT-7"],
  [{ batchSeq: null, supplierBatchNo: null, qtyDelta: "-2" }, "Unbatched"],
  [{ batchSeq: null, supplierBatchNo: null, qtyDelta: "2" }, "Oversold stock filled"],
])("%o is %s", (entry, label) => {
  expect(movementBatchLabel({ batchId: null, unbatched: false, ...entry })).toBe(label);
});
