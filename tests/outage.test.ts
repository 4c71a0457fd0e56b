import { randomUUID } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import { afterAll, afterEach, beforeAll, expect, onTestFinished, test, vi } from "vitest";
import { IPC_CHANNELS } from "#bridge/channels.ts";
import { newPerson } from "#dev/shop-server/routes/first-run.ts";
import { seededId } from "#dev/shop-server/seed/ids.ts";
import { openShop } from "#dev/shop-server/seed/new-shop.ts";
import { joinShop, roleNamed, STAFF } from "#dev/shop-server/seed/staff.ts";
import { type ShopServer, startShopServer } from "#dev/shop-server/server.ts";
import { type Answer, honestSwitches } from "#dev/shop-server/switches.ts";
import { RECONNECT_POLL_MS } from "#main/device/reconnect.ts";
import { wipeMirrorData } from "#main/mirror/retention.ts";
import { businessDate, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { SECURITY_SETTINGS_DEFAULTS } from "#shared/settings/security.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import type { OfflineCart } from "#shared/sync/offline-documents.ts";
import { testFolder } from "#shell/test-folder.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { startWindowlessCounter, type WindowlessCounter } from "./windowless-counter.ts";

let shop: ShopServer;
beforeAll(async () => {
  shop = await startShopServer();
});
afterEach(() => void Object.assign(shop.switches, honestSwitches()));
afterAll(() => shop.close());

/** A counter of the practice shop that has pulled everything, with the owner signed in. */
async function openCounter() {
  const userDataDir = testFolder();
  let now = Date.now();
  let wrongBy = 0;
  let online = true;
  let counter: WindowlessCounter;
  async function start() {
    const started = startWindowlessCounter({
      userDataDir,
      shop: shop.origin,
      passed: () => now,
      computer: () => now + wrongBy,
      isOnline: () => online,
    });
    onTestFinished(started.stop);
    counter = started;
    return started;
  }
  counter = await start();
  // All tests are one process: a request may go by a connection from before the last one's outage.
  const isSignedIn = () =>
    counter.signIn("owner").then(
      () => true,
      () => false,
    );
  await expect.poll(isSignedIn).toBe(true);
  await counter.device.enrol("Front");
  await expect.poll(async () => (await counter.device.state()).sync.lastCompletedAt).not.toBeNull();
  const [tea, rice] = await counter.db.items({ limit: 2 });
  const cart = (change: Partial<OfflineCart> = {}): OfflineCart => ({
    lines: [tea, rice].map((item) => ({ itemId: item?.id ?? "", quantity: "2" })),
    ...change,
  });
  return {
    counter,
    cart,
    today: businessDate(now),
    restart: async () => {
      await counter.stop();
      return start();
    },
    pass: (seconds: number) => {
      now += seconds * 1000;
    },
    /** The computer's clock, not the time. */
    setWrong: (days: number) => {
      wrongBy = days * 86_400_000;
    },
    plug: (isIn: boolean) => {
      online = isIn;
    },
  };
}

const billsNamed = (number: string) =>
  shop.state.shop.bills.all().filter(({ billNumber }) => billNumber === number);

/** A pass that had begun before may end without the bill: each look asks for another one. */
async function billsAfterSync({ device }: WindowlessCounter, number: string) {
  await device.sync();
  return billsNamed(number);
}

/** Why the first document that was made here has not arrived yet. */
const lastError = ({ mirror }: WindowlessCounter) =>
  mirror.prepare("SELECT last_error FROM outbox").pluck().get();

test("what is made while the server is gone arrives there once, in its order, under its own number", async () => {
  const { counter, cart, plug } = await openCounter();
  plug(false);
  await shop.unplug();
  const customer = await counter.billing.createOfflineCustomer({ name: "Asha", phone: "9847011111" });
  const parties = { customerId: customer.id, customerName: customer.name };
  const estimate = await counter.billing.createOfflineEstimate({ ...cart(), ...parties });
  const bills = [
    await counter.billing.finalizeOffline(cart({ ...parties, convertedFromEstimateId: estimate.id })),
    await counter.billing.finalizeOffline(cart({ payments: [{ method: "cash", amount: "50.00" }] })),
  ];
  const first = bills[0]?.number.number ?? "";
  expect(await counter.db.bill({ number: first })).toMatchObject({ pendingSync: true });
  // The watcher has looked, and seen that the network is gone.
  await wait(RECONNECT_POLL_MS + 100);
  const sync = async () => (await counter.device.state()).sync;
  await expect.poll(sync).toMatchObject({ phase: "error", outbox: { pending: 4 } });

  await shop.plugIn();
  plug(true);
  // Nobody asks for it: the watcher sees the network come back.
  await expect.poll(sync).toMatchObject({ phase: "idle", outbox: { pending: 0, quarantined: 0 } });
  expect(counter.logged).toContain("reconnect wire is back — unparked 0 queued entr(ies)");
  for (const bill of bills) {
    expect(billsNamed(bill.number.number)).toMatchObject([{ id: bill.id, total: bill.totals.total }]);
  }
  expect(shop.state.shop.customers.get(customer.id)).toMatchObject({ name: "Asha" });
  expect(billsNamed(first)).toMatchObject([
    { customerId: customer.id, convertedFromEstimateId: estimate.id },
  ]);
  expect(await counter.db.bill({ number: first })).toMatchObject({ pendingSync: false });
});

const MISBEHAVIOURS: [string, Answer][] = [
  ["loses its answers after the work", "lost-reply"],
  ["has forgotten the sign-in", { status: 401, code: "UNAUTHORIZED" }],
  ["wants a newer version first", { status: 426, code: "UPGRADE_REQUIRED" }],
  ["has had enough for the moment", { status: 429, code: "TOO_MANY_REQUESTS" }],
  ["fails", { status: 500, code: "INTERNAL_ERROR" }],
  ["is behind a gateway that cannot reach it", { status: 502 }],
  ["is hidden by the sign-in page of a router", "html"],
];

test("whoever asks for another try waits for no rest, and for no pass that is under way", async () => {
  const { counter, cart } = await openCounter();
  const answer: Answer = { status: 422, code: "NOT_KNOWN_HERE" };
  Object.assign(shop.switches, { answer, only: /POST .*\/sync\// });
  const { number } = await counter.billing.finalizeOffline(cart());
  await expect.poll(() => lastError(counter)).toContain("NOT_KNOWN_HERE");
  Object.assign(shop.switches, honestSwitches());
  const { sync } = await counter.device.sync();
  expect([sync.outbox.pending, billsNamed(number.number).length]).toEqual([0, 1]);
});

test.each(MISBEHAVIOURS)("every bill arrives once when the server %s", async (_, answer) => {
  const { counter, cart, pass } = await openCounter();
  Object.assign(shop.switches, { answer, only: /POST .*\/sync\// });
  const bills = [
    await counter.billing.finalizeOffline(cart()),
    await counter.billing.finalizeOffline(cart()),
  ];
  for (let attempt = 0; attempt < 7; attempt += 1) {
    pass(1000);
    await counter.device.sync();
  }
  Object.assign(shop.switches, honestSwitches());
  pass(1000);
  // A pass that is still under way began with the server as it was.
  await expect
    .poll(async () => (await counter.device.sync()).sync.outbox)
    .toEqual({ pending: 0, quarantined: 0, oldestPendingAt: null });
  for (const { id, number } of bills) expect(billsNamed(number.number)).toMatchObject([{ id }]);
});

test("a server that accepts and never answers is given up after a minute, and gets the bill later", async () => {
  const { counter, cart } = await openCounter();
  Object.assign(shop.switches, { answer: "silence", only: /POST .*\/sync\// });
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const { id, number } = await counter.billing.finalizeOffline(cart());
  for (let second = 0; second < 90 && lastError(counter) === null; second += 1) {
    await vi.advanceTimersByTimeAsync(1000);
    await wait(5);
  }
  expect(lastError(counter)).toBe("transport: no answer for 60 s");
  vi.useRealTimers();
  Object.assign(shop.switches, honestSwitches());
  await expect.poll(counter.device.sync).toMatchObject({ sync: { outbox: { pending: 0 } } });
  expect(billsNamed(number.number)).toMatchObject([{ id }]);
});

const CASHIER = { ...STAFF[2], id: seededId("person", 2) };

/** The cashier has worked here once, and signs in by PIN after a restart without the server. */
async function openCashiersCounter() {
  const opened = await openCounter();
  await opened.counter.signIn("cashier");
  await expect
    .poll(opened.counter.auth.listUsers)
    .toMatchObject([{ name: "Ilavan Thorat" }, { name: CASHIER.name, hasPin: true }]);
  await opened.counter.device.sync();
  await opened.counter.signIn("owner");
  const counter = await opened.restart();
  await expect(counter.billing.finalizeOffline(opened.cart())).rejects.toThrow(
    "does not know yet what you may do",
  );
  expect(await counter.auth.verifyPin(CASHIER.id, CASHIER.pin)).toMatchObject({ ok: true });
  return { ...opened, counter };
}

test("an estimate that was made here is not billed again, nor at its first price, when the server goes once more", async () => {
  const { counter, cart } = await openCounter();
  await shop.unplug();
  const made = [
    await counter.billing.createOfflineEstimate(cart()),
    await counter.billing.createOfflineEstimate(cart()),
    await counter.billing.createOfflineEstimate(cart()),
  ];
  const [billed, changed, left] = made.map(({ id }) => id);
  await shop.plugIn();
  await expect.poll(async () => (await counter.device.sync()).sync.outbox.pending).toBe(0);
  const bill = await counter.ask("/api/v1/bills", {
    ...cart(),
    convertedFromEstimateId: billed,
    idempotencyKey: randomUUID(),
  });
  await counter.ask(`/api/v1/bills/${bill.id}/finalize`, {
    payments: [{ method: "cash", amount: bill.total }],
  });
  shop.state.shop.estimates.change(changed ?? "", { total: "77.00" });
  await counter.ask(`/api/v1/estimates/${changed}`);
  const held = new Map((await counter.db.estimates({ limit: 9 })).map((estimate) => [estimate.id, estimate]));
  expect(held.get(billed ?? "")?.convertedBillId).toBe(bill.id);
  expect(held.get(changed ?? "")).toMatchObject({ convertedBillId: null, changed: { total: "77.00" } });
  expect(held.get(left ?? "")).toMatchObject({ convertedBillId: null, deliveredAt: expect.any(String) });
});

test("who works by PIN is signed in on the server as soon as it answers, and the bills are theirs", async () => {
  const { counter, cart } = await openCashiersCounter();
  expect(counter.mirror.prepare("SELECT count(*) FROM device_tokens").pluck().get()).toBe(2);
  const { number } = await counter.billing.finalizeOffline(cart());
  await expect.poll(() => billsNamed(number.number)).toMatchObject([{ createdById: CASHIER.id }]);
  expect(await counter.auth.localSession()).toBeNull();
  expect(counter.pushed.filter(({ channel }) => channel === IPC_CHANNELS.authSessionChanged)).toHaveLength(1);
});

test("who comes by PIN in the morning finds the prices of that day at the counter", async () => {
  const { counter, pass } = await openCashiersCounter();
  const { lastCompletedAt } = (await counter.device.state()).sync;
  pass(12 * 60 * 60);
  await counter.ask("/api/v1/settings");
  await expect
    .poll(async () => (await counter.device.state()).sync.lastCompletedAt)
    .not.toBe(lastCompletedAt);
});

test("a bill counts for who made it, whoever is signed in when it arrives", async () => {
  const { counter, cart } = await openCashiersCounter();
  Object.assign(shop.switches, { answer: { status: 502 }, only: /device-session|\/sync\// });
  const { number } = await counter.billing.finalizeOffline(cart());
  await counter.auth.signOutLocal();
  await counter.signIn("owner");
  Object.assign(shop.switches, honestSwitches());
  await counter.device.sync();
  await expect.poll(() => billsNamed(number.number)).toMatchObject([{ createdById: CASHIER.id }]);
});

test("who works by PIN never acts on the server under the sign-in of the person before", async () => {
  const { counter, cart } = await openCashiersCounter();
  // The owner's sign-in of the day before is still on the disk.
  const { id } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  expect(shop.state.shop.bills.find(id).createdById).toBe(CASHIER.id);
});

test("bills wait for their own shop while somebody of another shop is signed in", async () => {
  const { counter, cart } = await openCounter();
  const other = openShop({ name: "Another shop", slug: "another" });
  shop.state.shops.set(other.id, other);
  onTestFinished(() => void shop.state.shops.delete(other.id));
  const [{ passwordHash } = { passwordHash: null }] = shop.state.people.all();
  const stranger = shop.state.people.put(newPerson({ name: "Zoya", username: "stranger", passwordHash }));
  joinShop(other, stranger.id, roleNamed(other, "Owner"), null);

  Object.assign(shop.switches, { answer: { status: 502 }, only: /POST .*\/sync\// });
  const { id, number } = await counter.billing.finalizeOffline(cart());
  // Its first try has been refused: still on its way, it would arrive as the owner's.
  await expect.poll(async () => (await counter.device.sync()).sync.phase).toBe("idle");
  await counter.signIn("stranger");
  Object.assign(shop.switches, honestSwitches());
  const { sync } = await counter.device.sync();
  expect(sync).toMatchObject({ phase: "error", outbox: { pending: 1, quarantined: 0 } });
  expect(sync.error).toContain("another shop");
  await expect(counter.billing.finalizeOffline(cart())).rejects.toThrow("does not know yet");

  await counter.signIn("owner");
  await expect.poll(() => billsNamed(number.number)).toMatchObject([{ id }]);
});

test("whoever was dismissed keeps neither rights nor a PIN at the counter", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn("cashier");
  const names = async () => (await counter.auth.listUsers()).map(({ name }) => name);
  await expect.poll(names).toContain(CASHIER.name);
  const { members } = shop.state.shop;
  members.change(CASHIER.id, { status: "inactive" });
  onTestFinished(() => void members.change(CASHIER.id, { status: "active" }));
  // The page asks every minute.
  await counter.ask("/api/v1/me");
  expect(await names()).not.toContain(CASHIER.name);
  await expect(counter.billing.finalizeOffline(cart())).rejects.toThrow("does not know yet");
  expect(await counter.auth.verifyPin(CASHIER.id, CASHIER.pin)).toMatchObject({ reason: "unknown-user" });
});

test("the first answer to the page after an outage brings what waits to the server", async () => {
  const { counter, cart, pass } = await openCounter();
  await shop.unplug();
  const { id, number } = await counter.billing.finalizeOffline(cart());
  await expect.poll(async () => (await counter.device.state()).sync.phase).toBe("error");
  await shop.plugIn();
  pass(10);
  await counter.ask("/api/v1/me");
  await expect.poll(() => billsNamed(number.number)).toMatchObject([{ id }]);
});

test("the first answer to the page brings what waits also when somebody works by PIN", async () => {
  const { counter, cart, pass } = await openCounter();
  await shop.unplug();
  expect(await counter.auth.verifyPin(seededId("person", 0), STAFF[0].pin)).toMatchObject({ ok: true });
  const { id, number } = await counter.billing.finalizeOffline(cart());
  await counter.device.sync();
  await shop.plugIn();
  pass(10);
  await counter.ask("/api/v1/branches");
  await expect.poll(() => billsNamed(number.number)).toMatchObject([{ id }]);
});

const FAILS_ONCE = { answer: { status: 500, code: "INTERNAL_ERROR" }, only: /POST .*sync\/bills/, times: 1 };

test("a bill that the server failed to take goes again with the first answer after its rest", async () => {
  const { counter, cart, pass } = await openCounter();
  Object.assign(shop.switches, FAILS_ONCE);
  const bill = await counter.billing.finalizeOffline(cart());
  await expect.poll(() => lastError(counter)).toBeTruthy();
  await counter.ask("/api/v1/me");
  await wait(300);
  expect(billsNamed(bill.number.number)).toHaveLength(0);
  // The server tells its time in whole seconds, and late: the counter's clock is behind by that.
  pass(40);
  await counter.ask("/api/v1/me");
  await expect.poll(() => billsNamed(bill.number.number)).toHaveLength(1);
});

test("a bill that the server takes brings those along that it failed to take", async () => {
  const { counter, cart } = await openCounter();
  Object.assign(shop.switches, FAILS_ONCE);
  const failed = await counter.billing.finalizeOffline(cart());
  await expect.poll(() => lastError(counter)).toBeTruthy();
  await counter.billing.finalizeOffline(cart());
  await expect.poll(() => billsNamed(failed.number.number)).toHaveLength(1);
});

test("the rights of a new person hold as soon as they have signed in", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn("viewer");
  const refusal = () => counter.billing.finalizeOffline(cart()).then(() => "none", String);
  await expect.poll(refusal).toContain("This account cannot make bills");
});

test("a counter that starts without the server knows the shop's own fields and salespeople, and a shop may forbid that", async () => {
  const { counter, restart } = await openCounter();
  const doctor = { key: "doctor", label: "Doctor", fieldType: "text", isRequired: true };
  const { id } = await counter.ask("/api/v1/settings/fields/bill/custom-fields", doctor);
  const person = await counter.ask("/api/v1/salespersons", { name: "Latha Menon", phone: "9845098450" });
  onTestFinished(() => void shop.state.shop.customFields.remove(id));
  const lists = [
    "/api/v1/settings/fields/bill/form-config",
    "/api/v1/salespersons?status=active&limit=50&search=lath",
  ];
  const kept = counter.mirror.prepare("SELECT group_concat(data) FROM kept_answers").pluck();
  const sync = async () => (await counter.device.sync()) && kept.get();
  await expect.poll(sync).toMatch(/Doctor.*Latha Menon/);
  await shop.unplug();
  onTestFinished(shop.plugIn);

  const next = await restart();
  const read = () => Promise.all(lists.map((path) => next.ask(path).catch(() => null)));
  expect(await read()).toEqual([null, null]);
  const [owner] = await next.auth.listUsers();
  await next.auth.verifyPin(owner?.id ?? "", STAFF[0].pin);
  const [fields, people] = await read();
  expect(fields.customFields).toEqual([expect.objectContaining(doctor)]);
  expect(people.items).toEqual([expect.objectContaining({ id: person.id })]);
  wipeMirrorData(next.mirror);
  expect(await read()).toEqual([null, null]);
});

test("what a customer takes on credit in an outage is owed at once, and once when the shop has it", async () => {
  const { counter, cart } = await openCounter();
  const [known] = await counter.db.customers({ limit: 1 });
  const id = known?.id ?? "";
  const owed = async () => Number((await counter.db.customer(id))?.duesBalance);
  const before = await owed();
  await shop.unplug();
  const buy = (paid: string) =>
    counter.billing.finalizeOffline(
      cart({ customerId: id, customerName: known?.name, payments: [{ method: "cash", amount: paid }] }),
    );
  const [first, second] = [await buy("1.00"), await buy("2.00")];
  const after = before + Number(first.totals.total) + Number(second.totals.total) - 3;
  expect(await owed()).toBeCloseTo(after);
  expect(Number((await counter.db.customers({ limit: 1 }))[0]?.duesBalance)).toBeCloseTo(after);
  await shop.plugIn();
  const waiting = async () => (await counter.device.sync()).sync.outbox.pending;
  await expect.poll(waiting).toBe(0);
  const unread = counter.mirror.prepare("SELECT count(*) FROM bills WHERE is_in_dues = 0").pluck();
  await expect.poll(() => unread.get()).toBe(0);
  expect(await owed()).toBeCloseTo(after);
});

test("a cashier who was dismissed sells nothing more, though he pulls the cable as soon as his sale is refused", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn(STAFF[2].username);
  await expect.poll(() => counter.billing.finalizeOffline(cart()).then(() => "sold", String)).toBe("sold");
  const { members } = shop.state.shop;
  const id = seededId("person", 2);
  members.change(id, { status: "inactive" });
  onTestFinished(() => void members.change(id, { status: "active" }));
  const sale = () => counter.billing.finalizeOffline(cart()).then(() => "sold", String);
  await expect(counter.ask("/api/v1/bills", cart())).rejects.toThrow("failed");
  await shop.unplug();
  onTestFinished(shop.plugIn);
  expect(await sale()).toContain("does not know yet what you may do here");
});

test("nor does one whose sales of an outage are refused when they arrive", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn(STAFF[2].username);
  const sale = () => counter.billing.finalizeOffline(cart()).then(() => "sold", String);
  await expect.poll(sale).toBe("sold");
  await shop.unplug();
  expect(await sale()).toBe("sold");
  const { members } = shop.state.shop;
  const id = seededId("person", 2);
  members.change(id, { status: "inactive" });
  onTestFinished(() => void members.change(id, { status: "active" }));
  await shop.plugIn();
  await counter.device.sync();
  await expect.poll(sale).toContain("does not know yet what you may do here");
});

test("nothing is sold at a branch that was closed, with the server or without it", async () => {
  const { counter, cart } = await openCounter();
  const { branches } = shop.state.shop;
  const { branchId } = await counter.device.state();
  const { name } = branches.change(branchId ?? "", { isActive: false });
  onTestFinished(() => void branches.change(branchId ?? "", { isActive: true }));
  await counter.device.sync();
  const sale = () => counter.billing.finalizeOffline(cart()).then(() => "sold", String);
  await expect.poll(sale).toContain(`${name}, the branch of this counter, has been closed.`);
});

test("who is refused a sale at a branch that has just been closed sells nothing without the server either", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn(STAFF[2].username);
  const sale = () => counter.billing.finalizeOffline(cart()).then(() => "sold", String);
  await expect.poll(sale).toBe("sold");
  const { branches } = shop.state.shop;
  const { branchId } = await counter.device.state();
  branches.change(branchId ?? "", { isActive: false });
  onTestFinished(() => void branches.change(branchId ?? "", { isActive: true }));
  await expect(counter.ask("/api/v1/bills", cart())).rejects.toThrow("failed");
  expect(await sale()).toContain("the branch of this counter, has been closed");
});

test("nor does one who may not work at counters any more", async () => {
  const { counter, cart } = await openCounter();
  await counter.signIn(STAFF[2].username);
  const sale = () => counter.billing.finalizeOffline(cart()).then(() => "sold", String);
  await expect.poll(sale).toBe("sold");
  const { members } = shop.state.shop;
  const { id, platformAccess } = members.find(seededId("person", 2));
  members.change(id, { platformAccess: { ...platformAccess, desktop: false } });
  onTestFinished(() => void members.change(id, { platformAccess }));
  await expect(counter.ask("/api/v1/bills", cart())).rejects.toThrow("failed");
  expect(await sale()).toContain("does not know yet what you may do here");
});

test("a shop that allows no offline copy is not pulled again and again, and waiting bills still arrive", async () => {
  const { counter, cart } = await openCounter();
  const { settings } = shop.state.shop;
  const security = settings.all().find(({ key }) => key === "security");
  const store = (offlineAccessEnabled: boolean) =>
    settings.put({
      id: "security",
      ...security,
      key: "security",
      value: { ...SECURITY_SETTINGS_DEFAULTS, offlineAccessEnabled },
    });
  onTestFinished(() => void store(true));
  Object.assign(shop.switches, { answer: { status: 502 }, only: /POST .*\/sync\// });
  const { id, number } = await counter.billing.finalizeOffline(cart());
  store(false);
  await counter.device.sync();
  const held = () =>
    counter.mirror.prepare("SELECT (SELECT count(*) FROM items), (SELECT count(*) FROM bills)").raw().get();
  expect(held()).toEqual([0, 1]);

  Object.assign(shop.switches, honestSwitches());
  counter.pushed.length = 0;
  expect((await counter.device.sync()).sync).toMatchObject({ phase: "idle", outbox: { pending: 0 } });
  const tables = counter.pushed.map(({ payload }) => (payload as DeviceState).sync.table);
  expect([...new Set(tables)]).toEqual(["templates", "series", "settings", "branches"]);
  expect(held()).toEqual([0, 0]);
  expect(billsNamed(number.number)).toMatchObject([{ id }]);

  // Who says which server is the shop's stays known, and whoever has left does not.
  await counter.ask("/api/v1/me");
  const managers = counter.mirror.prepare("SELECT name FROM managers").pluck();
  const { tenantId } = await counter.device.state();
  counter.mirror
    .prepare("INSERT INTO managers (id, tenant_id, name) VALUES ('x', ?, 'Installer')")
    .run(tenantId);
  expect(managers.all()).toHaveLength(2);
  await counter.device.sync();
  await expect.poll(() => managers.all()).toEqual([STAFF[0].name]);

  // The counter hears nothing of the settings while somebody works there who may not read them.
  const { roles } = shop.state.shop;
  const viewer = roleNamed(shop.state.shop, "Viewer");
  const { permissionKeys } = roles.find(viewer);
  onTestFinished(() => void roles.change(viewer, { permissionKeys }));
  roles.change(viewer, { permissionKeys: permissionKeys.filter((key) => key !== "settings.view") });
  await counter.signIn("viewer");
  await counter.device.sync();
  expect(held()).toEqual([0, 0]);
});

test.each([
  ["", "honest", ["000001", "000002"]],
  [", also when its number never arrived", "lost-reply", [undefined, "000002"]],
] as const)(
  "where online bills carry the counter's code, an outage goes on behind the last%s",
  async (_, answer, numbers) => {
    const { counter, cart } = await openCounter();
    const { branches } = shop.state.shop;
    const branchId = (await counter.device.state()).branchId ?? "";
    branches.change(branchId, { numberMode: "counter_always" });
    onTestFinished(() => void branches.change(branchId, { numberMode: "counter_offline" }));
    await counter.device.sync();
    const { id, total } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
    const payments = [{ method: "cash", amount: total }];
    Object.assign(shop.switches, { answer, only: /finalize/ });
    const online = await counter
      .ask(`/api/v1/bills/${id}/finalize`, { payments, idempotencyKey: randomUUID() })
      .catch(() => null);
    await shop.unplug();
    const { number } = await counter.billing.finalizeOffline(cart());
    await shop.plugIn();
    expect([online?.billNumber, number.number].map((text) => text?.slice(-6))).toEqual(numbers);
    await expect.poll(() => billsAfterSync(counter, number.number)).toHaveLength(1);
  },
);

test("the office has just changed to numbers by counter, and one bill is made here while the server numbers another", async () => {
  const { counter, cart } = await openCounter();
  const { id, total } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  const { branches } = shop.state.shop;
  const branchId = (await counter.device.state()).branchId ?? "";
  branches.change(branchId, { numberMode: "counter_always" });
  onTestFinished(() => void branches.change(branchId, { numberMode: "counter_offline" }));
  const { wait: others, letGo } = heldBack();
  Object.assign(shop.switches, { answer: { after: others }, only: /finalize/ });
  const payments = [{ method: "cash", amount: total }];
  const online = counter.ask(`/api/v1/bills/${id}/finalize`, { payments, idempotencyKey: randomUUID() });
  await wait(200);
  const { number } = await counter.billing.finalizeOffline(cart());
  letGo();
  expect((await online).billNumber).not.toBe(number.number);
  await expect.poll(() => billsAfterSync(counter, number.number)).toHaveLength(1);
});

test("while the bills of an outage still arrive, the next one under the counter's letter is made at once, behind them", async () => {
  const { counter, cart } = await openCounter();
  const { branches } = shop.state.shop;
  const branchId = (await counter.device.state()).branchId ?? "";
  branches.change(branchId, { numberMode: "counter_always" });
  onTestFinished(() => void branches.change(branchId, { numberMode: "counter_offline" }));
  await counter.device.sync();
  await shop.unplug();
  const waiting = [
    await counter.billing.finalizeOffline(cart()),
    await counter.billing.finalizeOffline(cart()),
  ];
  const { wait: arrival, letGo } = heldBack();
  Object.assign(shop.switches, { answer: { after: arrival }, only: /sync\/bills/ });
  await shop.plugIn();
  const startedAt = performance.now();
  // The first request may go by a connection from before.
  const ask = () => counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  await expect(ask()).rejects.toThrow("failed");
  expect(performance.now() - startedAt).toBeLessThan(4_500);
  const next = await counter.billing.finalizeOffline(cart());
  const [, second] = waiting.map(({ number }) => number.seq);
  expect(next.number.seq).toBe((second ?? 0) + 1);
  letGo();
  await expect.poll(() => billsAfterSync(counter, next.number.number)).toHaveLength(1);
});

test("a counter that the office has renamed says so on its sign-in screen", async () => {
  const { counter } = await openCounter();
  const { deviceId } = await counter.device.state();
  shop.state.shop.devices.change(deviceId ?? "", { displayName: "Beside the door" });
  await counter.device.sync();
  const name = async () => (await counter.auth.counterContext()).displayName;
  await expect.poll(name).toBe("Beside the door");
});

test("a bill that was issued a moment before the outage is found without the server", async () => {
  const { counter, cart } = await openCounter();
  const { id, total } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  const payments = [{ method: "cash", amount: total }];
  const { billNumber } = await counter.ask(`/api/v1/bills/${id}/finalize`, { payments });
  const found = () => counter.db.bills({ search: billNumber, limit: 1 });
  await expect.poll(found).toMatchObject([{ id, total }]);
});

test("whoever may not read how the branch numbers uses up none of the counter's own numbers", async () => {
  const { counter, cart } = await openCounter();
  Object.assign(shop.switches, { answer: { status: 403, code: "FORBIDDEN" }, only: /\/sync\/branches/ });
  const { id, total } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  const payments = [{ method: "cash", amount: total }];
  await counter.ask(`/api/v1/bills/${id}/finalize`, { payments, idempotencyKey: randomUUID() });
  const next = "SELECT next_seq FROM local_series WHERE document_type = 'invoice'";
  await expect.poll(() => counter.mirror.prepare(next).pluck().get()).toBe(1);
});

test("a bill of a series that the shop has deleted says which one is missing, and arrives when it is there again", async () => {
  const { counter, cart } = await openCounter();
  const { invoiceSeries } = shop.state.shop;
  const branchId = (await counter.device.state()).branchId ?? "";
  const own = { branchId, prefix: "EL", name: "Electronics", isDefault: false, retired: false };
  const series = await counter.ask("/api/v1/invoice-series", own);
  onTestFinished(() => {
    for (const { id } of invoiceSeries.all()) invoiceSeries.remove(id);
  });
  await counter.device.sync();
  await shop.unplug();
  const { number } = await counter.billing.finalizeOffline(cart({ invoiceSeriesId: series.id }));
  invoiceSeries.remove(series.id);
  await shop.plugIn();
  const { sync } = await counter.device.sync();
  const reason = expect.stringContaining("“EL” was deleted. Add it again");
  expect(sync.outbox).toMatchObject({ quarantined: 1, setAside: [{ number: number.number, reason }] });

  await counter.ask("/api/v1/invoice-series", own);
  await counter.device.sync();
  expect(billsNamed(number.number)).toHaveLength(1);
});

test("a counter that was switched off hears so from the first refused sale, and delivers what it holds", async () => {
  const { counter, cart } = await openCounter();
  const { id, total } = await counter.ask("/api/v1/bills", { ...cart(), idempotencyKey: randomUUID() });
  await shop.unplug();
  const { number } = await counter.billing.finalizeOffline(cart());
  const { deviceId } = await counter.device.state();
  shop.state.shop.devices.change(deviceId ?? "", { status: "revoked" });
  await shop.plugIn();
  const payment = { payments: [{ method: "cash", amount: total }], idempotencyKey: randomUUID() };
  // The server first shows that it is the shop's own; until then nothing is sold there.
  const refusedSale = async () => {
    await expect(counter.ask(`/api/v1/bills/${id}/finalize`, payment)).rejects.toThrow();
    return (await counter.device.state()).activateAgain;
  };
  await expect.poll(refusedSale).toBe("revoked");
  await expect(counter.billing.finalizeOffline(cart())).rejects.toThrow("This counter has been switched off");
  await expect.poll(() => billsAfterSync(counter, number.number)).toHaveLength(1);
});

test.each([400, -400])(
  "a clock %d days off dates nothing, lets the staff in, and is named once",
  async (days) => {
    const { counter, cart, today, setWrong, plug } = await openCounter();
    await counter.ask("/api/v1/me");
    setWrong(days);
    await counter.device.sync();
    plug(false);
    await shop.unplug();
    onTestFinished(() => shop.plugIn());
    await expect(counter.billing.createOfflineEstimate(cart())).rejects.toThrow(
      `the shop's server ${formatDayMonthYear(today)}`,
    );
    expect(await counter.billing.createOfflineEstimate(cart())).toMatchObject({ estimateDate: today });
    expect(await counter.billing.finalizeOffline(cart())).toMatchObject({ invoiceDate: today });
    expect((await counter.device.state()).clockAheadMs).toBeCloseTo(-days * 86_400_000, -4);
    expect(await counter.auth.verifyPin(seededId("person", 0), STAFF[0].pin)).toMatchObject({ ok: true });
  },
);
