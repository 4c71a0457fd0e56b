import { MemoryRouter } from "react-router";
import { expect, onTestFinished, test } from "vitest";
import { renderHook } from "vitest-browser-react";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { useCustomerOpen } from "#ui/customers/use-customer-open.tsx";
import { useItemOpener } from "#ui/goods/use-item-opener.ts";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { signedIn, testServer } from "#ui/testing/test-page.tsx";
import { useOpenBill } from "../sale/use-open-bill.ts";
import { useBillGoods } from "./use-bill-goods.tsx";

test("without the server an item or a customer of the bill opens to look at, and no form that cannot be saved", async () => {
  const permissions = ["inventory.view", "inventory.item.manage", "customers.view", "customers.edit"];
  const settings = settingsBundleFrom({ billing: { customerClickAction: "edit" } }, "");
  testServer({ "GET /api/v1/me": { ...signedIn, permissions }, "GET /api/v1/settings": settings });
  const Platform = onPlatform(testPlatform({ db: {} }), settings);
  const { result } = await renderHook(
    () => ({
      goods: useBillGoods(useOpenBill("pos")),
      items: useItemOpener("edit"),
      customers: useCustomerOpen(() => {}, "billing.pos"),
    }),
    {
      wrapper: ({ children }) => (
        <MemoryRouter>
          <Platform>{children}</Platform>
        </MemoryRouter>
      ),
    },
  );
  const offered = () => {
    const { goods, items, customers } = result.current;
    items.openItem?.("salt");
    return [goods.createItem !== null, items.opened?.mode, customers.mode];
  };
  await expect.poll(offered).toEqual([true, "edit", "edit"]);
  onTestFinished(() => noteServerAnswers(true));
  noteServerAnswers(false);
  await expect.poll(offered).toEqual([false, "view", "view"]);
});
