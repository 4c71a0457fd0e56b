/*
 * Runs the shared store of open bills together with its copy in localStorage, the hooks that bring
 * bills in through navigation, and fixed server replies. The store lives as long as the module, so
 * each test first adopts a shop with a new number and thereby a storage key of its own. Hook tests
 * render inside a memory router and poll, since bills and customer data arrive after the first
 * render. Results are read straight from the store as texts and positions.
 */
import type { ReactNode } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { afterEach, beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { renderHook } from "vitest-browser-react";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { apiConfig } from "#ui/api/client.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { rice } from "../cart/cart.fixture.ts";
import { blankCharge } from "../cart/charges.ts";
import { blankCartLine, cartLineFromItem, mergeItemIntoCart } from "../cart/line.ts";
import { type BillHandoff, handoffNavState, newBillNavState } from "../handoff/handoff.ts";
import { usePosArrival } from "../handoff/use-handoff.ts";
import { useDuplicateIntoCounter, useEstimateIntoCounter } from "../handoff/use-links.ts";
import { billTabLabel, newBillTab } from "./bill-tab.ts";
import { billTabsStorageKey, loadSavedBillTabs } from "./saved-tabs.ts";
import { billTabsStore } from "./store.ts";
import { useActiveBillTab } from "./use-active-bill-tab.ts";

let shop = 0;
const tenant = () => `shop-${shop}`;
const open = () => billTabsStore.getState();
/**
 * A position rather than an id, because clearing or refilling a tab gives it a new id.
 */
const active = () => open().tabs.findIndex((tab) => tab.id === open().activeId);
/**
 * One text per tab with its lines joined by commas; a tab without lines gives "", so ["2 Rice",
 * ""] means two tabs.
 */
const goods = () => open().tabs.map((tab) => tab.lines.map((line) => `${line.quantity} ${line.name}`).join());

const session = { user: { name: "Ravi" }, permissions: [], modules: {}, branchIds: [] };
/**
 * The balance comes with the server's reply but must not end up in the tab, which a test below
 * checks.
 */
const anil = { id: "c1", name: "Anil", phone: null, balanceDue: "50.00" } as CustomerResponse & {
  balanceDue: string;
};
const bill = {
  id: "old",
  discountAmount: "5.00",
  items: [
    {
      id: "l1",
      itemId: "rice",
      itemName: "Rice",
      quantity: "2",
      unitPrice: "100.00",
      unitFactor: "1",
      uom: "pcs",
      gstRate: "18",
      gstType: "inclusive",
      discountAmount: "0.00",
      customFields: [],
    },
  ],
};
const estimate = {
  ...bill,
  id: "quote",
  estimateNumber: "EST-1",
  customerId: null,
  salespersonId: "s1",
  estimateDate: "2026-06-12",
  validUntil: "2026-06-30",
  notes: "By Friday",
  terms: "Net 7",
  charges: [{ id: "c1", label: "Delivery", amount: "50.00", gstRate: "18" }],
  customFields: [],
};
/**
 * Looked up by the exact address requested; anything else is answered with success false. The
 * replies are functions so that tenantId follows the shop of the running test.
 */
const replies: Record<string, () => unknown> = {
  "/api/v1/me": () => ({ ...session, tenantId: tenant() }),
  "/api/v1/customers/c1": () => anil,
  "/api/v1/bills/old": () => bill,
  "/api/v1/estimates/quote": () => estimate,
};

const serverFetch = apiConfig.fetch;
beforeEach(() => {
  shop += 1;
  billTabsStore.adoptTenant(tenant());
  apiConfig.fetch = async (input) => {
    const data = replies[String(input)]?.();
    return new Response(JSON.stringify({ success: data !== undefined, data }));
  };
});
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

/** What the next start of the page would find. */
function restart() {
  billTabsStore.flush();
  const saved = tenant();
  // adoptTenant returns at once for the shop it already holds. Going through another one makes the
  // second call really read the bills back from storage.
  billTabsStore.adoptTenant("another shop");
  billTabsStore.adoptTenant(saved);
}

/**
 * Replaces all lines of the bill in front with a single one; it does not add to them.
 */
function fill(name: string) {
  billTabsStore.patchTab(open().activeId, { lines: [{ ...cartLineFromItem(rice), name }] });
}

test("every line is there after a restart, and nothing that is not worth keeping", () => {
  fill("Tea");
  const party = { customerId: null, name: "Meera", phone: "" };
  billTabsStore.patchTab(open().activeId, { party });
  billTabsStore.newTab();
  fill("Milk");
  billTabsStore.newTab();
  // Saving goes by the lines: this tab has a charge, but its only line is blank, so it is left
  // out. It was also the one in front, and after the restart the first tab is.
  billTabsStore.patchTab(open().activeId, { lines: [blankCartLine()], charges: [blankCharge()] });
  restart();
  expect([goods(), active()]).toEqual([["1 Tea", "1 Milk"], 0]);
  // The same name makes the same bill when it is saved again.
  expect(open().tabs[0]?.party).toEqual(party);

  // Each clearing puts a new list into the store, so this loop keeps walking the one it started
  // with. Once no tab has a line, saving removes the key instead of writing an empty list.
  for (const tab of open().tabs) billTabsStore.clearTab(tab.id);
  billTabsStore.flush();
  expect(localStorage.getItem(billTabsStorageKey(tenant()))).toBeNull();
});

test("saved bills older than half a day stay away, and one broken record does not take the others along", () => {
  const hours = (count: number) => Date.now() - count * 3_600_000;
  const lines = [cartLineFromItem(rice)];
  // A record must be younger than twelve hours, so one of exactly twelve is dropped and one of
  // 11.9 stays. The third fails because its line lacks the needed texts, the last because it is no
  // object. The bare record has all that is required, and its missing charges and details are
  // filled in.
  const saved = [
    { ...newBillTab(), lines, createdAt: hours(11.9) },
    { ...newBillTab(), lines, createdAt: hours(12) },
    { ...newBillTab(), lines: [{ name: 4 }] },
    { id: "bare", createdAt: hours(1), lines },
    "nonsense",
  ];
  const key = billTabsStorageKey("torn");
  localStorage.setItem(key, JSON.stringify(saved));
  expect(loadSavedBillTabs("torn").map((tab) => [tab.id, tab.charges, tab.details])).toEqual([
    [saved[0] && typeof saved[0] === "object" && saved[0].id, [], null],
    ["bare", [], null],
  ]);
  // Text that cannot be parsed counts as no saved bills and does not throw.
  localStorage.setItem(key, "{");
  expect(loadSavedBillTabs("torn")).toEqual([]);
});

test("closing a bill shows its neighbour, and there is always one", () => {
  for (let count = 0; count < 4; count++) billTabsStore.newTab();
  const close = (index: number) => billTabsStore.closeTab(open().tabs[index]?.id ?? "");
  billTabsStore.activate(open().tabs[2]?.id ?? "");
  // Five tabs are open with the third in front; closing it brings its left neighbour at position 1
  // forward.
  close(2);
  expect([open().tabs.length, active()]).toEqual([4, 1]);
  billTabsStore.activate(open().tabs[0]?.id ?? "");
  // The first tab has no left neighbour, so the one that moves up to position 0 is shown.
  close(0);
  expect([open().tabs.length, active()]).toEqual([3, 0]);
  // Three tabs are left for five closings: from the third on, each closes the last tab and gets an
  // empty one in its place.
  for (let count = 0; count < 5; count++) close(0);
  expect([open().tabs.length, active()]).toEqual([1, 0]);
});

test("a tab is named by its document, its state and its customer", () => {
  const tab = { ...newBillTab(), lines: [cartLineFromItem(rice)] };
  // A document number goes before the state: the third tab is on hold as well, yet shows D-4.
  const names = [
    billTabLabel(tab, tab.id),
    billTabLabel({ ...tab, customer: anil }, "other"),
    billTabLabel({ ...tab, draft: { id: "d", number: "D-4" } }, "other"),
  ];
  expect(names).toEqual(["Draft · Walk-in", "On Hold · Anil", "D-4 · Walk-in"]);
});

let place: ReturnType<typeof useLocation>;

function Place({ children }: { children: ReactNode }) {
  // Set on every render, so that a test can read the router's location from outside the tree.
  place = useLocation();
  return children;
}

const at = (entry: string | { pathname: string; state: object | undefined }) => {
  // Made once per wrapper, outside the component: a new component type on each render would make
  // React mount the whole tree again.
  const Platform = onPlatform(testPlatform());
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
  const { result } = await renderHook(() => useActiveBillTab(), { wrapper: at("/billing") });
  // These setters are kept from the first render and used again after another tab has come to the
  // front; they must still reach the bill they were taken for.
  const { setLines, setCustomer, setRedeemPoints } = result.current;
  setCustomer(anil);
  setRedeemPoints(40);
  // Setting the same customer again must not lose the 40 points already entered.
  setCustomer(anil);
  expect(open().tabs[0]).toMatchObject({ redeemPoints: 40, customer: { id: "c1" } });
  expect(open().tabs[0]?.customer).not.toHaveProperty("balanceDue");
  await expect.poll(() => result.current.customer?.balanceDue).toBe("50.00");

  billTabsStore.newTab();
  setLines((lines) => mergeItemIntoCart(lines, rice));
  // The second call must see the result of the first, so that the same item merges to a quantity
  // of 2.
  setLines((lines) => mergeItemIntoCart(lines, rice));
  expect(goods()).toEqual(["2 Rice", ""]);
});

const arriveWith = (state: object | undefined) =>
  renderHook(
    () => {
      useActiveBillTab();
      usePosArrival();
    },
    { wrapper: at({ pathname: "/billing", state }) },
  );
const handed = (change: BillHandoff = {}) =>
  handoffNavState({ lines: [{ ...cartLineFromItem(rice), name: "Handed" }], ...change });

test("a handed-over bill never replaces another, comes back to its own tab, and comes once", async () => {
  fill("Tea");
  await arriveWith(handed({ draft: { id: "d1", number: "D-1" } }));
  await expect.poll(goods).toEqual(["1 Tea", "1 Handed"]);
  await expect.poll(() => place.state).toEqual({});

  // Brings the other bill to the front, so that the draft's id alone can lead the hand-over back
  // to the second tab.
  billTabsStore.activate(open().tabs[0]?.id ?? "");
  await arriveWith(handed({ draft: { id: "d1", number: "D-1" }, lines: [cartLineFromItem(rice, "7")] }));
  await expect.poll(goods).toEqual(["1 Tea", "7 Rice"]);
  expect(active()).toBe(1);

  // Here the tab is named outright, so its content is replaced although another bill is in it.
  await arriveWith(handed({ tabId: open().tabs[0]?.id ?? null }));
  await expect.poll(goods).toEqual(["1 Handed", "7 Rice"]);
});

test("with twelve bills open the thirteenth waits until one is closed", async () => {
  for (let count = 1; count <= 12; count++) {
    // One tab is open from the start, so the first round only fills it.
    if (count > 1) billTabsStore.newTab();
    fill(`Bill ${count}`);
  }
  const before = open().tabs;
  await arriveWith(handed());
  await expect.element(page.getByText("Close a bill before opening another").first()).toBeVisible();
  // Compares the list itself, not its content: a refused bill must not touch the store at all.
  expect(open().tabs).toBe(before);
  // Closing any bill makes room, and the waiting one then lands at the end without a second
  // arrival.
  billTabsStore.closeTab(before[3]?.id ?? "");
  await expect.poll(() => goods().at(-1)).toBe("1 Handed");
});

test("a new bill drops the correction of an issued one, and lays the open bill aside", async () => {
  fill("Tea");
  billTabsStore.openBill({
    lines: [cartLineFromItem(rice)],
    edit: { id: "e", number: "1", taxPolicy: "none" },
  });
  // The correction went into a second tab because the first was not empty. With Tea in front
  // again, the arrival removes the correction and opens an empty bill beside Tea.
  billTabsStore.activate(open().tabs[0]?.id ?? "");
  await arriveWith(newBillNavState().state);
  await expect.poll(goods).toEqual(["1 Tea", ""]);
  expect(active()).toBe(1);
});

test("a bill that was emptied on another screen is emptied in its tab", () => {
  fill("Tea");
  // With no lines to hand over there is no navigation state; the call itself empties the tab it is
  // given.
  expect(handoffNavState({ tabId: open().activeId, lines: [] })).toBeUndefined();
  expect(goods()).toEqual([""]);
});

test("the link to copy an old bill copies it once", async () => {
  fill("Tea");
  await renderHook(
    () => {
      useActiveBillTab();
      useDuplicateIntoCounter();
    },
    { wrapper: at("/billing?duplicate=old&x=1") },
  );
  // Only the parameter that asked for the copy is taken out of the address; the others stay.
  await expect.poll(() => place.search).toBe("?x=1");
  expect(goods()).toEqual(["1 Tea", "2 Rice"]);
  expect(open().tabs[1]).toMatchObject({ cartDiscount: "5.00", discountType: "flat" });
});

test("an estimate that is opened to change it loses nothing of what it says", async () => {
  await renderHook(() => useEstimateIntoCounter(() => {}), { wrapper: at("/billing?editEstimate=quote") });
  await expect.poll(goods).toEqual(["2 Rice"]);
  // The estimate's own date and its last valid day come back as the document's invoice and due
  // dates.
  expect(open().tabs[0]).toMatchObject({
    salespersonId: "s1",
    charges: [{ label: "Delivery", amount: "50.00", gstRate: "18" }],
    estimate: { id: "quote", purpose: "edit", number: "EST-1" },
    passedOn: {
      note: "By Friday",
      document: { invoiceDate: "2026-06-12", dueDate: "2026-06-30", terms: "Net 7" },
    },
  });
});
