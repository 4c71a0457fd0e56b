import { expect, onTestFinished, test } from "vitest";
import { type Counter, startCounter } from "./counter.ts";

/** A counter on the billing screen, worked by its owner. */
async function openTill(): Promise<Counter> {
  const counter = await startCounter();
  onTestFinished(counter.close);
  await counter.open("owner");
  await counter.goTo("/billing");
  await counter.see("No items yet");
  return counter;
}

/** Goods of the practice shop that are on the shelf, with a barcode. */
const goodsOf = ({ shop }: Counter) =>
  shop.state.shop.items
    .all()
    .filter(({ barcode, status, trackInventory }) => barcode && status === "active" && trackInventory)
    .slice(0, 3);

/** As a scanner does it: every key at once, and Enter. */
async function scan(counter: Counter, code: string) {
  const keys = await counter.page.createCDPSession();
  const strokes = [...code].map((key) => ({ key, text: key }));
  await Promise.all(
    [...strokes, { key: "Enter", text: "\r" }].flatMap((stroke) => [
      keys.send("Input.dispatchKeyEvent", { type: "keyDown", ...stroke }),
      keys.send("Input.dispatchKeyEvent", { type: "keyUp", key: stroke.key }),
    ]),
  );
  await keys.detach();
}

/** The next receipt that comes out of the printer. */
async function receipt(counter: Counter, number: number): Promise<string> {
  await expect.poll(() => counter.receipts.length, { timeout: 20_000 }).toBe(number);
  return counter.receipts.at(-1) ?? "";
}

const sumOf = (goods: readonly { sellingPrice: string }[]) =>
  goods.reduce((sum, { sellingPrice }) => sum + Number(sellingPrice), 0).toFixed(2);

test("three scans, cash and one key: the shop has the bill, the printer the receipt, with or without the server", async () => {
  const counter = await openTill();
  const goods = goodsOf(counter);
  for (const { barcode } of goods) await scan(counter, barcode ?? "");
  await counter.see("3 items");
  await counter.press("Control+p");
  expect(await receipt(counter, 1)).toContain(sumOf(goods));
  expect(counter.shop.state.shop.bills.all().at(-1)).toMatchObject({
    status: "finalized",
    total: sumOf(goods),
    amountPaid: sumOf(goods),
  });

  await counter.stopServer();
  for (const { barcode } of goods) await scan(counter, barcode ?? "");
  await counter.see("3 items");
  await counter.press("Control+p");
  await counter.see("Saved offline as");
  expect(await receipt(counter, 2)).toContain(sumOf(goods));
});
