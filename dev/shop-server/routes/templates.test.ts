/*
 * Asks a practice shop, opened once when the module loads, for its layouts, printed documents and
 * messages, and checks the answers as a signed-in client gets them. The tests share that shop, so
 * a receipt or a layout that one of them adds is there for the next unless it is taken out.
 * Expected texts such as layout names and the supplier's name come from the shop's seeded data.
 */
import { expect, test } from "vitest";
import type { BillResponse } from "#shared/commerce/bills.ts";
import type { MessageSendAnswer } from "#shared/messaging/messages.ts";
import type { RenderResult } from "#shared/printing/payloads.ts";
import type { ShopTemplate, TemplateManifest } from "#shared/templates/definition.ts";
import { openShop } from "../shop.fixture.ts";

const { shop, till } = await openShop();

/**
 * An empty list gives an empty id, so a shop without a fitting bill shows up as a failed render
 * further on.
 */
const firstOf = async (path: string) => {
  const { items } = await till.get<{ items: { id: string }[] }>(`GET /api/v1/${path}`);
  return items[0]?.id ?? "";
};

test("the server prints a bill by the layout asked for, or by the default of its paper", async () => {
  const bill = await firstOf("bills?status=finalized");
  const render = (options: string) =>
    till.get<RenderResult>(`GET /api/v1/templates/render/invoice/${bill}?${options}`);
  // Thermal-ops output carries its content in `ops` and leaves `body` empty; 58mm paper comes to
  // 32 columns.
  const roll = await render("format=thermal-ops&thermalWidth=58mm");
  expect(roll).toMatchObject({ templateName: "Standard receipt", body: "", ops: { columns: 32 } });

  const { entries } = await till.get<TemplateManifest>("GET /api/v1/templates/manifest");
  // The layout that is not the default can only be reached by its id, which proves that
  // `templateId` wins over the default.
  const second = entries.find((entry) => entry.docType === "invoice" && !entry.isDefault);
  const sheet = await render(`templateId=${second?.templateId}`);
  expect(sheet.templateName).toBe("Half-page invoice");
  expect(sheet.body).toContain("@page{size:148mm 210mm");
});

test("what a customer paid later is printed as paid, not as a credit", async () => {
  const { items } = await till.get<{ items: BillResponse[] }>("GET /api/v1/bills?status=finalized&limit=100");
  // Nothing may have been paid on the bill yet, or the printed sum would not be the 10.00 that the
  // receipt below allocates to it.
  const bill = items.find(({ customerId, amountPaid }) => customerId && amountPaid === "0.00");
  const allocations = [{ billId: bill?.id, amount: "10.00" }];
  const receipt = { customerId: bill?.customerId, method: "upi", amount: "10.00", allocations };
  await till.get("POST /api/v1/receipts", receipt);
  const path = `GET /api/v1/templates/render/invoice/${bill?.id}?format=thermal-text`;
  const { body } = await till.get<RenderResult>(path);
  // The `m` flag ties the pattern to one whole printed line, so a longer amount or a longer label
  // does not match.
  expect(body).toMatch(/^Paid +10\.00$/m);
  expect(body).not.toContain("Credit applied");
});

test("a layout is shown with a document of its own kind", async () => {
  const layouts = await till.get<ShopTemplate[]>("GET /api/v1/templates?medium=thermal");
  const shown = await Promise.all(
    layouts.map(async ({ id }) => {
      const path = `GET /api/v1/templates/${id}/preview?format=thermal-text`;
      return (await till.get<RenderResult>(path)).body;
    }),
  );
  // `Promise.all` keeps the order of the list, so the three kinds are expected in the order in
  // which the shop holds its thermal layouts.
  expect(shown).toEqual([
    expect.stringContaining("Tax Invoice"),
    expect.stringContaining("Estimate"),
    expect.stringMatching(/Purchase Order[\s\S]*Supplier: Rampeth Wholesale/),
  ]);
});

test("a message that could not go out is an answer, not a refusal; mail goes to a mail address", async () => {
  const { items } = await till.get<{ items: BillResponse[] }>("GET /api/v1/bills?status=finalized&limit=100");
  const walkIn = items.find(({ customerPhone }) => !customerPhone);
  // This buyer has a phone but no mail address: mail must fail although a phone is known, and the
  // SMS to the same person must go out.
  const buyer = items.find(({ customerPhone, customerEmail }) => customerPhone && !customerEmail);
  const send = (bill: BillResponse | undefined, channel: string) =>
    till.get<MessageSendAnswer>(`POST /api/v1/messages/invoice/${bill?.id}`, { channel });
  const noRecipient = { send: { status: "failed", failureCode: "no-recipient" } };
  expect(await send(walkIn, "whatsapp")).toMatchObject(noRecipient);
  expect(await send(buyer, "email")).toMatchObject(noRecipient);
  expect(await send(buyer, "sms")).toMatchObject({ send: { status: "sent", failureCode: null } });
});

test("a layout that can't be read, or lacks what an invoice must carry, gives way to the standard one", async () => {
  const { layouts } = shop.state.shop;
  const standard = layouts.all().find(({ name }) => name === "Standard receipt");
  const bill = await firstOf("bills?status=finalized");
  const poor = { medium: "thermal", docTypes: ["invoice"], blocks: [] };
  // The two definitions differ in `schemaVersion` alone, and neither has a block. Both must end in
  // the standard receipt.
  for (const definition of [poor, { ...poor, schemaVersion: 3 }]) {
    // Copied from the standard layout, so kind and medium fit and the definition is what makes it
    // unfit. It is removed again at the end of each pass.
    const own = { ...layouts.find(standard?.id ?? ""), id: crypto.randomUUID(), name: "Our own", definition };
    layouts.put(own);
    const path = `GET /api/v1/templates/render/invoice/${bill}?format=thermal-text&templateId=${own.id}`;
    expect(await till.get<RenderResult>(path)).toMatchObject({ templateName: "Standard receipt" });
    layouts.remove(own.id);
  }
});
