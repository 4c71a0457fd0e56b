/*
 * Renders the two opening routes against a fake server and checks what lands in the shared
 * open-bills store. Each test hands `openAt` an address and the replies it needs, waits for a text
 * on the page, and then reads the front bill of the counter through `arrived`. The word "Billing"
 * means that the loader has navigated on; any other awaited text is a refusal. The store, the
 * branch choice and the API configuration outlive a test, so they are put back after each one.
 */
import { createMemoryRouter, RouterProvider } from "react-router";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { apiConfig } from "#ui/api/client.ts";
import { branchForRequest, branchViewStore } from "#ui/data/branch-view.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { rice } from "../lines/cart.fixture.ts";
import { openBills } from "../sale/store.ts";
import { OpenDraftFromRoute, OpenEditFromRoute } from "./loaders.tsx";

const line = {
  id: "l1",
  itemId: "rice",
  itemName: "Rice",
  quantity: "3",
  unitPrice: "100.00",
  unitFactor: "1",
  uom: "pcs",
  // Rice bears 18 % by now.
  gstRate: "12.00",
  gstType: "inclusive",
  discountAmount: "10.00",
  customFields: [],
};
/**
 * No test answers for the customer "gone", so reading him ends in a 404 and the bill has to make
 * do with the name saved here. Tests that need a customer who can be read, or none at all,
 * override `customerId`.
 */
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
  pointsRedeemed: 200,
  pointsDiscount: "125.00",
  invoiceSeriesId: null,
  charges: [{ id: "c1", label: "Delivery", amount: "50.00", gstRate: "18.00" }],
  customFields: [],
  items: [line],
};

const serverFetch = apiConfig.fetch;
// All of this is module state. A bill left open would still be in the store when the next test
// asks for the front one, and a branch left selected could change which prices are answered.
afterEach(() => {
  apiConfig.fetch = serverFetch;
  delete apiConfig.getBranchHeader;
  branchViewStore.clearSelection();
  branchViewStore.setDeviceBranch(null);
  for (const { id } of openBills.getState().bills) openBills.close(id);
});

const arrived = () => openBills.frontOn("pos");

async function openAt(path: string, replies: Record<string, object>) {
  // With the right to edit only his own bills, it matters to this user who made a draft.
  const permissions = ["billing.invoice.edit_own"];
  const common = { "/me": { tenantId: "t1", user: { id: "u1" }, permissions, modules: {}, branchIds: [] } };
  const items = { "/inventory/items": { items: [rice], nextCursor: null } };
  apiConfig.fetch = async (input, request) => {
    const { pathname, search } = new URL(String(input), location.href);
    const path = pathname.replace("/api/v1", "");
    const all: Record<string, object> = { ...common, ...items, ...replies };
    const branch = new Headers(request?.headers).get(BRANCH_HEADER);
    // A reply for the branch in the request header wins, as in "/inventory/items at own".
    // Otherwise a query that filters by creator looks up "/bills of u1" and does not fall back to
    // plain "/bills", so a test can answer the two lists differently.
    const data = all[`${path} at ${branch}`] ?? all[search.includes("createdByIds") ? `${path} of u1` : path];
    // Whatever a test does not list is answered as not found, so a forgotten reply shows up as a
    // 404 and not as a hanging request.
    const body = data ? { success: true, data } : { error: { code: "NOT_FOUND", message: "Gone" } };
    return new Response(JSON.stringify(body), { status: data ? 200 : 404 });
  };
  // The counter is only a word here: seeing it proves the navigation, while the content of the
  // bill is checked in the store.
  const routes = [
    { path: BILLING_ROUTES.openDraftPattern, Component: OpenDraftFromRoute },
    { path: BILLING_ROUTES.openEditPattern, Component: OpenEditFromRoute },
    { path: BILLING_ROUTES.pos, element: <p>Billing</p> },
  ];
  const router = createMemoryRouter(routes, { initialEntries: [path] });
  const Platform = onPlatform(testPlatform());
  await render(
    <Platform>
      <ToastProvider>
        <RouterProvider router={router} />
      </ToastProvider>
    </Platform>,
  );
}
/**
 * `expect.element` retries until the text is visible, which is how the tests wait for the reads
 * and the navigation to finish.
 */
const shows = (text: string) => expect.element(page.getByText(text)).toBeVisible();

test("a draft opens on the billing screen as it was saved, also when its customer is gone", async () => {
  await openAt("/billing/drafts/b1", { "/bills/b1": draft });
  await shows("Billing");
  // The tax rate is today's 18 of the item, not the 12.00 saved on the line, while the discounts,
  // the points and the waived rounding stay as saved. The charge gets a uid made from its saved
  // id.
  expect(arrived()).toMatchObject({
    lines: [
      { name: "Rice", gstRate: "18", discountValue: "10.00", discountIsFlat: true, sourceLineId: "l1" },
    ],
    cartDiscount: "5.00",
    discountType: "flat",
    roundOff: false,
    buyer: { kind: "on file", record: { id: "gone", name: "Anil" }, shipping: null },
    invoiceSeries: "standard",
    charges: [{ uid: "draft-c1", gstRate: "18" }],
    redeemPoints: 200,
    saved: { kind: "draft", id: "b1", number: "D-1" },
  });
});

test("the goods of a draft have this counter's prices, whichever branch it was found in", async () => {
  // Without this hook the requests would not carry the selected branch, and the two price replies
  // could not be told apart.
  apiConfig.getBranchHeader = branchForRequest;
  branchViewStore.setDeviceBranch("own");
  branchViewStore.setSelection("other");
  const pricedAt = (branchSellingPrice: string) => ({
    items: [{ ...rice, branchSellingPrice }],
    nextCursor: null,
  });
  await openAt("/billing/drafts/b1", {
    "/bills/b1": { ...draft, items: [{ ...line, unitId: "piece" }] },
    "/inventory/items at other": pricedAt("110.00"),
    "/inventory/items at own": pricedAt("95.00"),
  });
  await shows("Billing");
  // The line keeps its saved price of 100.00. Only the price to compare it with is read anew, and
  // it is 95.00 from the device's own branch, not 110.00 from the branch that is being viewed.
  expect(arrived()).toMatchObject({ lines: [{ unitPrice: "100.00", primaryUnitPrice: "95.00" }] });
});

// A tier equal to the customer's usual one, and a date equal to the day of creation, count as not
// chosen and come back as "" and null, so they stay free to follow the defaults. In the second row
// both differ from that and are kept.
test.each([
  ["that nobody chose", "wholesale", "2026-12-29", { priceTierId: "", documentDate: null }],
  ["that somebody chose", "retail", "2026-12-31", { priceTierId: "retail", documentDate: "2026-12-31" }],
])("a draft has the prices and the day %s", async (_, priceTierId, invoiceDate, content) => {
  const tier = { isActive: true, isDefault: false };
  await openAt("/billing/drafts/b1", {
    "/bills/b1": { ...draft, customerId: "c1", priceTierId, invoiceDate, createdAt: "2026-12-29T06:00:00Z" },
    "/customers/c1": { id: "c1", name: "Anil", balanceDue: "0", defaultPriceTierId: "wholesale" },
    "/price-tiers": [
      { ...tier, id: "wholesale", name: "Wholesale" },
      { ...tier, id: "retail", name: "Retail" },
    ],
  });
  await shows("Billing");
  expect(arrived()).toMatchObject(content);
});

// Both runs find the draft in the full list. Only the list filtered by creator differs: empty
// means a colleague's draft, and listed means the user's own, which opens.
test("a colleague's draft says so before somebody works on it who may not change it", async () => {
  const [listed, none] = [{ items: [{ id: "b1" }] }, { items: [] }];
  await openAt("/billing/drafts/b1", { "/bills/b1": draft, "/bills": listed, "/bills of u1": none });
  await shows("This is a colleague’s draft, and you may not change it.");
  // An empty array is expected, not undefined: there is a front bill, but nothing of the draft has
  // reached it.
  expect(arrived()?.lines).toEqual([]);
  await openAt("/billing/drafts/b1", { "/bills/b1": draft, "/bills": listed, "/bills of u1": listed });
  await shows("Billing");
});

test("an issued bill is no draft", async () => {
  await openAt("/billing/drafts/b1", { "/bills/b1": { ...draft, status: "finalized" } });
  await shows("This invoice has already been issued, so it is no longer a draft.");
  expect(arrived()?.lines).toEqual([]);
});

test("an issued bill opens for editing only when the server allows it", async () => {
  // As a batch is counted, in pieces.
  const boxes = {
    ...{ ...line, id: "l2", unitId: "box", uom: "box", unitFactor: "10", unitPrice: "900.0000" },
    ...{ batchId: "b9", isPriceOverridden: false },
  };
  // Without a customer id there is no customer to wait for, so the bill can open once its items
  // and the price tiers are settled.
  const issued = {
    ...draft,
    status: "finalized",
    billNumber: "INV-1",
    taxPolicy: "composition",
    customerId: null,
    items: [line, boxes],
  };
  await openAt("/billing/edit/b1", {
    "/bills/b1": issued,
    "/bills/b1/editability": { blockedReason: "voided" },
  });
  await shows("A cancelled invoice cannot be edited. Restore it first.");

  await openAt("/billing/edit/b1", { "/bills/b1": issued, "/bills/b1/editability": { blockedReason: null } });
  await shows("Billing");
  // An issued line keeps its rate of 12, where the same line in a draft moves to 18. The second
  // line took 3 boxes of 10 from its batch, so 30 pieces count as taken, and the agreed price
  // stays 900.00 for the box.
  expect(arrived()).toMatchObject({
    lines: [{ gstRate: "12", mrp: null }, { agreedBatch: { price: "900.00", taken: "30" } }],
    saved: {
      kind: "issued",
      id: "b1",
      number: "INV-1",
      taxPolicy: "composition",
      discountTaxMode: "beforeTax",
      pointsDiscount: "125.00",
    },
  });
});
