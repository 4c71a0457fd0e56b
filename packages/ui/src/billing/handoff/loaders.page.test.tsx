import { createMemoryRouter, RouterProvider, useLocation } from "react-router";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { apiConfig } from "#ui/api/client.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { type BillHandoff, handoffOf } from "./handoff.ts";
import { OpenDraftFromRoute, OpenEditFromRoute } from "./loaders.tsx";

const line = {
  id: "l1",
  itemId: "rice",
  itemName: "Rice",
  quantity: "3",
  unitPrice: "100.00",
  unitFactor: "1",
  uom: "pcs",
  gstRate: "18.00",
  gstType: "inclusive",
  discountAmount: "10.00",
  customFields: [],
};
const draft = {
  id: "b1",
  status: "draft",
  draftNumber: "D-1",
  billNumber: null,
  customerId: "gone",
  customerName: "Anil",
  customerPhone: null,
  discountAmount: "5.00",
  roundOffWaived: true,
  invoiceSeriesId: null,
  charges: [{ id: "c1", label: "Delivery", amount: "50.00", gstRate: "18.00" }],
  customFields: [],
  items: [line],
};

const serverFetch = apiConfig.fetch;
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

let arrived: BillHandoff | null;
function Billing() {
  arrived = handoffOf(useLocation().state);
  return <p>Billing</p>;
}

async function openAt(path: string, replies: Record<string, object>) {
  arrived = null;
  apiConfig.fetch = async (input) => {
    const data = replies[String(input).replace("/api/v1", "")];
    const body = data ? { success: true, data } : { error: { code: "NOT_FOUND", message: "Gone" } };
    return new Response(JSON.stringify(body), { status: data ? 200 : 404 });
  };
  const routes = [
    { path: BILLING_ROUTES.openDraftPattern, Component: OpenDraftFromRoute },
    { path: BILLING_ROUTES.openEditPattern, Component: OpenEditFromRoute },
    { path: BILLING_ROUTES.pos, Component: Billing },
  ];
  const router = createMemoryRouter(routes, { initialEntries: [path] });
  await render(<RouterProvider router={router} />, { wrapper: onPlatform(testPlatform()) });
}
const shows = (text: string) => expect.element(page.getByText(text), { timeout: 5_000 }).toBeVisible();

test("a draft opens on the billing screen as it was saved, also when its customer is gone", async () => {
  await openAt("/billing/drafts/b1", { "/bills/b1": draft });
  await shows("Billing");
  expect(arrived).toMatchObject({
    lines: [
      { name: "Rice", gstRate: "18", discountValue: "10.00", discountIsFlat: true, sourceLineId: "l1" },
    ],
    cartDiscount: "5.00",
    discountType: "flat",
    roundOff: false,
    customer: null,
    party: { customerId: "gone", name: "Anil", phone: "" },
    invoiceSeries: "standard",
    charges: [{ uid: "draft-c1", gstRate: "18" }],
    draft: { id: "b1", number: "D-1" },
  });
});

test("an issued bill is no draft", async () => {
  await openAt("/billing/drafts/b1", { "/bills/b1": { ...draft, status: "finalized" } });
  await shows("This invoice has already been issued, so it is no longer a draft.");
  expect(arrived).toBeNull();
});

test("an issued bill opens for editing only when the server allows it", async () => {
  const issued = {
    ...draft,
    status: "finalized",
    billNumber: "INV-1",
    taxPolicy: "composition",
    customerId: null,
  };
  await openAt("/billing/edit/b1", {
    "/bills/b1": issued,
    "/bills/b1/editability": { blockedReason: "voided" },
  });
  await shows("A cancelled invoice cannot be edited. Restore it first.");

  await openAt("/billing/edit/b1", { "/bills/b1": issued, "/bills/b1/editability": { blockedReason: null } });
  await shows("Billing");
  expect(arrived?.edit).toEqual({ id: "b1", number: "INV-1", taxPolicy: "composition" });
});
