/*
 * Drives a running practice shop over HTTP and checks what its clients rely on: signing in,
 * prices, numbers, stock, and documents that a counter made offline. The tests share one shop and
 * one signed-in till, so stock, bills and devices of one test are still there in the next. Where a
 * state can't be reached by a request, a test changes shop.state directly. Idempotency keys and
 * document ids are made anew, which keeps the tests from being taken for repeats of each other.
 */
import { randomUUID } from "node:crypto";
import { afterEach, expect, test } from "vitest";
import { type BillDetailResponse, BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import type { Branch } from "#shared/commerce/branches.ts";
import type { Page } from "#shared/commerce/fields.ts";
import { type ItemResponse, ItemResponseSchema } from "#shared/commerce/items.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { computeDocument } from "#shared/rules/computation.ts";
import type { EnrolDeviceResult } from "#shared/server/devices.ts";
import { DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import { MeResponseSchema } from "#shared/session/session.ts";
import type {
  OfflineBill,
  OfflineBillReceipt,
  OfflineCustomerReceipt,
} from "#shared/sync/offline-documents.ts";
import type { SyncItem, SyncPage, SyncSeriesMark } from "#shared/sync/tables.ts";
import { openShop, today } from "./shop.fixture.ts";
import { honestSwitches } from "./switches.ts";
import { testClient } from "./test-client.ts";

const { shop, till } = await openShop();
// Switches are changed in place on the shared object, so a test that fails halfway can't leave its
// misbehaviour to the next one.
afterEach(() => void Object.assign(shop.switches, honestSwitches()));

const findItem = async (search: string): Promise<ItemResponse> => {
  const page = await till.get<Page<ItemResponse>>(
    `GET /api/v1/inventory/items?search=${encodeURIComponent(search)}`,
  );
  // Takes the first hit, so the search has to be narrow enough to put the wanted item on top.
  const [item] = page.items;
  if (!item) throw new Error(`No ${search} on the shelf`);
  return ItemResponseSchema.parse(item);
};

test("a person signs in, is known by two cookies, and is nobody after signing out", async () => {
  const client = testClient(shop.origin);
  expect((await client.call("GET /api/v1/me")).status).toBe(401);
  const wrong = await client.call("POST /api/auth/sign-in/username", {
    username: "cashier",
    password: "guess",
  });
  // One wrong guess leaves four, so the count starts from five.
  expect(wrong).toMatchObject({
    status: 401,
    error: { code: "INVALID_USERNAME_OR_PASSWORD", attemptsRemaining: 4 },
  });

  const signedIn = { username: "cashier", password: "practice-shop" };
  const { cookies } = await client.call("POST /api/auth/sign-in/username", signedIn);
  expect(cookies).toHaveLength(2);
  expect(MeResponseSchema.parse(await client.get("GET /api/v1/me"))).toMatchObject({ roleName: "Cashier" });
  // The cashier is signed in but may not list users. That is another answer than the 401 for
  // somebody who is not known at all.
  expect((await client.call("GET /api/v1/users")).error?.code).toBe("FORBIDDEN");
  await client.call("POST /api/auth/sign-out", {});
  expect((await client.call("GET /api/v1/me")).status).toBe(401);
});

test("whoever may not work at a counter is let in nowhere there", async () => {
  const { members } = shop.state.shop;
  const client = testClient(shop.origin);
  await client.signIn("cashier");
  const cashier = members.all().find(({ id }) => shop.state.people.find(id).username === "cashier");
  if (!cashier) throw new Error("There is no cashier");
  // Web and mobile stay allowed, so the refusals below come from the desktop alone. The session
  // opened before the change is refused as well, with 403, not only a new sign-in.
  members.change(cashier.id, { platformAccess: { desktop: false, web: true, mobile: true } });
  expect((await client.call("GET /api/v1/inventory/items")).status).toBe(403);
  await expect(client.signIn("cashier")).rejects.toThrow();
  // The other tests sign in to the same shop, so the access read at the start is put back.
  members.change(cashier.id, { platformAccess: cashier.platformAccess });
});

test("a one-time code signs in once", async () => {
  const client = testClient(shop.origin);
  // The cashier's number: staffPhone counts from one, and the cashier is third in STAFF.
  const phone = "+916000000003";
  await client.get("POST /api/v1/auth/login/request-otp", { phone });
  // The code is read from the shop itself. The same request is then sent twice, and only its first
  // use may succeed.
  const verify = { phoneNumber: phone, code: shop.codes.get(phone) };
  expect((await client.call("POST /api/auth/phone-number/verify", verify)).status).toBe(200);
  expect((await client.call("POST /api/auth/phone-number/verify", verify)).error?.code).toBe("INVALID_OTP");
});

test("misbehaviour holds for as many requests as it was asked for", async () => {
  // Only requests that match the pattern are answered with 503, and only once: the second call
  // gets the real answer.
  Object.assign(shop.switches, { answer: { status: 503 }, only: /GET .*branches/, times: 1 });
  await expect(till.call("GET /api/v1/branches")).rejects.toThrow();
  expect((await till.call("GET /api/v1/branches")).status).toBe(200);

  // The till's own version lies below 1.0.0 and not below 0.24.0, so the first minimum shuts it
  // out and the second lets it in again.
  shop.switches.minimumVersion = "1.0.0";
  expect(await till.call("GET /api/v1/me")).toMatchObject({
    status: 426,
    error: { code: "UPGRADE_REQUIRED" },
  });
  shop.switches.minimumVersion = "0.24.0";
  expect((await till.call("GET /api/v1/me")).status).toBe(200);

  await shop.unplug();
  // The words are those of Node's fetch when no connection comes about, which tells a dead server
  // from one that answers with an error.
  await expect(till.call("GET /health")).rejects.toThrow("fetch failed");
  await shop.plugIn();
  // The till does not sign in again, so its session has to outlast the time without a connection.
  expect((await till.call("GET /api/v1/me")).status).toBe(200);
});

test("an item with a wholesale price takes a new selling price", async () => {
  const { id } = await findItem("Chana dal 1 kg Annavelu");
  const changed = await till.get(`PATCH /api/v1/inventory/items/${id}`, { sellingPrice: "91" });
  // An array in toMatchObject has to match in length too, so there are exactly three tiers. The
  // first and the last follow the new selling price, while Wholesale keeps the price of its own.
  expect(changed).toMatchObject({
    sellingPrice: "91",
    tierPrices: [
      { effectivePrice: "91" },
      { tierName: "Wholesale", price: "84.55" },
      { effectivePrice: "91" },
    ],
  });
});

test("a bill is priced, issued once under its number, paid, and takes its goods off the shelf", async () => {
  const rice = await findItem("Sona rice");
  const { items: people } = await till.get<{ items: { id: string }[] }>(
    "GET /api/v1/customers?search=Keyurak",
  );
  const [customer] = people;
  // Mixes what is priced differently: an item from stock with tax included, a free line with tax
  // on top, a discount on a line and on the bill, and a taxed charge.
  const request = {
    customerId: customer?.id,
    lines: [
      { itemId: rice.id, quantity: "1.5", discountAmount: "3.00" },
      {
        itemName: "Gift wrap",
        quantity: "1",
        unitPrice: "20",
        uom: "pcs",
        gstRate: "18",
        gstType: "exclusive",
      },
    ],
    discountAmount: "5.00",
    charges: [{ label: "Delivery", amount: "40.00", gstRate: "18", gstType: "exclusive" }],
    idempotencyKey: randomUUID(),
  };
  const draft = BillDetailResponseSchema.parse(await till.get("POST /api/v1/bills", request));
  const repeated = await till.get<BillDetailResponse>("POST /api/v1/bills", request);
  // The same idempotency key has to lead to the same draft and not to a second one.
  expect(repeated.id).toBe(draft.id);
  // The expected sums come from the shared rules, not from fixed figures, so a new price of rice
  // does not break the test. The charge goes in with its tax worked out: 18 % of 40.00 is 7.20.
  const { totals } = computeDocument({
    lines: [
      {
        quantity: "1.5",
        unitPrice: rice.sellingPrice,
        discountAmount: "3.00",
        gstRate: "5",
        gstType: "inclusive",
      },
      { quantity: "1", unitPrice: "20", discountAmount: "0", gstRate: "18", gstType: "exclusive" },
    ],
    charges: [{ taxableValue: "40.00", taxAmount: "7.20" }],
    billDiscount: "5.00",
    mode: "beforeTax",
  });
  // A draft has its sums but no number yet.
  expect(draft).toMatchObject({
    status: "draft",
    billNumber: null,
    total: totals.total,
    taxAmount: totals.taxAmount,
  });

  // Asked before finalizing, since that uses the number up. Asking alone must not use it, or the
  // bill would get the one after.
  const { number } = await till.get<{ number: string }>("GET /api/v1/bills/next-number");
  const payments = [{ method: "cash", amount: "50.00" }];
  const finalize = { payments, idempotencyKey: randomUUID() };
  const bill = await till.get<BillDetailResponse>(`POST /api/v1/bills/${draft.id}/finalize`, finalize);
  const again = await till.get<BillDetailResponse>(`POST /api/v1/bills/${draft.id}/finalize`, finalize);
  // A repeat under the same key returns the same bill, with 50.00 paid and not 100.00.
  expect(again).toEqual(bill);
  expect(bill).toMatchObject({ status: "finalized", billNumber: number, amountPaid: "50.00" });
  expect(Number(bill.balanceDue)).toBe(Number(totals.total) - 50);
  const { currentStock } = await findItem("Sona rice");
  // Taking 1.5 from a floating-point number may leave a tiny remainder, so the stock is compared
  // to two decimals.
  expect(Number(currentStock)).toBeCloseTo(Number(rice.currentStock) - 1.5);

  await till.get(`POST /api/v1/bills/${bill.id}/void`, { reason: "Rung up twice" });
  // Voiding has to bring back the exact text from the start, not just a close number.
  expect((await findItem("Sona rice")).currentStock).toBe(rice.currentStock);
});

/**
 * Each call enrols a further device, as the key is new. Repeating the request within the call must
 * return that same device.
 */
async function enrol(): Promise<EnrolDeviceResult> {
  const device = { idempotencyKey: randomUUID(), deviceType: "desktop", displayName: "Counter" };
  const enrolled = await till.get<EnrolDeviceResult>("POST /api/v1/devices/enrol", device);
  expect(await till.get("POST /api/v1/devices/enrol", device)).toEqual(enrolled);
  return enrolled;
}

/**
 * Builds a bill as a counter would send it, with sums by the shared rules so that it holds
 * together. The changes are laid over it last and replace whole fields: nothing is computed again,
 * which is how a test gets a bill that contradicts itself.
 */
function offlineBill(
  device: EnrolDeviceResult,
  item: SyncItem,
  seq: number,
  changes: Partial<OfflineBill> = {},
): OfflineBill {
  const sold = {
    quantity: "2",
    unitPrice: item.sellingPrice,
    discountAmount: "0.00",
    gstRate: "5",
    gstType: "inclusive",
  } as const;
  const { lines, totals } = computeDocument({ lines: [sold], billDiscount: "0.00", mode: "beforeTax" });
  // One line goes in, so one comes out; the zeros only satisfy the type checker, to which the
  // first element may be missing.
  const [figures = { taxableValue: "0", taxAmount: "0", lineTotal: "0" }] = lines;
  const time = new Date().toISOString();
  const unit = { uom: item.uom, unitFactor: "1", baseQuantity: sold.quantity, position: 0 };
  return {
    id: randomUUID(),
    idempotencyKey: randomUUID(),
    deviceId: device.id,
    number: {
      number: `I-${device.seriesCode}-26-${seq}`,
      seriesCode: String(device.seriesCode),
      financialYear: "2627",
      seq,
    },
    invoiceDate: time.slice(0, 10),
    lines: [{ id: randomUUID(), itemId: item.id, itemName: item.name, ...sold, ...unit, ...figures }],
    charges: [],
    payments: [],
    totals,
    customerName: "Walk-in",
    createdAtClient: time,
    finalizedAtClient: time,
    ...changes,
  };
}

test("a pushed bill enters the books once, and what can't be right is refused for good", async () => {
  const device = await enrol();
  const page = await till.get<SyncPage>(`GET /api/v1/sync/items?limit=1&deviceId=${device.id}`);
  const item = page.rows[0] as SyncItem;
  const cashier = shop.state.people.all().find(({ username }) => username === "cashier");
  // The till delivers the bill, but the cashier is named as the one who billed it. The books have
  // to keep the cashier.
  const bill = offlineBill(device, item, 1, { billedById: cashier?.id });
  const stored = shop.state.shop.bills.size;

  // The shop handles the request and the reply is lost, so the counter can't know that its bill
  // arrived. Sending it again must report a replay and leave just one more bill in the books.
  shop.switches.answer = "lost-reply";
  shop.switches.times = 1;
  await expect(till.call("POST /api/v1/sync/bills", bill)).rejects.toThrow();
  const receipt = await till.get<OfflineBillReceipt>("POST /api/v1/sync/bills", bill);
  expect(receipt).toMatchObject({ billId: bill.id, number: bill.number.number, replayed: true });
  expect(shop.state.shop.bills.size).toBe(stored + 1);
  expect(shop.state.shop.bills.get(bill.id)?.createdById, "it was not made by who delivers it").toBe(
    cashier?.id,
  );
  expect(shop.state.shop.bills.get(bill.id)?.dueDate, "by the shop's rule, as nothing is paid").toBe(
    addDays(bill.invoiceDate, 7),
  );
  // The pushed bill had number 1, so the mark that the counter gets back has moved on to 2.
  const series = await till.get<SyncPage>(`GET /api/v1/sync/series?deviceId=${device.id}`);
  expect(series.rows as SyncSeriesMark[]).toMatchObject([
    { docType: "invoice", periodKey: "2627", nextSeq: 2 },
  ]);

  // Each attempt gets fresh ids and the unused number 2, so the one change passed in is the only
  // reason to refuse it.
  const refused = async (changes: Partial<OfflineBill>) =>
    (await till.call("POST /api/v1/sync/bills", offlineBill(device, item, 2, changes))).error?.code;
  const good = offlineBill(device, item, 2);
  // The attempts run one after the other, and their codes are compared as one object, so a failure
  // shows all the wrong codes at once.
  expect({
    sum: await refused({ totals: { ...good.totals, total: "1.00" } }),
    usedNumber: await refused({ number: bill.number }),
    usedKey: await refused({ idempotencyKey: bill.idempotencyKey }),
    customer: await refused({ customerId: randomUUID() }),
    device: await refused({ deviceId: randomUUID() }),
    counterCode: await refused({ number: { ...good.number, seriesCode: "Z" } }),
    branch: await refused({ branchId: randomUUID() }),
    series: await refused({ invoiceSeriesId: randomUUID() }),
  }).toEqual({
    sum: "VALIDATION_ERROR",
    usedNumber: "CONFLICT",
    usedKey: "CONFLICT",
    customer: "NOT_FOUND",
    device: "DEVICE_NOT_ENROLLED",
    counterCode: "DEVICE_SERIES_MISMATCH",
    branch: "BRANCH_MISMATCH",
    series: "INVOICE_SERIES_UNAVAILABLE",
  });
  // Not one of the refusals has used up the number.
  expect((await till.call("POST /api/v1/sync/bills", good)).status).toBe(200);

  // Books that were restored may know a letter without its counter.
  shop.state.shop.devices.remove(device.id);
  // The device is gone, but its bill still carries its letter. Giving that letter out again could
  // produce the same numbers twice.
  expect((await enrol()).seriesCode).not.toBe(device.seriesCode);
});

test("a draft that a counter made yesterday becomes an invoice of today", async () => {
  const device = await enrol();
  const page = await till.get<SyncPage>("GET /api/v1/sync/items?limit=1");
  const begun = addDays(today, -1);
  // Both the invoice date and the time of making lie on the day before, so today's date can only
  // come from finalizing.
  const times = { invoiceDate: begun, createdAtClient: `${begun}T06:00:00.000Z` };
  const draft = offlineBill(device, page.rows[0] as SyncItem, 1, times);
  await till.get("POST /api/v1/sync/drafts", draft);
  const payments = [{ method: "cash", amount: draft.totals.total }];
  const issued = await till.get<BillDetailResponse>(`POST /api/v1/bills/${draft.id}/finalize`, { payments });
  expect(issued.invoiceDate).toBe(today);
});

test("a number that was given online is not taken from a counter again", async () => {
  const device = await enrol();
  const page = await till.get<SyncPage>("GET /api/v1/sync/items?limit=1");
  const item = page.rows[0] as SyncItem;
  // Changes the branch in the shop's state directly. The branch is shared with later tests, so the
  // mode is set back further down.
  const number = (numberMode: Branch["numberMode"]) =>
    shop.state.shop.branches.change(device.branchId ?? "", { numberMode });
  number("counter_always");
  const draft = await till.get<BillDetailResponse>("POST /api/v1/bills", {
    lines: [{ itemId: item.id, quantity: "1" }],
  });
  const payments = [{ method: "cash", amount: draft.total }];
  // The header tells the shop which counter is asking. In this mode the bill then takes its number
  // from that counter's own series, hence the first one, ending in -000001.
  const atCounter = { [DEVICE_ID_HEADER]: device.id };
  const issued = await till.call(`POST /api/v1/bills/${draft.id}/finalize`, { payments }, atCounter);
  number("counter_offline");
  expect(issued.data).toMatchObject({ billNumber: expect.stringMatching(/-000001$/) });
  const push = (seq: number) => till.call("POST /api/v1/sync/bills", offlineBill(device, item, seq));
  // Number 1 went to the bill finalized online, so an offline bill with it is a conflict, while 2
  // is still free. The pushes are awaited in turn, so the refusal comes first.
  expect([(await push(1)).error?.code, (await push(2)).status]).toEqual(["CONFLICT", 200]);

  // What a counter holds still arrives after it was switched off.
  await till.get(`POST /api/v1/devices/${device.id}/revoke`);
  expect((await push(3)).status).toBe(200);
});

test("a customer made at the counter merges with the one who has that phone, and so do their bills", async () => {
  const device = await enrol();
  // A customer from the seed, whose phone the new one borrows.
  const known = shop.state.shop.customers.all()[0];
  const local = {
    id: randomUUID(),
    idempotencyKey: randomUUID(),
    deviceId: device.id,
    createdAtClient: new Date().toISOString(),
  };
  const customer = { ...local, name: "Somebody", phone: known?.phone };
  const receipt = await till.get<OfflineCustomerReceipt>("POST /api/v1/sync/customers", customer);
  // The reply names the customer already on file in place of the id that the counter made up;
  // collapsed tells the two were merged, and replayed stays false because the request came for the
  // first time.
  expect(receipt).toMatchObject({ customerId: known?.id, collapsed: true, replayed: false });

  const page = await till.get<SyncPage>("GET /api/v1/sync/items?limit=1");
  // The bill still names the counter's own id, as an offline counter knows no other. The customer
  // has to be pushed first: a bill with an id that the shop has never seen is refused with
  // NOT_FOUND.
  const bill = offlineBill(device, page.rows[0] as SyncItem, 1, { customerId: local.id });
  await till.get("POST /api/v1/sync/bills", bill);
  expect(shop.state.shop.bills.find(bill.id).customerId).toBe(known?.id);
});
