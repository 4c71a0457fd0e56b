import { expect, onTestFinished, test } from "vitest";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { ApiError, UNANSWERED } from "#ui/api/errors.ts";
import { rice } from "../lines/cart.fixture.ts";
import { cartLineFromItem } from "../lines/line.ts";
import { issuedDocument, type OpenBill } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { correctSaved } from "./correct-saved.ts";

const invoice = (notes: string | null, editCount: number) =>
  ({
    id: "b1",
    billNumber: "INV-1",
    items: [],
    payments: [],
    roundOffWaived: false,
    notes,
    editCount,
  }) as unknown as BillDetailResponse;

/** An invoice that stands open here, and at the shop's server. */
function openInvoice() {
  const shop = { now: invoice(null, 0), sent: 0 };
  const id = openBills.add("pos", { lines: [cartLineFromItem(rice)], saved: issuedDocument(shop.now) }) ?? "";
  onTestFinished(() => openBills.close(id));

  /** Saves it with this note. */
  async function save(notes: string, { isLost = false, during = () => {} } = {}) {
    const { saved } = openBills.find(id) as OpenBill;
    if (!saved) throw new Error("The invoice has left its bill");
    const correction = {
      ...{ billId: id, saved, request: { notes }, records: { get: async () => shop.now } },
      async write(compare: () => Promise<void>) {
        during();
        await compare();
        shop.sent += 1;
        shop.now = invoice(notes, shop.now.editCount + 1);
        if (isLost) throw new ApiError(UNANSWERED, "No answer", 0);
        return shop.now;
      },
    };
    return correctSaved(correction).then(({ document }) => document.notes, String);
  }
  return { shop, save };
}

test("after a lost answer the document is looked at first: whose it is by now decides", async () => {
  const { shop, save } = openInvoice();
  await save("Ours", { isLost: true });
  expect([await save("Ours"), shop.sent]).toEqual(["Ours", 1]);

  // What has been changed since is saved over it, once the cashier has seen what was paid.
  const further = openInvoice();
  await further.save("Ours", { isLost: true });
  expect(await further.save("More")).toContain("had got through");
  expect([await further.save("More"), further.shop.sent]).toEqual(["More", 2]);

  const lost = openInvoice();
  await lost.save("Ours", { isLost: true });
  lost.shop.now = invoice(null, 0);
  expect([await lost.save("Ours"), lost.shop.sent]).toEqual(["Ours", 2]);

  for (const theirs of [invoice("Theirs", 2), invoice("Ours", 2)]) {
    const overtaken = openInvoice();
    await overtaken.save("Ours", { isLost: true });
    overtaken.shop.now = theirs;
    expect(await overtaken.save("Ours")).toContain("Somebody corrected this");
    expect(overtaken.shop.now).toBe(theirs);
  }
});

test("what a colleague changes while a question stands open is not written over", async () => {
  const { shop, save } = openInvoice();
  const during = () => {
    shop.now = invoice("Theirs", 1);
  };
  expect(await save("Ours", { during })).toContain("Somebody corrected this");
  expect([shop.now.notes, shop.sent]).toEqual(["Theirs", 0]);
});
