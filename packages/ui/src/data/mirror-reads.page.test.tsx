import { expect, onTestFinished, test, vi } from "vitest";
import { renderHook } from "vitest-browser-react";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { pulledCustomer, pulledItem } from "#shared/sync/pulled-rows.fixture.ts";
import { apiConfig } from "#ui/api/client.ts";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { branchViewStore } from "./branch-view.ts";
import { useQuickCreateCustomer } from "./customers.ts";
import { useInvoiceSeriesPicker } from "./invoice-series.ts";
import { type ItemFilters, useCounterItemSearch, useItemList, useItemView } from "./items.ts";

const at = "2026-06-12T05:00:00.000Z";
const rice = pulledItem({
  id: "rice",
  name: "Rice",
  barcode: "8901",
  stockHint: "4",
  tierPrices: [
    { tierId: "t1", price: "58.00" },
    { tierId: "gone", price: "57.00" },
  ],
  taxCategory: "odd",
});
const delivery = { ...rice, id: "delivery", name: "Delivery", barcode: null, itemType: "service" };

const db = {
  items: vi.fn(() => Promise.resolve([delivery, rice])),
  itemsByIds: (ids: string[]) => Promise.resolve([delivery, rice].filter((item) => ids.includes(item.id))),
  priceTiers: () => Promise.resolve([{ id: "t1", updatedAt: at, name: "Wholesale", isDefault: false }]),
};
const wrapper = onPlatform(testPlatform({ db }));

const serverAway = () => {
  apiConfig.fetch = () => Promise.reject(new TypeError("Failed to fetch"));
};

test("while the server is away the item list is the counter's own, on one page", async () => {
  serverAway();
  const filters: ItemFilters = { search: "", barcode: "with", categoryIds: ["c1"] };
  const { result } = await renderHook(() => useItemList(filters), { wrapper });
  await expect.poll(() => result.current.data?.pages).toHaveLength(1);

  expect(db.items).toHaveBeenLastCalledWith({ limit: 200 });
  expect(result.current.hasNextPage).toBe(false);
  expect(result.current.data?.pages[0]).toMatchObject({
    stale: true,
    items: [
      {
        id: "rice",
        taxCategory: "taxable",
        trackInventory: true,
        currentStock: null,
        tierPrices: [
          { tierId: "t1", tierName: "Wholesale", price: "58.00", effectivePrice: "58.00" },
          { tierId: "gone", tierName: "", price: "57.00", effectivePrice: "57.00" },
        ],
      },
    ],
  });
});

test("of an item that the counter does not hold, the server is missed", async () => {
  serverAway();
  const { result } = await renderHook(() => useItemView("salt"), { wrapper });
  await expect.poll(() => result.current.isError).toBe(true);
  expect(errorText(result.current.error)).toBe(translate("common.networkError"));
});

test("nothing typed is no search", async () => {
  const { result } = await renderHook(() => useCounterItemSearch("  "), { wrapper });
  expect(result.current).toMatchObject({ fetchStatus: "idle", data: undefined });
});

test("a customer is created on the counter only when the server is away", async () => {
  const asha = pulledCustomer({ id: "own", name: "Asha", phone: "9876543210" });
  const createCustomer = vi.fn(() => Promise.resolve(asha));
  const counter = onPlatform(testPlatform({ offlineBilling: { createCustomer } }));
  const { result } = await renderHook(useQuickCreateCustomer, { wrapper: counter });
  const draft = { name: "Asha", phone: "9876543210" };

  const refusal = '{"success":false,"error":{"code":"VALIDATION_ERROR","message":"Already in use"}}';
  apiConfig.fetch = () => Promise.resolve(new Response(refusal, { status: 400 }));
  await expect(result.current.mutateAsync(draft)).rejects.toThrow("Already in use");
  expect(createCustomer).not.toHaveBeenCalled();

  serverAway();
  expect(await result.current.mutateAsync(draft)).toMatchObject({
    offline: true,
    customer: { id: "own", status: "active", balanceDue: "0.00" },
  });
});

test("a counter that starts without the server offers the invoice series of its own branch", async () => {
  serverAway();
  branchViewStore.setDeviceBranch("market");
  onTestFinished(() => branchViewStore.setDeviceBranch(null));
  const series = { isDefault: false, retired: false, updatedAt: at };
  const invoiceSeries = async () => [
    { ...series, id: "w", branchId: "market", prefix: "W", name: "Wholesale" },
    { ...series, id: "x", branchId: "station", prefix: "X", name: "Export" },
  ];
  const settings = settingsBundleFrom({ billing: { invoiceSeriesEnabled: true } }, "");
  const counter = onPlatform(testPlatform({ db: { invoiceSeries } }), settings);
  const { result } = await renderHook(useInvoiceSeriesPicker, { wrapper: counter });
  await expect.poll(() => result.current.show).toBe(true);
  expect(result.current.options.map(({ value }) => value)).toEqual(["standard", "w"]);
});
