/*
 * Checks the business rules of the practice server by sending it requests as different members of
 * staff and comparing the answers, or the store and the books behind them. One shop is opened when
 * the module loads and shared by the tests, which run in order, so what one leaves behind is seen
 * by the next. That is why many of them put settings, roles or the clock back at the end. `ask` is
 * for requests that must succeed, `refusal` for the error code of one that may not. Ids are mostly
 * taken straight from the shop's state.
 */
import { randomUUID } from "node:crypto";
import { expect, test } from "vitest";
import type { ActivityLogResponse } from "#shared/accounting/activity-log.ts";
import type { RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import type { MoneyAccountResponse } from "#shared/accounting/money-accounts.ts";
import type { SupplierPaymentResponse } from "#shared/accounting/supplier-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { BranchList } from "#shared/commerce/branches.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemResponse, ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PriceHistoryEntry } from "#shared/commerce/stock.ts";
import type { StockTransfer } from "#shared/commerce/stock-transfers.ts";
import { toPaiseSigned } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { ShiftDashboard } from "#shared/reports/dashboards.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { addDays } from "#shared/rules/business-date.ts";
import type { EnrolDeviceResult } from "#shared/server/devices.ts";
import { BRANCH_HEADER, DEVICE_ID_HEADER } from "#shared/server/headers.ts";
import type { ServerStatus } from "#shared/server/status.ts";
import type { LoyaltyMember } from "#shared/settings/loyalty.ts";
import type { LedgerShare } from "#shared/settings/sharing.ts";
import type { RoleResponse } from "#shared/staff/team.ts";
import { openShop, today } from "./shop.fixture.ts";
import { type TestClient, testClient } from "./test-client.ts";
import { accountFor } from "./trade/postings.ts";

/**
 * Free text without an item, so billing it moves no stock. With GST at 0 a total is simply price
 * times quantity, 20.00 for one.
 */
const GIFT = {
  itemName: "Gift wrap",
  quantity: "1",
  unitPrice: "20",
  uom: "pcs",
  gstRate: "0",
  gstType: "exclusive",
};

const { shop, till: owner } = await openShop();

/**
 * Makes a new client each time, so several people can be signed in side by side.
 */
const signedIn = async (username: string) => {
  const client = testClient(shop.origin);
  await client.signIn(username);
  return client;
};
/**
 * Replaces the first space alone: "GET /bills" becomes "GET /api/v1/bills". Paths under /api/auth
 * lie outside that prefix and are written out in full.
 */
const at = (line: string) => line.replace(" ", " /api/v1");
const ask = <Data>(line: string, body?: unknown) => owner.get<Data>(at(line), body);
/**
 * Gives undefined when the request went through, which is how the tests below say that something
 * is allowed. The owner asks unless another client is passed; headers come before the client,
 * hence the empty object in many calls.
 */
const refusal = async (line: string, body?: unknown, headers?: Record<string, string>, client = owner) =>
  (await client.call(at(line), body, headers)).error?.code;
/**
 * An unknown username gives an empty id and no error, so a typing mistake shows up later as a
 * wrong answer from the route.
 */
const idOf = (username: string) =>
  shop.state.people.all().find((person) => person.username === username)?.id ?? "";
const roleOf = (name: string) => shop.state.shop.roles.all().find((role) => role.name === name)?.id;

test("a manager can't take over the shop, and the last owner stays", async () => {
  const manager = await signedIn("manager");
  const [ownerId, managerId, cashierId] = ["owner", "manager", "cashier"].map(idOf);
  const invited = { name: "Somebody", phone: "+919000000001", roleId: roleOf("Owner") };
  // The ways to gain an owner's power: disabling the owner, promoting oneself, setting the owner's
  // password, and inviting or creating another owner.
  const tries: [string, object | undefined][] = [
    [`PATCH /users/${ownerId}`, { status: "inactive" }],
    [`PATCH /users/${managerId}`, { roleId: roleOf("Owner") }],
    [`POST /users/${ownerId}/password`, { newPassword: "taken over" }],
    ["POST /users/invitations", invited],
    ["POST /users/local", { ...invited, username: "somebody", password: "taken over" }],
  ];
  // The line is compared together with the code, so a failure names the request that was let
  // through.
  for (const [line, body] of tries)
    expect([line, await refusal(line, body, {}, manager)]).toEqual([line, "FORBIDDEN"]);
  // The manager may hand out an ordinary role, which shows that the refusals above are about the
  // Owner role and the owner's account, not about managing staff as such.
  expect(
    await refusal(`PATCH /users/${cashierId}`, { roleId: roleOf("Accountant") }, {}, manager),
  ).toBeUndefined();
  await ask(`PATCH /users/${cashierId}`, { roleId: roleOf("Cashier") });

  const [branch] = shop.state.shop.branches.all();
  // From here on the manager belongs to the first branch. The colleague who works at all branches
  // is now out of reach, while the one in sales is not.
  await ask(`PATCH /users/${managerId}`, { branchId: branch?.id });
  const setPassword = (username: string) =>
    refusal(`POST /users/${idOf(username)}/password`, { newPassword: "taken over" }, {}, manager);
  // Who works everywhere would lend them the other branches.
  expect([await setPassword("accounts"), await setPassword("sales")]).toEqual(["FORBIDDEN", undefined]);
  const [own, other] = shop.state.shop.branches.all().map(({ id }) => id);
  const [item] = shop.state.shop.items.all();
  // The role grants both permissions outright, so the refusals that follow can come only from the
  // manager's tie to one branch.
  const rule = { name: "Rules one branch", permissionKeys: ["branches.manage", "inventory.item.manage"] };
  const role = await ask<{ id: string }>("POST /roles", rule);
  await ask(`PATCH /users/${managerId}`, { roleId: role.id });
  const price = (branchId?: string) => ({ branchPrices: [{ branchId, sellingPrice: "1" }] });
  const byOne = (line: string, body: object) => refusal(line, body, {}, manager);
  // The first two requests touch the manager's own branch and pass. The other two touch another
  // branch, and sharing concerns the shop as a whole.
  expect([
    await byOne(`PATCH /branches/${own}`, { isTrading: true }),
    await byOne(`PATCH /inventory/items/${item?.id}`, price(own)),
    await byOne(`PATCH /branches/${other}`, { isActive: false }),
    await byOne(`PATCH /inventory/items/${item?.id}`, price(other)),
    await byOne("PUT /branches/sharing", {}),
  ]).toEqual([undefined, undefined, "FORBIDDEN", "FORBIDDEN", "FORBIDDEN"]);
  // Gives the manager the old role back and the run of all branches, as later tests sign in as
  // manager again.
  await ask(`PATCH /users/${managerId}`, { branchId: null, roleId: roleOf("Manager") });

  // Asked by the owner, who lacks no permission, so the code is CONFLICT and not FORBIDDEN: the
  // last owner can't be tied to a branch, disabled or given a lesser role.
  expect(await refusal(`PATCH /users/${ownerId}`, { branchId: own })).toBe("CONFLICT");
  expect(await refusal(`PATCH /users/${ownerId}`, { status: "inactive" })).toBe("CONFLICT");
  expect(await refusal(`PATCH /users/${ownerId}`, { roleId: roleOf("Viewer") })).toBe("CONFLICT");
});

test("who may not run the shop sees neither its keys, its money nor its costs", async () => {
  const cashier = await signedIn("cashier");
  // The status itself is open to the cashier; the secrets in it come back as null. The owner's
  // answer below shows that there is a recovery key to hide.
  const seen = await cashier.get<ServerStatus>(at("GET /support/status"));
  expect([seen.pairingCode, seen.backups.recoveryKey]).toEqual([null, null]);
  expect((await ask<ServerStatus>("GET /support/status")).backups.recoveryKey).not.toBeNull();
  const [item] = shop.state.shop.items.all();
  for (const line of ["GET /accounting/money-accounts", `GET /inventory/items/${item?.id}/stock/branches`])
    expect(await refusal(line, undefined, {}, cashier)).toBe("FORBIDDEN");

  // With `reports.view` alone the report still opens, but without its cost and profit columns. The
  // cells are checked as well, because a column that is hidden could still send its values.
  const role = { name: "Reader", permissionKeys: ["reports.view"] };
  const { id: roleId } = await ask<{ id: string }>("POST /roles", role);
  await ask(`PATCH /users/${idOf("viewer")}`, { roleId });
  const reader = await signedIn("viewer");
  const { columns, rows } = await reader.get<ReportTable>(at("GET /reports/table/item-profit"));
  expect(columns.map(({ key }) => key)).toEqual(["item", "itemCode", "category", "qty", "revenue"]);
  expect(Object.keys(rows[0]?.cells ?? {})).not.toContain("cogs");

  const people = { name: "Staff office", permissionKeys: ["users.manage"] };
  const office = await ask<{ id: string }>("POST /roles", people);
  // The viewer is already signed in, and the new role counts for that session without another
  // sign-in.
  await ask(`PATCH /users/${idOf("viewer")}`, { roleId: office.id });
  // `users.manage` is enough for the security settings but not for the billing settings.
  expect(
    await refusal("PUT /settings/security", { value: { idleTimeoutMinutes: 5 } }, {}, reader),
  ).toBeUndefined();
  expect(await refusal("PUT /settings/billing", { value: {} }, {}, reader)).toBe("FORBIDDEN");
});

test("an ended session is told so on every route", async () => {
  // This client never signs in. The routes differ in kind, one of them being the sync route, and
  // each must answer 401.
  const nobody = testClient(shop.origin);
  const answers = ["GET /bills", "GET /settings", "POST /sync/bills", "GET /me"].map((line) =>
    nobody.call(at(line), line.startsWith("POST") ? {} : undefined),
  );
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([401, 401, 401, 401]);
});

test("who has no shop yet sets a password, and joins the shop that invites them", async () => {
  const phone = "+919840012345";
  const invited = { name: "Lalita Deshmane", phone, roleId: roleOf("Cashier") };
  // The invitation exists before the account does; both are tied together by the phone number.
  const { id } = await ask<{ id: string }>("POST /users/invitations", invited);
  const lalita = testClient(shop.origin);
  const account = { name: invited.name, shopName: "Deshmane Stores", phone, consent: true };
  await lalita.get(at("POST /auth/signup"), account);
  // `shop.codes` holds the code that would have gone to the phone. It is read after the sign-up,
  // which is what creates it.
  await lalita.get("POST /api/auth/phone-number/verify", { phoneNumber: phone, code: shop.codes.get(phone) });
  await lalita.get(at("POST /account/password"), { newPassword: "sells rice" });
  await lalita.get("POST /api/auth/change-email", { newEmail: "lalita@practice-shop.example" });
  await lalita.get(at(`POST /users/invitations/${id}/accept`), { consent: true });
  // Name, password and mail address were set while the person had no place in this shop. The role
  // comes with accepting the invitation.
  expect(await lalita.get(at("GET /me"))).toMatchObject({ roleName: "Cashier", user: { hasPassword: true } });
  // The newest member stands last in the store.
  expect(shop.state.shop.members.all().at(-1)?.lastActiveAt).not.toBeNull();
  expect(await refusal("POST /users/invitations", invited)).toBe("CONFLICT");
});

test("who works at one branch changes no document of another, but takes money for it", async () => {
  const [here, there] = await Promise.all([signedIn("cashier"), signedIn("cashier2")]);
  const [customer] = shop.state.shop.customers.all();
  // The bill names a customer because it is issued without payment below, so its 20.00 stays owed
  // by somebody.
  const bill = await here.get<BillDetailResponse>(at("POST /bills"), {
    customerId: customer?.id,
    lines: [GIFT],
  });
  const issue = (cashier: TestClient) =>
    refusal(`POST /bills/${bill.id}/finalize`, { payments: [] }, {}, cashier);
  // The two calls run from left to right: the refused one comes first and must leave the bill as
  // it was, or the second could not issue it.
  expect([await issue(there), await issue(here)]).toEqual(["FORBIDDEN", undefined]);
  const cash = { method: "cash", amount: "20" };
  // The cashier of the other branch could not issue this bill, but may take the 20.00 that is due
  // on it.
  expect(await refusal(`POST /bills/${bill.id}/payments`, cash, {}, there)).toBeUndefined();
});

test("a counter that was switched off makes nothing new", async () => {
  const device = { idempotencyKey: randomUUID(), deviceType: "desktop", displayName: "Old counter" };
  const { id } = await ask<EnrolDeviceResult>("POST /devices/enrol", device);
  const bill = await ask<BillDetailResponse>("POST /bills", { lines: [GIFT] });
  await ask(`POST /devices/${id}/revoke`);
  const payments = { payments: [{ method: "cash", amount: bill.total }] };
  // The device is named by a header, so the same signed-in owner is refused on account of the
  // counter that was switched off.
  expect(await refusal(`POST /bills/${bill.id}/finalize`, payments, { [DEVICE_ID_HEADER]: id })).toBe(
    "DEVICE_REVOKED",
  );
  // Without the header the same request succeeds: neither the bill nor the payment was the reason,
  // and the refusal left the bill open.
  expect(await refusal(`POST /bills/${bill.id}/finalize`, payments)).toBeUndefined();
});

// Each row is a request line, with a body where the method sends one. They cover unknown filter
// and sort values, a limit that is too high, a field listed twice, a field both listed and hidden,
// a kind of record that does not exist, a malformed GSTIN and a date in words.
test.each([
  ["GET /suppliers?status=bogus"],
  ["GET /salespersons?limit=101"],
  ["GET /saved-addresses?limit=101"],
  ["GET /commission-plans?sort=bogus"],
  ["PUT /settings/fields/item", { fields: ["brandId", "brandId"], hidden: [], hiddenSections: [] }],
  ["PUT /settings/fields/customer", { fields: ["email"], hidden: ["email"], hiddenSections: [] }],
  ["PUT /settings/fields/nothing", { fields: [], hidden: [], hiddenSections: [] }],
  ["PUT /settings/company", { value: { gstin: "abc" } }],
  ["GET /reports/profit-loss?from=yesterday"],
])("%s is refused", async (line, body?: object) => {
  expect(await refusal(line, body)).toBe("VALIDATION_ERROR");
});

test("a shop that asks for strong passwords takes no weak one, and keeps a branch open", async () => {
  const set = (newPassword: string) => refusal(`POST /users/${idOf("sales")}/password`, { newPassword });
  // Seven letters are too few even without the stricter rule; the longer phrase passes for now.
  expect([await set("letters"), await set("letters only")]).toEqual(["VALIDATION_ERROR", undefined]);
  // Now the same phrase is refused and one with a digit passes. The setting stays on for the rest
  // of the run, so passwords set further down need a digit too.
  await ask("PUT /settings/security", { value: { requireStrongPassword: true } });
  expect([await set("letters only"), await set("letters 4 you")]).toEqual(["VALIDATION_ERROR", undefined]);

  const [first, ...others] = shop.state.shop.branches.all();
  // The default for the parameter lets `first` be undefined as far as the types go. Passing true
  // as the second argument opens the branch again.
  const close = ({ id = "" } = {}, isActive = false) => refusal(`PATCH /branches/${id}`, { isActive });
  // Closing goes one at a time, so that by the end a single branch is open, and that one can't be
  // closed.
  for (const branch of others) await close(branch);
  expect(await close(first)).toBe("CONFLICT");
  for (const branch of others) await close(branch, true);
});

test("the registration follows the company's GSTIN", async () => {
  // Saves part of the company settings and gives back the first registration. What a call leaves
  // out keeps its value, so the steps below build on one another.
  const registration = async (company: object) => {
    await ask("PUT /settings/company", { value: company });
    return (await ask<BranchList>("GET /branches")).registrations[0];
  };
  const gstin = "29AAAAA0000A1Z5";
  expect(await registration({ gstin: "" })).toMatchObject({ gstin: null, scheme: "unregistered" });
  // The number is typed in small letters beside a type that contradicts it. It is stored in
  // capitals, and having a GSTIN makes the registration regular.
  const typed = { gstin: gstin.toLowerCase(), gstRegistrationType: "unregistered" };
  expect(await registration(typed)).toMatchObject({ gstin, scheme: "regular" });
  // Sent without a number, the type `unregistered` takes the stored GSTIN away. The next step
  // shows that an unrelated change does not bring it back.
  expect(await registration({ gstRegistrationType: "unregistered" })).toMatchObject({ gstin: null });
  expect(await registration({ businessName: "Corner" })).toMatchObject({ scheme: "unregistered" });
  await registration({ gstin });
  const composition = { gstRegistrationType: "composition", compositionRate: "1" };
  expect(await registration(composition)).toMatchObject({ scheme: "composition", compositionRate: "1" });
  // Going back to regular clears the composition rate. The company ends the test registered and
  // regular.
  expect(await registration({ gstRegistrationType: "regular", compositionRate: "" })).toMatchObject({
    scheme: "regular",
    compositionRate: null,
  });
});

/**
 * The random name keeps items from clashing under the rule on duplicate names. `changes` wins over
 * the plain fields, and the plain item has neither cost nor stock.
 */
async function addItem(changes: object = {}): Promise<ItemResponse> {
  const unitId = shop.state.shop.units.all().find(({ code }) => code === "pcs")?.id;
  const plain = {
    name: `Thing ${randomUUID()}`,
    sellingPrice: "40",
    gstRate: "5",
    gstType: "inclusive",
    unitId,
  };
  return ask<ItemResponse>("POST /inventory/items", { ...plain, ...changes });
}

test("items are told apart by their names, or else by their barcodes", async () => {
  const { id, name } = await addItem();
  // The same name in capitals, because names are compared without regard to case.
  const twin = { name: name.toUpperCase(), sellingPrice: "1", gstRate: "5", gstType: "inclusive" };
  const { unitId } = shop.state.shop.items.find(id);
  expect(await refusal("POST /inventory/items", { ...twin, unitId })).toBe("CONFLICT");
  await ask("PUT /settings/inventory", { value: { allowDuplicateItemNames: true } });
  // Where duplicate names are allowed, a twin needs a barcode, so the same request now fails as
  // incomplete and no longer as a clash.
  expect(await refusal("POST /inventory/items", { ...twin, unitId })).toBe("VALIDATION_ERROR");
  // The first item gets a barcode too, so the pair can be told apart once the twin comes in with
  // another.
  await ask(`PATCH /inventory/items/${id}`, { barcode: "2900000000111" });
  const second = await ask<ItemResponse>("POST /inventory/items", {
    ...twin,
    unitId,
    barcode: "2900000000222",
  });
  // The setting can't be turned off while two items in use share a name. Archiving one of them is
  // enough to allow it.
  expect(await refusal("PUT /settings/inventory", { value: { allowDuplicateItemNames: false } })).toBe(
    "CONFLICT",
  );
  await ask(`PATCH /inventory/items/${second.id}`, { status: "archived" });
  await ask("PUT /settings/inventory", { value: { allowDuplicateItemNames: false } });
});

test("goods are found by each of their words, in any order", async () => {
  const { id, name } = await addItem({ name: "Strong Hill Tea 100 g" });
  const found = async (words: string) =>
    (await ask<Page<ItemResponse>>(`GET /inventory/items?search=${encodeURIComponent(words)}`)).items.map(
      (item) => item.id,
    );
  // The words come in another order and with a double space, and still find the item. "200" is not
  // in the name, so the second search finds nothing, though its other words match.
  expect([await found("tea 100  strong"), await found("tea 200 strong")], name).toEqual([[id], []]);
});

test("an item keeps the size of what was counted, and works out the shop's formulas", async () => {
  const [bag, kg] = ["bag", "kg"].map(
    (code) => shop.state.shop.units.all().find((unit) => unit.code === code)?.id,
  );
  // One field is worked out from two prices, the other must be filled in. The second makes a plain
  // `addItem` fail, which the line after them checks.
  const margin = { key: "gap", label: "Gap", fieldType: "formula", formula: "{mrp} - {sellingPrice}" };
  const shelf = { key: "shelf", label: "Shelf", fieldType: "text", isRequired: true };
  await ask("POST /settings/fields/item/custom-fields", margin);
  const required = await ask<{ id: string }>("POST /settings/fields/item/custom-fields", shelf);
  await expect(addItem()).rejects.toThrow("Shelf is required");

  // A bag that holds 50 kg, with two bags in stock. The formula gives 45 - 40 = 5.00, the 40 being
  // the price from `addItem`.
  const sack = { unitId: bag, contentQty: "50", contentUnitId: kg, mrp: "45", openingStock: "2" };
  const item = await addItem({ ...sack, customFields: { shelf: "A1" } });
  expect(item.customFields).toMatchObject({ shelf: "A1", gap: "5.00" });
  // With bags already counted, a new content of 25 would change what that count means. "50.0" is
  // the same number written another way, so it passes.
  expect(await refusal(`PATCH /inventory/items/${item.id}`, { contentQty: "25" })).toBe("CONFLICT");
  expect(await refusal(`PATCH /inventory/items/${item.id}`, { contentQty: "50.0" })).toBeUndefined();
  // The required field has to go, or `addItem` would fail in the tests that follow.
  await ask(`DELETE /settings/fields/item/custom-fields/${required.id}`);
});

test("a record says what was changed on it and by whom, and prices have a history", async () => {
  const item = await addItem();
  const stock = await signedIn("stock");
  // "40.00" is the price the item already has, so only the rack location may appear as a change.
  await stock.get(at(`PATCH /inventory/items/${item.id}`), { sellingPrice: "40.00", rackLocation: "B2" });
  await stock.get(at(`PATCH /inventory/items/${item.id}`), { sellingPrice: "48" });
  await stock.get(at(`POST /inventory/items/${item.id}/stock-adjustment`), { qtyDelta: "3", note: "Found" });
  const trail = async (path: string) => (await ask<ActivityLogResponse>(`GET ${path}/activity`)).entries;
  // The newest entry comes first. The stock adjustment shows the count before and after as well as
  // its note, and the names show that the person who made the item is not the one who changed it.
  expect(
    (await trail(`/items/${item.id}`)).map(({ action, changes, actorName }) => ({
      action,
      changes,
      actorName,
    })),
  ).toEqual([
    {
      action: "updated",
      changes: [
        { field: "stock", from: "0", to: "3" },
        { field: "stockNote", from: null, to: "Found" },
      ],
      actorName: "Bhaven Arolkar",
    },
    {
      action: "updated",
      changes: [{ field: "sellingPrice", from: "40.00", to: "48" }],
      actorName: "Bhaven Arolkar",
    },
    {
      action: "updated",
      changes: [{ field: "rackLocation", from: null, to: "B2" }],
      actorName: "Bhaven Arolkar",
    },
    { action: "created", changes: [], actorName: "Ilavan Thorat" },
  ]);

  const supplierId = shop.state.shop.suppliers.all()[0]?.id;
  // A delivery may set a new selling price too, and the history then names the receipt as the
  // source.
  const line = { itemId: item.id, quantityReceived: "5", unitCost: "30", sellingPrice: "50" };
  await ask("POST /purchasing/receipts", { supplierId, receivedAt: "2026-06-01", lines: [line] });
  const { items: prices } = await ask<Page<PriceHistoryEntry>>(
    `GET /inventory/items/${item.id}/price-history`,
  );
  // The price that the item was created with is not a change and has no row, nor has the edit that
  // repeated it.
  expect(
    prices.map(({ sourceType, oldSellingPrice, newSellingPrice }) => [
      sourceType,
      oldSellingPrice,
      newSellingPrice,
    ]),
  ).toEqual([
    ["purchase_receipt", "48", "50"],
    ["item_form", "40.00", "48"],
  ]);

  const estimate = await ask<EstimateDetailResponse>("POST /estimates", {
    customerName: "Somebody",
    lines: [{ itemId: item.id, quantity: "1" }],
  });
  // The quantity goes from 1 to 2 at 50.00, the price set by the delivery above, so both the total
  // and the line are reported.
  await ask(`PATCH /estimates/${estimate.id}`, { lines: [{ itemId: item.id, quantity: "2" }] });
  const [edit] = await trail(`/estimates/${estimate.id}`);
  expect(edit?.changes).toEqual([
    { field: "total", from: "50.00", to: "100.00" },
    { field: "line", from: `1 × ${item.name} (50.00)`, to: `2 × ${item.name} (50.00)` },
  ]);
});

test("a new bill begins with the shop's own texts, where it says nothing else", async () => {
  const texts = (defaultNotes: string, defaultTerms: string) =>
    ask("PUT /settings/billing", { value: { defaultNotes, defaultTerms } });
  await texts("Open on Sundays", "No refunds");
  const bill = (more: object) => ask<BillDetailResponse>("POST /bills", { lines: [GIFT], ...more });
  // Texts that are not mentioned are filled in from the settings. A note sent as null is a choice
  // and stays null.
  expect(await bill({})).toMatchObject({ notes: "Open on Sundays", terms: "No refunds" });
  expect(await bill({ notes: null, terms: "Cash only" })).toMatchObject({ notes: null, terms: "Cash only" });
  // Emptied again, so that later bills begin without texts.
  await texts("", "");
});

test("where the shop gives no discounts a cashier's draft keeps the one that it has, and takes no other", async () => {
  const cashier = await signedIn("cashier");
  // Tax-free lines at 20 apiece. The draft starts with 2 off one piece, made while discounts are
  // still allowed.
  const line = (discountAmount: string, quantity = "1") => ({ ...GIFT, quantity, discountAmount });
  const draft = { lines: [line("2")], saveAsDraft: true };
  const { id } = await cashier.get<BillDetailResponse>("POST /api/v1/bills", draft);
  await ask("PUT /settings/billing", { value: { allowDiscounting: false } });
  const changed = (body: object) => refusal(`PATCH /bills/${id}`, body, {}, cashier);
  // 4 off two pieces is the same 2 apiece as before, so it passes. 3 off one piece is a higher
  // discount, and 5 off the whole bill is a new one; both are refused.
  const tries = [{ lines: [line("4", "2")] }, { lines: [line("3")] }, { discountAmount: "5" }];
  const answers = [];
  // Sent one after another, since the first try changes the draft that the others are measured
  // against.
  for (const body of tries) answers.push(await changed(body));
  expect(answers).toEqual([undefined, "VALIDATION_ERROR", "VALIDATION_ERROR"]);
  await ask("PUT /settings/billing", { value: { allowDiscounting: true } });
});

test("an estimate runs out by itself, and is billed once", async () => {
  const made = (more = {}) =>
    ask<EstimateDetailResponse>("POST /estimates", { customerName: "Somebody", lines: [GIFT], ...more });
  // Nothing marks the estimate as expired; reading it after its `validUntil` is enough.
  const old = await made({ validUntil: "2020-01-01" });
  expect((await ask<EstimateDetailResponse>(`GET /estimates/${old.id}`)).status).toBe("expired");

  const { id } = await made();
  // Two bills may be drafted from one estimate. The rule applies when they are issued.
  const bills = await Promise.all(
    [1, 2].map(() => ask<BillDetailResponse>("POST /bills", { lines: [GIFT], convertedFromEstimateId: id })),
  );
  const payments = [{ method: "cash", amount: "20" }];
  const codes = [];
  // Issued in turn, so the first one takes the estimate and the second is refused. An estimate
  // that has been billed can't be deleted either.
  for (const bill of bills) codes.push(await refusal(`POST /bills/${bill.id}/finalize`, { payments }));
  expect([...codes, await refusal(`DELETE /estimates/${id}`)]).toEqual([undefined, "CONFLICT", "CONFLICT"]);

  const [first, second] = bills;
  // Voiding the first bill frees the estimate for the second. From then on the first can't be
  // restored, as that would bill the estimate twice.
  await ask(`POST /bills/${first?.id}/void`, { reason: "Wrong customer" });
  expect(await refusal(`POST /bills/${second?.id}/finalize`, { payments })).toBeUndefined();
  expect(await refusal(`POST /bills/${first?.id}/restore`)).toBe("CONFLICT");
});

test("the sender of a transfer calls it back, the receiver takes it in", async () => {
  // One header object for each branch. The owner sends all the requests, and the header decides on
  // which side of the transfer they stand.
  const [from, to] = shop.state.shop.branches.all().map((branch) => ({ [BRANCH_HEADER]: branch.id }));
  const [item] = shop.state.shop.items.all();
  const transfer = { toBranchId: to?.[BRANCH_HEADER], lines: [{ itemId: item?.id, quantity: "2" }] };
  const sent = (await owner.call(at("POST /stock-transfers"), transfer, from)).data as StockTransfer;
  // Arrivals are reported by the id of the transfer line, not by the item.
  const arrived = { lines: sent.lines.map((line) => ({ lineId: line.id, quantityReceived: "2" })) };
  const receive = `POST /stock-transfers/${sent.id}/receive`;
  expect(await refusal(receive, arrived, from)).toBe("FORBIDDEN");
  // While the goods are on their way the item can't be deleted.
  expect(await refusal(`DELETE /inventory/items/${item?.id}`)).toBe("CONFLICT");
  expect(await refusal(`POST /stock-transfers/${sent.id}/cancel`, {}, to)).toBe("FORBIDDEN");
  // This passes only if the refusals before it left the transfer open.
  expect(await refusal(receive, arrived, to)).toBeUndefined();
});

test("a request that is refused in the end has changed nothing", async () => {
  const { items, suppliers, branches, moneyAccounts } = shop.state.shop;
  const [item] = items.all();
  const supplierId = suppliers.all()[0]?.id;
  // A random id that belongs to no record.
  const nowhere = randomUUID();
  const stock = () => ask<ItemResponse>(`GET /inventory/items/${item?.id}`).then((now) => now.currentStock);
  const before = await stock();
  const transfer = { itemId: item?.id, quantity: "2" };
  const received = { itemId: item?.id, quantityReceived: "2", unitCost: "30" };
  // The quantity and the cost each look like numbers, but their product is far beyond what a sum
  // of money may be.
  const tooMuch = { ...received, quantityReceived: "9999999999", unitCost: "9999999999" };
  // In the first three requests a good line stands before the bad one, so a server that saved line
  // by line would already have moved stock. The last one is a payment from an account that does
  // not exist.
  const wrong: [string, object][] = [
    [
      "/stock-transfers",
      { toBranchId: branches.all()[1]?.id, lines: [transfer, { ...transfer, itemId: nowhere }] },
    ],
    ["/purchasing/receipts", { supplierId, receivedAt: "2026-06-01", lines: [received, tooMuch] }],
    [
      "/purchasing/receipts",
      { supplierId, receivedAt: "2026-06-01", lines: [received, { ...received, itemId: nowhere }] },
    ],
    [
      `/accounting/payables/${supplierId}/payments`,
      {
        amount: "1",
        paymentMethod: "cash",
        paymentDate: "2026-06-01",
        paidFromAccountId: nowhere,
        allowAdvance: true,
      },
    ],
  ];
  const codes = [];
  for (const [path, body] of wrong) codes.push(await refusal(`POST ${path}`, body));
  // The code depends on the route: an unknown item is NOT_FOUND on a transfer and CONFLICT on a
  // delivery. The stock must be what it was before the first try.
  expect([codes, await stock()]).toEqual([
    ["NOT_FOUND", "VALIDATION_ERROR", "CONFLICT", "NOT_FOUND"],
    before,
  ]);
  expect(await ask("GET /accounting/money-accounts")).toHaveLength(moneyAccounts.size);
});

test("goods go back once, and the last of them is worth nothing rather than less", async () => {
  const line = { ...GIFT, quantity: "1", unitPrice: "10.40" };
  const crumb = { ...GIFT, quantity: "1", unitPrice: "0.05" };
  const draft = await ask<BillDetailResponse>("POST /bills", { lines: [line, crumb] });
  // 10.40 + 0.05 = 10.45, which is rounded to 10.00 with a round-off of -0.45.
  expect([draft.total, draft.roundOff]).toEqual(["10.00", "-0.45"]);
  const payments = [{ method: "cash", amount: "10" }];
  const bill = await ask<BillDetailResponse>(`POST /bills/${draft.id}/finalize`, { payments });
  const [goods, last] = bill.items.map(({ id }) => ({ billItemId: id, quantity: "1" }));
  const back = { billId: bill.id, reason: "defective", refundMethod: "cash" };
  // One piece was sold, so naming its line twice in one return asks for two.
  expect(await refusal("POST /returns", { ...back, lines: [goods, goods] })).toBe("VALIDATION_ERROR");
  await ask("POST /returns", { ...back, lines: [goods] });
  // The last line is worth 0.05, less than the 0.45 that was rounded off. Its refund would fall
  // below zero and must stop at 0.00.
  expect(await ask("POST /returns", { ...back, lines: [last] })).toMatchObject({ total: "0.00" });
});

/**
 * Sells one piece for cash, paid in full, and gives back the id of the bill so that a test can
 * void it.
 */
async function sellOne(itemId: string): Promise<string> {
  const line = { itemId, quantity: "1", unitPrice: "40" };
  const { id, total } = await ask<BillDetailResponse>("POST /bills", { lines: [line] });
  await ask(`POST /bills/${id}/finalize`, { payments: [{ method: "cash", amount: total }] });
  return id;
}

test("goods of an item deleted since they were sold do not come back into the books", async () => {
  const { books } = shop.state.shop;
  const inventory = accountFor(shop.state.shop, "inventory");
  const before = books.balance({ account: inventory });
  // Five come in, one is sold, and deleting the item takes the other four out of the books. If the
  // void then brought the sold one back, value would remain for an item that is gone, so the
  // balance must end where it began.
  const item = await addItem({ purchasePrice: "100", openingStock: "5" });
  const billId = await sellOne(item.id);
  await ask(`DELETE /inventory/items/${item.id}`);
  await ask(`POST /bills/${billId}/void`, { reason: "sent back" });
  expect(books.balance({ account: inventory })).toBe(before);
});

test("what one branch sold before it had it does not lower what the goods of another cost", async () => {
  const item = await addItem({ purchasePrice: "100", costPriceType: "exclusive", gstType: "exclusive" });
  const [here, there] = shop.state.shop.branches.all().map(({ id }) => ({ [BRANCH_HEADER]: id }));
  const adjustment = at(`POST /inventory/items/${item.id}/stock-adjustment`);
  // The first branch goes to -9 at a cost of 100, and the other then receives 10 at 80. Taken
  // together that would be one piece worth 800 - 900 = -100. Costed without the first branch's
  // shortage, the goods are worth the 80.00 that was paid.
  await owner.get(adjustment, { qtyDelta: "-9", note: "Sold" }, here);
  const supplierId = shop.state.shop.suppliers.all()[0]?.id;
  const lines = [{ itemId: item.id, quantityReceived: "10", unitCost: "80" }];
  await owner.get(at("POST /purchasing/receipts"), { supplierId, receivedAt: "2026-06-01", lines }, there);
  expect(await ask(`GET /inventory/items/${item.id}`)).toMatchObject({ purchasePrice: "80.00" });
});

test("an empty shelf is worth nothing, though what was sold ahead cost less than what came back", async () => {
  const item = await addItem({ purchasePrice: "100", costPriceType: "exclusive", openingStock: "1" });
  // The one piece in stock goes out at a cost of 100. The second sale is made from an empty shelf
  // at the new cost of 80, and the void brings the first piece back at 100. The count is 0 again,
  // and the difference of 20 must not stay behind as stock value.
  const first = await sellOne(item.id);
  await ask(`PATCH /inventory/items/${item.id}`, { purchasePrice: "80" });
  await sellOne(item.id);
  await ask(`POST /bills/${first}/void`, { reason: "Wrong" });
  const { rows, totals } = await ask<ReportTable>("GET /reports/table/item-stock?limit=500");
  expect(rows.find(({ cells }) => cells.item === item.name)?.cells).toMatchObject({
    stockQty: "0",
    stockValue: "0.00",
  });
  const { items } = await ask<Page<AccountWithBalance>>("GET /accounting/accounts?limit=100");
  // The stock account in the books has to agree with the total of the report over the whole shop,
  // not just for this item.
  expect(items.find(({ code }) => code === "1400")?.balance).toBe(totals.stockValue);
});

test("who works at one branch changes nothing of another, nor a colleague's draft", async () => {
  const [here, there] = [await signedIn("cashier"), await signedIn("cashier2")];
  const draft = async (client: TestClient) =>
    (await client.get<BillDetailResponse>(at("POST /bills"), { lines: [GIFT], saveAsDraft: true })).id;
  const own = await draft(here);
  const change = { notes: "Call first" };
  expect(await refusal(`PATCH /bills/${own}`, change, {}, here)).toBeUndefined();
  // One draft was made at another branch, the other by the owner. The cashier may change neither,
  // while the cashier's own draft went through just before.
  const others = [await draft(there), await draft(owner)];
  for (const id of others) expect(await refusal(`PATCH /bills/${id}`, change, {}, here)).toBe("FORBIDDEN");
});

test("a manager of one branch settles where its own money goes alone", async () => {
  const { branches, members, moneyAccounts } = shop.state.shop;
  const [own = "", other = ""] = branches.all().map(({ id }) => id);
  const manager = await signedIn("manager");
  const cash = moneyAccounts.all().find(({ kind }) => kind === "cash")?.id;
  // Sends a cash account for the branches named. Without an argument it sends an empty set of
  // branches.
  const route = (...ids: string[]) => {
    const routes = Object.fromEntries(ids.map((id) => [id, { in: { cash } }]));
    return refusal(
      "PUT /settings/accounting",
      { value: { moneyRouting: { branches: routes } } },
      {},
      manager,
    );
  };
  // The branch is set directly in the store, so no request puts it back; the change to null below
  // has to.
  members.change(idOf("manager"), { branchId: own });
  // One branch too many spoils the whole request, even though the manager's own is among them.
  expect([await route(own), await route(own, other)]).toEqual([undefined, "FORBIDDEN"]);
  members.change(idOf("manager"), { branchId: null });
  // Without a branch of their own the manager may set both, and the last call leaves no routing by
  // branch behind.
  expect([await route(own, other), await route()]).toEqual([undefined, undefined]);
});

test("a schedule keeps the day that was meant and the terms it began with, and ends", async () => {
  const { id: categoryId } = await ask<{ id: string }>("POST /expenses/categories", {
    name: "Shop",
    color: "#06b6d4",
  });
  const rent = {
    description: "Rent of the shop",
    totalAmount: "11800",
    taxType: "gst_itc",
    gstRate: "18",
    txType: "intra",
  };
  // Due on the 31st, which not every month has, and ending in the middle of March.
  const recurring = { frequency: "monthly", nextDueDate: "2026-10-31", endDate: "2027-03-15" };
  const expense = { categoryId, expenseDate: "2026-09-30", paymentMethod: "cash", ...rent, recurring };
  const { recurringExpenseId: id } = await ask<{ recurringExpenseId: string }>("POST /expenses", expense);
  const schedule = () => ask<RecurringExpenseResponse>(`GET /expenses/recurring/${id}`);
  const due: (string | null)[] = [];
  for (let month = 0; month < 5; month++) {
    // The body is empty, so the tax type and the rate come from the expense that the schedule
    // began with.
    expect(await ask(`POST /expenses/recurring/${id}/record`, {})).toMatchObject({
      taxType: "gst_itc",
      gstRate: "18",
    });
    due.push((await schedule()).nextDueDate);
  }
  // November has 30 days, yet December goes back to the 31st: the day that was meant is kept, not
  // the one last used. After 28 February the next would be 31 March, past the end date of 15
  // March, so there is none.
  expect(due).toEqual(["2026-11-30", "2026-12-31", "2027-01-31", "2027-02-28", null]);
  // A schedule that has ended takes no further expense and can't be made active again.
  expect(await refusal(`POST /expenses/recurring/${id}/record`, {})).toBe("CONFLICT");
  expect(await refusal(`PATCH /expenses/recurring/${id}`, { status: "active" })).toBe("CONFLICT");
});

test("a cost that says nothing of GST holds it, where that is the shop's habit", async () => {
  const { id: unitId } = shop.state.shop.units.all()[0] ?? {};
  const atta = { name: "Atta 10 kg", unitId, gstRate: "5", gstType: "inclusive", taxCategory: "taxable" };
  // The input does not say whether 232 includes GST. Read as including 5%, the cost is 232 / 1.05
  // = 220.95.
  const priced = { sellingPrice: "260", purchasePrice: "232", openingStock: "10" };
  const item = await ask<ItemWithCostResponse>("POST /inventory/items", { ...atta, ...priced });
  // A cost typed on the form is not a purchase, so there is no last purchase price.
  expect([item.costBasis, item.lastPurchasePrice]).toEqual(["220.95", null]);
});

test("goods that were there before anybody knew their cost are worth it from then on", async () => {
  const { id } = await addItem({ openingStock: "10" });
  const booked = async () => {
    const { items } = await ask<Page<AccountWithBalance>>("GET /accounting/accounts");
    const balance = (name: string) => items.find((account) => account.name === name)?.balance ?? "0";
    // Signed paise, so that the two balances can be compared exactly even where one is negative.
    return ["Stock-in-Hand", "Opening Balances"].map((name) => toPaiseSigned(balance(name)));
  };
  const before = await booked();
  // The first cost values the ten pieces at 10 × 40 = 400.00. The second cost of 50 does not value
  // them again, so both the stock and the opening balance rise by 40000 paise and not by 50000.
  await ask(`PATCH /inventory/items/${id}`, { purchasePrice: "40", costPriceType: "exclusive" });
  await ask(`PATCH /inventory/items/${id}`, { purchasePrice: "50", costPriceType: "exclusive" });
  expect(shop.state.shop.layers.get(id)?.[0]?.worth).toBe("400.00");
  expect(await booked()).toEqual(before.map((paise) => paise + 400_00n));
});

test("where no GST comes back it is part of what goods cost, and counts once", async () => {
  const scheme = (gstRegistrationType: string) =>
    ask("PUT /settings/company", { value: { gstRegistrationType } });
  await scheme("composition");
  // Under composition the 5% GST is not recovered, so 100 without tax costs 105.00.
  const { id } = await addItem({ purchasePrice: "100", costPriceType: "exclusive", openingStock: "10" });
  const costOf = async () => (await ask<ItemWithCostResponse>(`GET /inventory/items/${id}`)).costBasis;
  const before = await costOf();
  const supplierId = shop.state.shop.suppliers.all()[0]?.id;
  // The delivery's 105 is taken as it stands. With GST added once more it would be 110.25, and the
  // average over both tens would rise to about 107.63.
  const lines = [{ itemId: id, quantityReceived: "10", unitCost: "105" }];
  await ask("POST /purchasing/receipts", { supplierId, receivedAt: "2026-06-01", lines });
  expect([before, await costOf()]).toEqual(["105.00", "105.00"]);
  // Later tests count on a regular registration.
  await scheme("regular");
});

test("goods that have all gone back keep what they cost, and not the price with GST", async () => {
  // The item starts without cost or stock, so what it costs afterwards can come only from the
  // delivery.
  const item = await addItem();
  const supplier = shop.state.shop.suppliers.all()[0];
  // This supplier's prices now include GST, so 105 at 5% is a cost of 100.00. That must still be
  // the cost once all ten have gone back and no stock is left to work it out from.
  await ask(`PATCH /suppliers/${supplier?.id}`, { purchasePriceIncludesGst: true });
  const delivery = await ask<PurchaseReceiptResponse>("POST /purchasing/receipts", {
    ...{ supplierId: supplier?.id, receivedAt: "2026-06-01" },
    lines: [{ itemId: item.id, quantityReceived: "10", unitCost: "105" }],
  });
  const lines = delivery.lines.map(({ id }) => ({ purchaseReceiptLineId: id, quantity: "10" }));
  await ask("POST /purchase-returns", { purchaseReceiptId: delivery.id, reason: "Wet", lines });
  expect(await ask(`GET /inventory/items/${item.id}`)).toMatchObject({
    ...{ currentStock: "0", costBasis: "100.00", lastPurchasePrice: "100.00" },
  });
  // Other tests buy from the same supplier and give prices without GST.
  await ask(`PATCH /suppliers/${supplier?.id}`, { purchasePriceIncludesGst: false });
});

test("points that goods earned go back with them", async () => {
  // One point for each 10 spent: the bill of 200 earns 20, and the return of one of its two pieces
  // takes 10 back.
  await ask("PUT /settings/loyalty", { value: { enabled: true, earnPerAmount: 10 } });
  const person = { name: "Somebody", phone: "9000000009" };
  const { id: customerId } = await ask<CustomerResponse>("POST /customers", person);
  const line = { ...GIFT, quantity: "2", unitPrice: "100" };
  const draft = await ask<BillDetailResponse>("POST /bills", { customerId, lines: [line] });
  const bill = await ask<BillDetailResponse>(`POST /bills/${draft.id}/finalize`, {
    payments: [{ method: "cash", amount: "200" }],
  });
  const points = () =>
    shop.state.shop.points.filter((entry) => entry.customerId === customerId).map((entry) => entry.points);
  const back = {
    lines: [{ billItemId: bill.items[0]?.id, quantity: "1" }],
    reason: "defective",
    refundMethod: "cash",
  };
  const owed = () => {
    const account = accountFor(shop.state.shop, "loyalty_liability");
    // A liability stands in the books as a credit, which is negative, so the sign is turned to get
    // what is owed.
    return -shop.state.shop.books.balance({ account });
  };
  const earned = owed();
  const made = await ask<{ id: string }>("POST /returns", { billId: bill.id, ...back });
  expect(points()).toEqual([20, -10]);
  // The balance covers the whole shop, so the half comes out only while no other customer's points
  // are owed.
  expect(earned - owed(), "half of what they are worth is owed no more").toBe(earned / 2n);
  await ask(`POST /returns/${made.id}/void`, { reason: "Kept after all" });
  // Voiding the return adds a new entry of 10; the earlier entries stay as they were.
  expect(points()).toEqual([20, -10, 10]);
});

test("points follow a corrected sum, and what went back with goods lapses once", async () => {
  const value = { enabled: true, earnPerAmount: 10, expiryMonths: 1 };
  await ask("PUT /settings/loyalty", { value });
  // Both switches are needed to edit an invoice that has been paid. They are not turned off at the
  // end.
  await ask("PUT /settings/billing", { value: { allowInvoiceEditing: true, allowEditPaidInvoices: true } });
  const person = { name: "Somebody else", phone: "9000000029" };
  const { id: customerId } = await ask<CustomerResponse>("POST /customers", person);
  const lines = [{ ...GIFT, quantity: "4", unitPrice: "100" }];
  const { id } = await ask<BillDetailResponse>("POST /bills", { customerId, lines });
  await ask(`POST /bills/${id}/finalize`, { payments: [{ method: "cash", amount: "400" }] });
  const fewer = [{ ...GIFT, quantity: "2", unitPrice: "100" }];
  const { items } = await ask<BillDetailResponse>(`POST /bills/${id}/edit`, { customerId, lines: fewer });
  const points = () => {
    const own = shop.state.shop.points.filter((entry) => entry.customerId === customerId);
    return own.reduce((sum, entry) => sum + entry.points, 0);
  };
  // 400 earned 40 points, and the corrected sum of 200 leaves 20.
  expect(points()).toBe(20);

  // Twenty days on, within the month of validity. The value is the distance from the real time and
  // not a step, so the 40 and 80 below also count from now.
  shop.switches.clockAheadMs = 20 * 86_400_000;
  const back = { lines: [{ billItemId: items[0]?.id, quantity: "1" }], reason: "defective" };
  await ask("POST /returns", { billId: id, ...back, refundMethod: "cash" });
  expect(points()).toBe(10);
  shop.switches.clockAheadMs = 40 * 86_400_000;
  // After 40 days the 10 points that were left have lapsed, so the one point given now is all
  // there is.
  await ask("POST /loyalty/adjust", { customerId, points: 1, note: "For the wait" });
  expect(points()).toBe(1);
  // The second piece goes back as well, but the points it earned have lapsed already; taking them
  // again would leave -9.
  await ask("POST /returns", { billId: id, ...back, refundMethod: "cash" });
  expect(points(), "those that have lapsed are not taken once more").toBe(1);
  const other = await ask<BillDetailResponse>("POST /bills", { customerId, lines });
  await ask(`POST /bills/${other.id}/finalize`, { payments: [{ method: "cash", amount: "400" }] });
  // The 40 points of the other bill and the single one from before lapse here, so 5 remain.
  // Voiding that bill must not take its 40 a second time.
  shop.switches.clockAheadMs = 80 * 86_400_000;
  await ask("POST /loyalty/adjust", { customerId, points: 5, note: "For the wait" });
  expect(points()).toBe(5);
  await ask(`POST /bills/${other.id}/void`, { reason: "Billed by mistake" });
  expect(points(), "nor with an invoice that is cancelled").toBe(5);
  // The clock and the expiry are shared with the tests below and go back to what they expect.
  shop.switches.clockAheadMs = 0;
  await ask("PUT /settings/loyalty", { value: { expiryMonths: 0 } });
});

test("a customer who is deleted takes the points along", async () => {
  await ask("PUT /settings/loyalty", { value: { enabled: true, expiryMonths: 1 } });
  const owed = () =>
    shop.state.shop.books.balance({ account: accountFor(shop.state.shop, "loyalty_liability") });
  const before = owed();
  const person = { name: "Passing through", phone: "9000000039" };
  const { id: customerId } = await ask<CustomerResponse>("POST /customers", person);
  await ask("POST /loyalty/adjust", { customerId, points: 50, note: "Welcome" });
  await ask(`DELETE /customers/${customerId}`);
  // The 50 points had raised what the shop owes; deleting the customer brings the books back to
  // where they were.
  expect(owed()).toBe(before);
  // By now the deleted customer's points would have lapsed. The next request must still go through
  // with nobody left to take them from.
  shop.switches.clockAheadMs = 40 * 86_400_000;
  expect(await refusal("POST /customers", { name: "Next one", phone: "9000000049" })).toBeUndefined();
  shop.switches.clockAheadMs = 0;
  await ask("PUT /settings/loyalty", { value: { expiryMonths: 0 } });
});

test("points that were spent come back with the goods, and count for nothing below the least to spend", async () => {
  // With a point for each 1000 the bill of 200 earns none, so the balance shows just the points
  // given and spent.
  await ask("PUT /settings/loyalty", { value: { enabled: true, earnPerAmount: 1000, minRedeemPoints: 50 } });
  const { id: customerId } = await ask<CustomerResponse>("POST /customers", {
    ...{ name: "Regular", phone: "9000000019" },
  });
  await ask("POST /loyalty/adjust", { customerId, points: 60, note: "Welcome" });
  // One more than the customer has; a balance can't be corrected to below zero.
  const gone = { customerId, points: -61, note: "Too many" };
  expect(await refusal("POST /loyalty/adjust", gone)).toBe("VALIDATION_ERROR");
  const bill = (redeemPoints: number) => {
    return { customerId, redeemPoints, lines: [{ ...GIFT, unitPrice: "100", quantity: "2" }] };
  };
  // The customer has 60 points, but 20 is under the least of 50 that may be spent at once.
  expect(await refusal("POST /bills", bill(20))).toBe("VALIDATION_ERROR");
  const { id: billId, total, items } = await ask<BillDetailResponse>("POST /bills", bill(60));
  // Paid by the total of the answer, which is already lower by the worth of the points.
  await ask(`POST /bills/${billId}/finalize`, { payments: [{ method: "cash", amount: total }] });
  const lines = [{ billItemId: items[0]?.id, quantity: "2" }];
  await ask("POST /returns", { billId, lines, reason: "defective", refundMethod: "cash" });
  const [member] = (await ask<{ rows: LoyaltyMember[] }>("GET /loyalty/members?search=Regular")).rows;
  // Both pieces went back, so the 60 points return and nothing counts as spent.
  expect(member).toMatchObject({ points: 60, lifetimeSpend: "0.00" });
});

test("an invoice keeps its public link, and the time that was chosen for it", async () => {
  const billId = shop.state.shop.bills.all().find(({ status }) => status === "finalized")?.id;
  const chosen = await ask<object>(`POST /sharing/bill/${billId}`, { expiry: "1y" });
  // The second request names no expiry. It gets the same link with the year that was chosen, not a
  // new one with a default time.
  expect(await ask(`POST /sharing/bill/${billId}`, {})).toEqual(chosen);
});

test("a new password opens an account that wrong ones had locked", async () => {
  const client = testClient(shop.origin);
  const signIn = async (password: string) =>
    (await client.call("POST /api/auth/sign-in/username", { username: "sales", password })).status;
  const phone = shop.state.people.get(idOf("sales"))?.phone ?? "";
  // Five wrong tries in a row; the next one is answered with 429, whatever follows from its
  // password.
  for (const wrong of ["a", "b", "c", "d", "e"]) await signIn(wrong);
  expect(await signIn("practice-shop")).toBe(429);
  await client.get(at("POST /auth/password-reset/request-otp"), { phone });
  // The code is read after the request that creates it. The new password has a digit, since strong
  // passwords are still required here.
  const reset = { phone, otp: shop.codes.get(phone), newPassword: "a new one 4 me" };
  await client.get(at("POST /auth/password-reset"), reset);
  // The reset lifts the lock at once, with no waiting time.
  expect(await signIn(reset.newPassword)).toBe(200);
});

test("staff who are known by a number sign in with it", async () => {
  const { items } = await ask<{ items: RoleResponse[] }>("GET /roles");
  // Both the username and the sign-in are made of digits alone. The same object creates the
  // account and signs in with it.
  const known = { username: "101", password: "counter 9" };
  await ask("POST /users/local", { name: "Ravi", roleId: items[0]?.id, ...known });
  const { status } = await testClient(shop.origin).call("POST /api/auth/sign-in/username", known);
  expect(status).toBe(200);
});

test("a party has one statement link, and a business is linked once", async () => {
  const [customer, other] = shop.state.shop.customers.all();
  const [supplier] = shop.state.shop.suppliers.all();
  const party = { partyKind: "customer", partyId: customer?.id };
  const share = (toDate: string) =>
    ask<LedgerShare>("POST /sharing/ledger", { ...party, fromDate: "2026-04-01", toDate });
  await share("2026-06-30");
  // The same party with a later end date. The list below must hold one link, the one from this
  // second request.
  const { id } = await share("2026-07-31");
  const links = await ask<LedgerShare[]>(`GET /sharing/ledger?partyKind=customer&partyId=${customer?.id}`);
  expect(links.map((link) => link.id)).toEqual([id]);

  await ask(`PUT /customers/${customer?.id}/counterparty`, { supplierId: supplier?.id });
  // The supplier already belongs to the first customer, so a second one can't be linked to it.
  expect(await refusal(`PUT /customers/${other?.id}/counterparty`, { supplierId: supplier?.id })).toBe(
    "CONFLICT",
  );
});

test("a number that nobody has proved to own can be typed again", async () => {
  const client = testClient(shop.origin);
  const phone = "+919876500001";
  const signUp = { name: "Newcomer", shopName: "New shop", phone, consent: true };
  await client.get(at("POST /auth/signup"), signUp);
  // Signing up twice is allowed as long as the number is not verified.
  await client.get(at("POST /auth/signup"), signUp);
  // Read after the second sign-up, so it is the latest code that gets verified.
  const verify = { phoneNumber: phone, code: shop.codes.get(phone) };
  expect((await client.call("POST /api/auth/phone-number/verify", verify)).status).toBe(200);
  // Once the number is proved, the same sign-up is turned away.
  expect(await refusal("POST /auth/signup", signUp)).toBe("PHONE_REGISTERED");
});

test("what the office corrects on a bill counts for the cashier who took the money", async () => {
  const cashier = await signedIn("cashier");
  const changes = { allowInvoiceEditing: true, allowEditPaidInvoices: true, allowEditInvoicePayments: true };
  await ask("PUT /settings/billing", { value: changes });
  // What this person's own shift has taken, as cash and then UPI; a method that was not used
  // counts as 0.
  const collected = async (client: TestClient) => {
    const { money } = await client.get<ShiftDashboard>(at("GET /dashboard/shift"));
    const of = (method: string) => money?.paymentSplit.find((taken) => taken.method === method)?.amount ?? 0;
    return [Number(of("cash")), Number(of("upi"))];
  };
  // Taken first because the shop has earlier sales; only the differences are compared.
  const before = [await collected(cashier), await collected(owner)];
  const lines = [{ ...GIFT, unitPrice: "100" }];
  const { id } = await cashier.get<BillDetailResponse>(at("POST /bills"), { lines });
  await cashier.get(at(`POST /bills/${id}/finalize`), { payments: [{ method: "cash", amount: "100" }] });
  // It was UPI, and 30 more was taken for a second gift by whoever corrects it.
  const more = [...lines, { ...GIFT, unitPrice: "30" }];
  // The cashier's 100 in cash turns out to be UPI, and the owner's correction adds 30. The
  // cashier's cash falls back to where it was and 100 moves to UPI, while the owner is credited
  // with the extra 30 alone.
  await ask(`POST /bills/${id}/edit`, { lines: more, tenders: [{ method: "upi", amount: "130" }] });
  const after = [await collected(cashier), await collected(owner)];
  expect(after.map((sums, at) => sums.map((sum, way) => sum - (before[at]?.[way] ?? 0)))).toEqual([
    [0, 100],
    [0, 30],
  ]);
});

test("money that went back in another way than it came is not cancelled as well", async () => {
  const lines = [{ ...GIFT, unitPrice: "400" }];
  const { id } = await ask<BillDetailResponse>("POST /bills", { lines });
  // 150 in cash and 250 by UPI make up the 400.
  const payments = ["150", "250"].map((amount, at) => ({ method: at ? "upi" : "cash", amount }));
  await ask(`POST /bills/${id}/finalize`, { payments });
  // The bill drops to 100, so 300 goes back, all of it in cash. That is 150 more than came in as
  // cash, so it gives back part of the UPI money too. Cancelling the 250 as well would return that
  // part twice.
  const less = { lines: [{ ...GIFT, unitPrice: "100" }], refundMethod: "cash" };
  const bill = await ask<BillDetailResponse>(`POST /bills/${id}/edit`, less);
  const upi = bill.payments.find(({ method }) => method === "upi");
  expect(await refusal(`POST /payments/collections/${upi?.id}/void`, { reason: "Typed twice" })).toBe(
    "CONFLICT",
  );
});

test("whoever has documents is archived, and an account that expenses post to stays", async () => {
  const [bill] = shop.state.shop.bills.all().filter(({ customerId }) => customerId);
  const [delivery] = shop.state.shop.goodsReceipts.all();
  const [category] = shop.state.shop.expenseCategories.all();
  // The new account needs a parent, and any indirect expense account will do.
  const parentId = shop.state.shop.accounts.all().find(({ type }) => type === "indirect_expense")?.id;
  const { id: accountId } = await ask<AccountWithBalance>("POST /accounting/accounts", {
    ...{ name: "Tea for the staff", parentId },
  });
  // Making the category post to the new account is what protects the account from being deleted.
  await ask(`PATCH /expenses/categories/${category?.id}`, { accountId });
  // A customer with a bill, a supplier with a delivery, and the account in use: each has something
  // that points to it.
  const tries = [
    `/customers/${bill?.customerId}`,
    `/suppliers/${delivery?.supplierId}`,
    `/accounting/accounts/${accountId}`,
  ];
  for (const path of tries) expect([path, await refusal(`DELETE ${path}`)]).toEqual([path, "CONFLICT"]);
});

test("a payment that is cancelled or corrected says so in Activity, and money dated ahead is not there yet", async () => {
  const [supplier] = shop.state.shop.suppliers.all();
  const [customer] = shop.state.shop.customers.all();
  const pay = { paymentMethod: "cash", paymentDate: today, allowAdvance: true };
  const cash = async () =>
    (await ask<MoneyAccountResponse[]>("GET /accounting/money-accounts")).find(({ kind }) => kind === "cash")
      ?.balance;
  const held = await cash();
  const path = `/accounting/payables/${supplier?.id}/payments`;
  // Paid nine days from now, so the cash balance of today must not change.
  await ask(`POST ${path}`, { ...pay, amount: "700", paymentDate: addDays(today, 9) });
  expect(await cash()).toBe(held);

  const { paymentId } = await ask<SupplierPaymentResponse>(`POST ${path}`, { ...pay, amount: "50" });
  await ask(`POST /payments/supplier-payments/${paymentId}/void`, { reason: "Paid by the owner" });
  // The bill is paid in full with 20 in cash, and that payment is then cancelled with a reason of
  // its own.
  const bill = await ask<BillDetailResponse>("POST /bills", { customerId: customer?.id, lines: [GIFT] });
  const payments = [{ method: "cash", amount: "20" }];
  const issued = await ask<BillDetailResponse>(`POST /bills/${bill.id}/finalize`, { payments });
  await ask(`POST /payments/collections/${issued.payments[0]?.id}/void`, { reason: "Typed twice" });
  const latest = async (of: string) => {
    const { entries } = await ask<ActivityLogResponse>(`GET ${of}/activity`);
    // The three newest entries are turned into one text, so a reason is found whether it stands in
    // the changes or in the event.
    return JSON.stringify(
      entries.slice(0, 3).map(({ changes, event, actorName }) => [changes, event, actorName]),
    );
  };
  expect(await latest(`/suppliers/${supplier?.id}`)).toContain("Paid by the owner");
  // The payment appears as a value that was removed: from its text to null.
  expect(await latest(`/bills/${bill.id}`)).toContain('"from":"Cash ₹20.00","to":null');
  // The customer's own activity shows the cancelled payment too, with its reason.
  expect(await latest(`/customers/${customer?.id}`)).toContain("Typed twice");
});
