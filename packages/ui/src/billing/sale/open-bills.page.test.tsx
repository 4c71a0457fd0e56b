import { useQueryClient } from "@tanstack/react-query";
import type { ReactNode } from "react";
import { MemoryRouter, useLocation, useNavigate } from "react-router";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { page } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { type SettingsBundle, settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { useEstimate } from "#ui/data/estimates.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { plainUnit, rice } from "../lines/cart.fixture.ts";
import { blankCharge } from "../lines/charges.ts";
import { blankCartLine, cartLineFromItem, mergeItemIntoCart } from "../lines/line.ts";
import { useDocumentIntoCounter } from "../opening/use-links.ts";
import { blankBillParty, typedBuyer } from "./buyer.ts";
import { openBillsKey, readOpenBills } from "./kept-open-bills.ts";
import { type BillContent, billLabel, newBill } from "./open-bill.ts";
import { billsInStrip, openBills } from "./store.ts";
import { useOpenBill } from "./use-open-bill.ts";
import { usePriceTierOf } from "./use-price-tier.ts";

let shop = 0;
const tenant = () => `shop-${shop}`;
const strip = () => billsInStrip(openBills.getState());
const goods = () => strip().map((bill) => bill.lines.map((line) => `${line.quantity} ${line.name}`).join());
const front = () => openBills.frontOn("pos");
const position = () => strip().findIndex(({ id }) => id === front()?.id);

const session = { user: { name: "Ravi" }, permissions: [], modules: {}, branchIds: [] };
const anil = { id: "c1", name: "Anil", phone: null, balanceDue: "50.00" } as CustomerWithBalanceResponse;
const onFile = { kind: "on file", record: anil, shipping: null } as const;
const kilo = plainUnit({ unitId: "kg", code: "kg", isPrimary: true });
const gram = plainUnit({ unitId: "g", code: "gram", factorToPrimary: "0.001" });
const dal = {
  ...rice,
  id: "dal",
  name: "Dal",
  unitId: "kg",
  uom: "kg",
  sellableUnits: [kilo, gram],
  mrp: null,
};
const line = {
  id: "l1",
  itemId: "dal",
  itemName: "Dal",
  quantity: "250",
  unitPrice: "0.16",
  unitId: "g",
  unitFactor: "0.001",
  uom: "gram",
  gstRate: "18",
  gstType: "inclusive",
  discountAmount: "0.00",
  customFields: [],
};
const document = {
  id: "old",
  discountAmount: "5.00",
  customerId: null,
  charges: [],
  customFields: [],
  items: [line],
};
const estimate = {
  ...document,
  id: "quote",
  estimateNumber: "EST-1",
  customerName: "Walk-in",
  salespersonId: "s1",
  estimateDate: "2026-06-12",
  validUntil: "2026-06-30",
  notes: "By Friday",
  terms: "Net 7",
  charges: [{ id: "c1", label: "Delivery", amount: "50.00", gstRate: "18" }],
};
const replies: Record<string, () => unknown> = {
  "/api/v1/me": () => ({ ...session, tenantId: tenant() }),
  "/api/v1/customers/c1": () => anil,
  "/api/v1/bills/old": () => document,
  "/api/v1/estimates/quote": () => estimate,
  "/api/v1/inventory/items": () => ({ items: [dal], nextCursor: null }),
};

beforeEach(() => {
  shop += 1;
  openBills.adoptTenant(tenant());
  apiConfig.fetch = async (input) => {
    const data = replies[new URL(String(input), location.href).pathname]?.();
    return Response.json({ success: data !== undefined, data });
  };
});
/** What the next start of the page would find. */
function restart() {
  openBills.flush();
  const saved = tenant();
  openBills.adoptTenant("another shop");
  openBills.adoptTenant(saved);
}

const named = (name: string): Partial<BillContent> => ({ lines: [{ ...cartLineFromItem(rice), name }] });
const issued = { kind: "issued", id: "e", number: "INV-1", taxPolicy: "none", pointsDiscount: "0" } as const;

test("every bill is there after a restart, on its own screen, and nothing that is not worth keeping", () => {
  const buyer = typedBuyer({ name: "Meera" });
  openBills.open({ ...named("Tea"), buyer });
  openBills.open(named("Milk"));
  openBills.open({ ...named("Sugar"), note: "Fragile" }, "quick");
  openBills.add("pos", { lines: [blankCartLine()], charges: [blankCharge()] });
  const sent = { billId: "b1", isIssuing: true };
  openBills.patch(front()?.id ?? "", { sent });
  openBills.patch(strip()[0]?.id ?? "", { sent });
  restart();
  expect([goods(), position()]).toEqual([["1 Tea", "1 Sugar", "1 Milk"], 0]);
  expect(front()).toMatchObject({ buyer, sent });
  expect(openBills.frontOn("quick")).toMatchObject({ note: "Fragile" });

  for (const { id } of strip()) openBills.clear(id);
  openBills.flush();
  expect(localStorage.getItem(openBillsKey(tenant()))).toBeNull();
});

test("a long bill comes back as it was left, though a scan writes only what it has changed", () => {
  const wholeKey = openBillsKey(tenant());
  const read = (key: string) => localStorage.getItem(key) ?? "";
  const id = openBills.open({ lines: Array.from({ length: 100 }, () => cartLineFromItem(rice)) }) ?? "";
  openBills.flush();
  const whole = read(wholeKey);
  const changes: string[] = [];
  for (let scanned = 0; scanned < 100; scanned += 1) {
    openBills.patch(id, ({ lines }) => ({
      lines: lines.map((line, place) => (place === scanned ? { ...line, quantity: `${scanned}` } : line)),
    }));
    openBills.flush();
    changes.push(read(`${wholeKey}.changes`));
    if (scanned === 0) expect(read(wholeKey)).toBe(whole);
  }
  const left = openBills.find(id);
  restart();
  expect(openBills.find(id)).toEqual(left);

  // The power may go between two writes: changes to an earlier text count for nothing.
  localStorage.setItem(wholeKey, whole);
  localStorage.setItem(`${wholeKey}.changes`, changes.at(-1) ?? "");
  expect(readOpenBills(tenant())[0]?.lines.every(({ quantity }) => quantity === "1")).toBe(true);
});

test("bills of half a day ago stay away, and what an earlier version kept is understood", () => {
  const hours = (count: number) => Date.now() - count * 3_600_000;
  const lines = [cartLineFromItem(rice)];
  const { hsnCode: _, ...earlierLine } = cartLineFromItem(rice);
  const { gstin: __, shipping, ...earlierParty } = blankBillParty;
  const { area: ___, ...earlierAddress } = shipping;
  const { email: ____, ...earlierCustomer } = anil;
  const kept = [
    { ...newBill(), id: "young", lines, createdAt: hours(11.9) },
    { ...newBill(), lines, createdAt: hours(12) },
    { ...newBill(), lines: [{ name: 4 }] },
    {
      id: "bare",
      createdAt: hours(1),
      lines: [earlierLine],
      buyer: { kind: "on file", record: earlierCustomer },
    },
    {
      id: "walk-in",
      createdAt: hours(1),
      lines,
      buyer: { kind: "typed", party: { ...earlierParty, name: "Meera", shipping: earlierAddress } },
    },
    "nonsense",
  ];
  const key = openBillsKey("torn");
  localStorage.setItem(key, JSON.stringify(kept));
  expect(readOpenBills("torn")).toMatchObject([
    { id: "young", saved: null },
    {
      id: "bare",
      charges: [],
      buyer: { ...onFile, record: { ...anil, email: expect.anything() } },
      saved: null,
      lines: [{ hsnCode: null }],
    },
    { buyer: typedBuyer({ name: "Meera" }) },
  ]);
  localStorage.setItem(key, "{");
  expect(readOpenBills("torn")).toEqual([]);
});

test("a bill is as old as its first goods, however long it stood there empty", () => {
  const id = front()?.id ?? "";
  openBills.patch(id, { createdAt: Date.now() - 13 * 3_600_000 });
  openBills.patch(id, named("Tea"));
  restart();
  expect(goods()).toEqual(["1 Tea"]);
});

test("closing a bill shows its neighbour, and there is always one", () => {
  for (let count = 0; count < 4; count++) openBills.add("pos");
  const close = (index: number) => openBills.close(strip()[index]?.id ?? "");
  openBills.show(strip()[2]?.id ?? "");
  close(2);
  expect([strip().length, position()]).toEqual([4, 1]);
  openBills.show(strip()[0]?.id ?? "");
  close(0);
  expect([strip().length, position()]).toEqual([3, 0]);
  for (let count = 0; count < 5; count++) close(0);
  expect([strip().length, position()]).toEqual([1, 0]);
});

test("a customer who was interrupted is back in front, unless the next one has begun", () => {
  const lines = [cartLineFromItem(dal)];
  const refused = [openBills.add("quick", { lines }) ?? "", openBills.add("quick", { lines }) ?? ""];
  const interrupted = openBills.add("quick", { lines });
  for (const id of refused) {
    openBills.showBetween(id);
    expect(openBills.frontOn("quick")?.id).toBe(id);
    if (id === refused[1]) openBills.stepAside(id);
    openBills.clear(id);
    expect(openBills.frontOn("quick")?.id === interrupted).toBe(id === refused[0]);
  }
});

test("who waits on Quick Bill is back when a document that was opened in between has ended, and not after a sale", () => {
  const waiting = openBills.open(named("Tea"), "quick");
  const openDraft = () =>
    openBills.open({ ...named("Milk"), saved: { kind: "draft", id: "d1", number: "D-1" } }, "quick");
  openDraft();
  // Read anew, it is put there once more.
  openBills.clear(openDraft() ?? "");
  expect(openBills.frontOn("quick")?.id).toBe(waiting);

  const next = openBills.begin("quick") ?? "";
  openBills.patch(next, named("Salt"));
  openBills.clear(next);
  expect(openBills.frontOn("quick")?.lines).toEqual([]);
  openBills.exchange(waiting ?? "");
  expect(openBills.getState().bills.filter(({ screen }) => screen === "quick")).toHaveLength(1);
});

test("an issued invoice that is being corrected never comes to the front by itself", () => {
  openBills.open({ ...named("Tea"), saved: issued });
  const next = openBills.begin("pos");
  openBills.close(next ?? "");
  expect(goods()).toEqual(["1 Tea", ""]);
  expect(front()?.saved).toBeNull();
});

test("a bill is named by its document or its state, and by its buyer or its goods", () => {
  const bill = newBill("pos", named("Tea"));
  const names = [
    billLabel(newBill(), true),
    billLabel(bill, false),
    billLabel({ ...bill, buyer: typedBuyer({ name: "Meera" }) }, false),
    billLabel({ ...bill, buyer: onFile, saved: { kind: "draft", id: "d", number: "D-4" } }, false),
  ];
  expect(names).toEqual(["Draft · Walk-in", "On Hold · Tea", "On Hold · Meera", "D-4 · Anil"]);
});

test("a saved document opens once: what was typed into it stays, and what nobody touched is as fresh as the server", () => {
  const draft = (change: Partial<BillContent>) =>
    openBills.open({ ...change, saved: { kind: "draft", id: "d1", number: "D-1" } });
  openBills.open(named("Tea"));
  const first = draft(named("Old"));
  openBills.show(strip()[0]?.id ?? "");
  const second = draft(named("New"));
  expect([goods(), position(), first === second]).toEqual([["1 Tea", "1 New"], 1, false]);
  openBills.patch(second ?? "", named("Typed"));
  expect([draft(named("Newer")), goods()]).toEqual([second, ["1 Tea", "1 Typed"]]);
});

test("with twelve bills open there is no thirteenth", () => {
  for (let count = 1; count <= 12; count++)
    openBills.open(named(`Bill ${count}`), count % 2 ? "pos" : "quick");
  expect([openBills.open(named("One more")), openBills.begin("invoice")]).toEqual([null, expect.any(String)]);
  expect(goods()).toHaveLength(12);
  // An empty one in the strip is the new one.
  openBills.close(strip()[3]?.id ?? "");
  const empty = openBills.add("pos");
  openBills.show(strip()[0]?.id ?? "");
  expect(openBills.begin("pos")).not.toBeNull();
  expect([goods().length, front()?.lines, openBills.find(empty ?? "")]).toEqual([12, [], undefined]);
  openBills.close(front()?.id ?? "");
  expect(openBills.open(named("One more"))).not.toBeNull();
  // Every screen has a bill of its own all the same.
  openBills.patch(openBills.frontOn("invoice")?.id ?? "", named("On paper"));
  restart();
  expect(goods()).toHaveLength(13);
});

test("a bill goes to another screen without the one that waits there, and an empty one stays", () => {
  openBills.open(named("Sugar"), "invoice");
  const tea = openBills.open(named("Tea")) ?? "";
  openBills.move(tea, "invoice");
  expect(openBills.frontOn("invoice")?.id).toBe(tea);
  expect(goods()).toContain("1 Sugar");
  openBills.move(front()?.id ?? "", "invoice");
  expect(openBills.frontOn("invoice")?.id).toBe(tea);
});

let place: ReturnType<typeof useLocation>;

function Place({ children }: { children: ReactNode }) {
  place = useLocation();
  return children;
}

const at = (entry: string, settings?: SettingsBundle, platform = testPlatform()) => {
  const Platform = onPlatform(platform, settings);
  return ({ children }: { children: ReactNode }) => (
    <MemoryRouter initialEntries={[entry]}>
      <Platform>
        <ToastProvider>
          <Place>{children}</Place>
        </ToastProvider>
      </Platform>
    </MemoryRouter>
  );
};

test("what is still on its way reaches the bill it was meant for", async () => {
  const { result } = await renderHook(() => useOpenBill("pos"), { wrapper: at("/billing") });
  const { setLines, setCustomer, setRedeemPoints } = result.current;
  setCustomer(anil);
  setRedeemPoints(40);
  setCustomer(anil);
  expect(strip()[0]).toMatchObject({ redeemPoints: 40, buyer: { kind: "on file", record: { id: "c1" } } });
  expect(strip()[0]?.buyer).not.toHaveProperty("record.balanceDue");
  await expect.poll(() => result.current.customer?.balanceDue).toBe("50.00");

  openBills.add("pos");
  setLines((lines) => mergeItemIntoCart(lines, rice));
  setLines((lines) => mergeItemIntoCart(lines, rice));
  expect(goods()).toEqual(["2 Rice", ""]);
});

test("a customer made at the counter, whom the server had already, owes on the bill what he owes", async () => {
  onTestFinished(() => void delete replies["/api/v1/customers/made-here"]);
  replies["/api/v1/customers/made-here"] = () => anil;
  const { result } = await renderHook(() => useOpenBill("pos"), { wrapper: at("/billing") });
  result.current.setCustomer({ ...anil, id: "made-here", balanceDue: "0.00" });
  await expect.poll(() => result.current.customer?.balanceDue).toBe("50.00");
});

test("a bill keeps to one price list, whatever the office makes the usual one, until the cashier changes it", async () => {
  const item = { ...rice, tierPrices: [{ tierId: "wholesale", price: "95.00" }] };
  const tea = { ...item, id: "tea", name: "Tea" };
  const usual = (usualId: string) => () =>
    ["retail", "wholesale"].map((id) => ({ id, name: id, isDefault: id === usualId }));
  replies["/api/v1/price-tiers"] = usual("retail");
  onTestFinished(() => {
    delete replies["/api/v1/price-tiers"];
  });
  const { result } = await renderHook(
    () => ({
      bill: useOpenBill("pos"),
      shopTierId: usePriceTierOf()({ priceTierId: "", customer: null }).usualId,
      cache: useQueryClient(),
    }),
    { wrapper: at("/billing") },
  );
  const add = (goods: typeof item) => {
    const { setLines, tierNow } = result.current.bill;
    setLines((lines) => mergeItemIntoCart(lines, goods, "1", { tier: tierNow() }));
  };
  const prices = () => front()?.lines.map(({ unitPrice }) => unitPrice);
  const inForce = () => result.current.bill.usualTierId;

  await expect.poll(inForce).toBe("retail");
  add(item);
  replies["/api/v1/price-tiers"] = usual("wholesale");
  await result.current.cache.invalidateQueries();
  await expect.poll(() => result.current.shopTierId).toBe("wholesale");
  add(tea);
  result.current.bill.setCustomer(anil);
  expect([prices(), inForce()]).toEqual([["100.00", "100.00"], "retail"]);
  result.current.bill.setPriceTierId("wholesale");
  expect(prices()).toEqual(["95.00", "95.00"]);

  result.current.bill.clear();
  await expect.poll(inForce).toBe("wholesale");
  add(item);
  expect(prices()).toEqual(["95.00"]);
});

test("the link to copy an old bill copies it once, in its unit", async () => {
  openBills.open(named("Tea"));
  await renderHook(useDocumentIntoCounter, { wrapper: at("/billing?duplicate=old&x=1") });
  await expect.poll(() => place.search).toBe("?x=1");
  expect(goods()).toEqual(["1 Tea", "250 Dal"]);
  expect(front()).toMatchObject({
    cartDiscount: "5.00",
    discountType: "flat",
    // Nobody here may charge another price than the shop's own.
    lines: [{ unitId: "g", unitPrice: "0.10" }],
    saved: null,
  });
});

test.each([
  [
    "its prices, for whoever may set prices",
    { allowLinePriceEdit: true },
    { cartDiscount: "5.00", lines: [{ unitPrice: "0.16", discountValue: "25" }] },
  ],
  [
    "no discount, where the shop gives none",
    { allowDiscounting: false },
    { cartDiscount: "0", lines: [{ unitPrice: "0.10", discountValue: "" }] },
  ],
])("the copy of an old bill takes over %s", async (_, billing, copy) => {
  const former = { ...replies };
  onTestFinished(() => void Object.assign(replies, former));
  const permissions = ["billing.price.edit"];
  replies["/api/v1/me"] = () => ({ ...session, tenantId: tenant(), permissions });
  replies["/api/v1/bills/old"] = () => ({ ...document, items: [{ ...line, discountAmount: "10.00" }] });
  const wrapper = at("/billing?duplicate=old", settingsBundleFrom({ billing }, ""));
  await renderHook(useDocumentIntoCounter, { wrapper });
  await expect.poll(goods).toEqual(["250 Dal"]);
  expect(front()).toMatchObject(copy);
});

test("an estimate that is opened to change it loses nothing of what it says", async () => {
  await renderHook(useDocumentIntoCounter, { wrapper: at("/billing?editEstimate=quote&type=estimate") });
  await expect.poll(goods).toEqual(["250 Dal"]);
  expect(front()).toMatchObject({
    docType: "estimate",
    lines: [{ unitId: "g", uom: "gram", unitPrice: "0.16" }],
    buyer: { kind: "typed", party: { name: "" } },
    salespersonId: "s1",
    charges: [{ label: "Delivery", amount: "50.00", gstRate: "18" }],
    saved: { kind: "estimate", id: "quote", number: "EST-1" },
    note: "By Friday",
    terms: "Net 7",
    documentDate: "2026-06-12",
    dueDate: "2026-06-30",
  });
  await expect.poll(() => place.search).toBe("");
});

test("an estimate in a unit that its item has no longer is not billed in another", async () => {
  const reply = replies["/api/v1/inventory/items"];
  replies["/api/v1/inventory/items"] = () => ({
    items: [{ ...dal, sellableUnits: [kilo] }],
    nextCursor: null,
  });
  await renderHook(useDocumentIntoCounter, { wrapper: at("/billing?convert=quote") });
  await expect.element(page.getByText("Dal is no longer sold in")).toBeVisible();
  expect(goods()).toEqual([""]);
  if (reply) replies["/api/v1/inventory/items"] = reply;
});

test("an estimate that is billed already is not billed again", async () => {
  const former = replies["/api/v1/estimates/quote"];
  onTestFinished(() => void Object.assign(replies, { "/api/v1/estimates/quote": former }));
  replies["/api/v1/estimates/quote"] = () => ({ ...estimate, status: "converted", convertedBillId: "b1" });
  await renderHook(useDocumentIntoCounter, { wrapper: at("/billing?convert=quote") });
  await expect.element(page.getByText("Already billed")).toBeVisible();
  expect(goods()).toEqual([""]);
});

test("a billed estimate keeps what was agreed on, also when its customer is no longer in the shop's records", async () => {
  const former = replies["/api/v1/estimates/quote"];
  onTestFinished(() => void Object.assign(replies, { "/api/v1/estimates/quote": former }));
  const { fetch } = apiConfig;
  const gone = { code: "NOT_FOUND", message: "That customer was not found" };
  apiConfig.fetch = async (input, init) =>
    String(input).includes("/customers/c9")
      ? Response.json({ success: false, error: gone }, { status: 404 })
      : fetch(input, init);
  replies["/api/v1/estimates/quote"] = () => ({ ...estimate, customerId: "c9", customerName: "Ravi" });
  await renderHook(useDocumentIntoCounter, { wrapper: at("/billing?convert=quote") });
  await expect.poll(goods).toEqual(["250 Dal"]);
  const buyer = { kind: "typed", party: { name: "Ravi" } };
  expect(front()).toMatchObject({ note: "By Friday", terms: "Net 7", buyer });
});

test("in an outage an estimate is billed as it stood on the screen", async () => {
  const { result } = await renderHook(
    () => {
      useDocumentIntoCounter();
      return { seen: useEstimate("quote").data, navigate: useNavigate() };
    },
    { wrapper: at("/billing") },
  );
  await expect.poll(() => result.current.seen).toBeDefined();
  const reply = replies["/api/v1/estimates/quote"];
  replies["/api/v1/estimates/quote"] = () => {
    throw new TypeError("Failed to fetch");
  };
  void result.current.navigate("/billing?convert=quote");
  await expect.poll(goods).toEqual(["250 Dal"]);
  if (reply) replies["/api/v1/estimates/quote"] = reply;
});

test("in an outage an estimate is billed to its customer as the counter knows him", async () => {
  const former = { ...replies };
  onTestFinished(() => void Object.assign(replies, former));
  const away = () => {
    throw new TypeError("Failed to fetch");
  };
  const copy = {
    ...anil,
    duesBalance: "70.00",
    defaultPriceTierId: "wholesale",
    defaultPaymentMode: "credit",
  };
  const db = { customer: async () => copy, priceTiers: async () => [] } as never;
  replies["/api/v1/estimates/quote"] = () => ({ ...estimate, customerId: "c1", customerName: "Anil" });
  replies["/api/v1/customers/c1"] = away;
  const { result } = await renderHook(
    () => {
      useDocumentIntoCounter();
      return useOpenBill("pos").customer;
    },
    { wrapper: at("/billing?convert=quote", undefined, testPlatform({ db })) },
  );
  await expect.poll(goods).toEqual(["250 Dal"]);
  // His prices, and on account as always.
  const kept = { defaultPriceTierId: "wholesale", defaultPaymentMode: "credit" };
  expect(front()?.buyer).toMatchObject({ kind: "on file", record: kept });
  await expect.poll(() => result.current).toMatchObject({ ...kept, balanceDue: "70.00" });
});
