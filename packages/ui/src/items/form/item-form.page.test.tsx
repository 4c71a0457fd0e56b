import "#ui/kit/theme/index.css";
import type { ReactNode } from "react";
import { createMemoryRouter, RouterProvider } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { EnterKeyNavigator } from "#ui/kit/fields/enter-key-navigator.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { NativeSelectHost } from "#ui/kit/popover/native-select-host.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { SUGAR, UNITS } from "./item.fixture.ts";
import { ItemFormDialog } from "./item-form-dialog.tsx";
import { ItemFormScreen } from "./item-form-screen.tsx";

interface Sent {
  route: string;
  body: Record<string, unknown>;
}

/** The shop's server, as far as the form asks it. */
function shopServer() {
  const sent: Sent[] = [];
  const records: Record<string, unknown> = {
    "/me": { user: { id: "u1" }, permissions: ["billing.margin.view", "inventory.item.manage"] },
    "/settings": settingsBundleFrom(
      { company: { gstin: "33ABCDE1234F1Z5", gstRegistrationType: "regular" } },
      "",
    ),
    "/inventory/units": UNITS,
    "/inventory/categories": [
      { id: "c1", name: "Grocery", parentId: null },
      { id: "c2", name: "Pulses", parentId: "c1" },
    ],
    "/inventory/brands": [],
    "/inventory/tags": [
      { id: "g1", name: "Daily", color: "#10b981", itemCount: 1 },
      { id: "g2", name: "Daily fresh", color: "#ec4899", itemCount: 1 },
    ],
    "/price-tiers": [],
    "/branches": { branches: [], registrations: [] },
    "/settings/fields/item/form-config": {
      requiredFields: [],
      coreRequiredFields: [],
      hiddenFields: [],
      customFields: [],
    },
    "/inventory/items/sugar": SUGAR,
  };
  apiConfig.fetch = async (input, init) => {
    const path = String(input).replace("/api/v1", "").replace(/\?.*/, "");
    const reply = (data: unknown) => new Response(JSON.stringify({ success: true, data }));
    if (init?.method === "GET") return reply(records[path]);
    const body = JSON.parse(String(init?.body));
    sent.push({ route: `${init?.method} ${path}`, body });
    return reply({ ...SUGAR, ...body, id: "new", tags: [] });
  };
  return { sent, records };
}

const serverFetch = apiConfig.fetch;
let server: ReturnType<typeof shopServer>;
beforeEach(() => {
  server = shopServer();
});
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

const press = (keys: string) => userEvent.keyboard(keys);
const field = (name: string) => page.getByRole("textbox", { name, exact: true });

async function open(content: ReactNode, path = "/") {
  const Platform = onPlatform(testPlatform());
  const router = createMemoryRouter(
    [
      { path: "/items", element: "The items" },
      { path: "/items/:id/edit", element: <ItemFormScreen /> },
      { path: "*", element: content },
    ],
    { initialEntries: [path] },
  );
  await render(
    <Platform>
      <ToastProvider>
        <div className="flex h-screen flex-col">
          <RouterProvider router={router} />
        </div>
        <NativeSelectHost />
        <EnterKeyNavigator />
      </ToastProvider>
    </Platform>,
  );
}

test("Enter leads through the form to Save", async () => {
  await open(<ItemFormScreen />, "/items/new");
  await expect.element(page.getByText("per")).toBeVisible();
  const stops: string[] = [];
  for (let count = 0; count < 30; count++) {
    const at = document.activeElement;
    stops.push(
      at?.getAttribute("name") ?? at?.getAttribute("aria-label") ?? at?.textContent ?? at?.tagName ?? "",
    );
    await press("{Enter}");
  }
  console.log(stops.join(" | "));
});
