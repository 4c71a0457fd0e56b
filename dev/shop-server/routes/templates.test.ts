import { afterAll, beforeAll, expect, test } from "vitest";
import type { RenderResult } from "#shared/printing/payloads.ts";
import type { TemplateManifest } from "#shared/templates/definition.ts";
import { type ShopServer, startShopServer } from "../server.ts";
import { type TestClient, testClient } from "../test-client.ts";

let shop: ShopServer;
let till: TestClient;

beforeAll(async () => {
  shop = await startShopServer();
  till = testClient(shop.origin);
  await till.signIn("owner");
});
afterAll(() => shop.close());

const firstOf = async (path: string) => {
  const { items } = await till.get<{ items: { id: string }[] }>(`GET /api/v1/${path}`);
  return items[0]?.id ?? "";
};

test("the server prints a bill by the layout asked for, or by the default of its paper", async () => {
  const bill = await firstOf("bills?status=finalized");
  const render = (options: string) =>
    till.get<RenderResult>(`GET /api/v1/templates/render/invoice/${bill}?${options}`);
  const roll = await render("format=thermal-ops&thermalWidth=58mm");
  expect(roll).toMatchObject({ templateName: "Standard receipt", body: "", ops: { columns: 32 } });

  const { entries } = await till.get<TemplateManifest>("GET /api/v1/templates/manifest");
  const second = entries.find((entry) => entry.docType === "invoice" && !entry.isDefault);
  const sheet = await render(`templateId=${second?.templateId}`);
  expect(sheet.templateName).toBe("Half-page invoice");
  expect(sheet.body).toContain("@page{size:148mm 210mm");
});
