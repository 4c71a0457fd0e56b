import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import "#ui/kit/theme/index.css";
import { useQueryClient } from "@tanstack/react-query";
import { createMemoryRouter, RouterProvider } from "react-router";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { pulledCustomer } from "#shared/sync/pulled-rows.fixture.ts";
import { apiConfig } from "#ui/api/client.ts";
import { CUSTOMER_QUERY_KEYS } from "#ui/data/customers.ts";
import { customerFromMirror } from "#ui/data/customers-from-mirror.ts";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { CustomerFormDialog } from "./customer-form-dialog.tsx";
import { CustomerFormPage } from "./customer-form-page.tsx";

const stored = {
  ...customerFromMirror(
    pulledCustomer({
      id: "c1",
      name: "Anil Kumar",
      phone: "9876543210",
      defaultPriceTierId: "wholesale",
      defaultPaymentMode: "upi",
      billingAddress: "12 Market Road",
      state: "Kerala",
    }),
  ),
  openingBalance: "1250.00",
  tags: [{ id: "t1", name: "Regular", color: "#000000" }],
};
const formConfig = {
  entity: "customer",
  requiredFields: ["city"],
  coreRequiredFields: ["name", "phone"],
  hiddenFields: ["email", "notes"],
  hiddenSections: [],
  customFields: [],
};

let record: typeof stored;
let sent: { method: string; path: string; body: unknown }[];
beforeEach(() => {
  record = stored;
  sent = [];
  const replies: Record<string, () => unknown> = {
    "/customers/c1": () => record,
    "/customers": () => record,
    "/settings/fields/customer/form-config": () => formConfig,
    "/price-tiers": () => [{ id: "wholesale", name: "Wholesale", isActive: true }],
  };
  apiConfig.fetch = async (input, init) => {
    const path = String(input).replace("/api/v1", "").replace(/\?.*/, "");
    const method = init?.method ?? "GET";
    if (method !== "GET") sent.push({ method, path, body: JSON.parse(String(init?.body ?? "null")) });
    const data = replies[path]?.();
    return new Response(JSON.stringify({ success: data !== undefined, data }), { status: data ? 200 : 404 });
  };
});
/** Another counter has changed the customer. */
let readAgain: () => Promise<void>;
function Reader() {
  const queryClient = useQueryClient();
  readAgain = () => queryClient.invalidateQueries({ queryKey: CUSTOMER_QUERY_KEYS.all });
  return null;
}

async function open(path: string, form = <CustomerFormPage />) {
  const Platform = onPlatform(testPlatform());
  const routes = [
    { path: "/customers/:id/edit", element: form },
    { path: "/customers", element: "The list" },
  ];
  await render(
    <Platform>
      <ToastProvider>
        <RouterProvider router={createMemoryRouter(routes, { initialEntries: [path] })} />
      </ToastProvider>
      <Reader />
    </Platform>,
  );
}

const field = (name: string) => page.getByLabelText(name, { exact: false });

test("what was typed stays when the record is read again, and the rest follows it", async () => {
  await open("/customers/c1/edit");
  await expect.element(field("Company")).toBeVisible();
  await expect.element(field("Opening Balance")).toHaveValue("1,250");
  await field("Company").fill("Kumar Stores");
  await field("Remove Regular").click();
  record = { ...stored, name: "Anil K", companyName: "Other", city: "Kochi" };
  await readAgain();
  await expect.element(field("City")).toHaveValue("Kochi");
  await expect.element(field("Company")).toHaveValue("Kumar Stores");
  await expect.element(page.getByText("Unsaved changes")).toBeVisible();

  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("The list")).toBeVisible();
  // What another counter has changed meanwhile stays as it is there.
  expect(sent).toEqual([
    { method: "PATCH", path: "/customers/c1", body: { companyName: "Kumar Stores", tags: [] } },
  ]);
});

test("a GSTIN fixes the state, and nothing is sent while a field is wrong", async () => {
  await open("/customers/c1/edit");
  await field("GSTIN").fill("07aab");
  await expect.element(field("GSTIN")).toHaveValue("07AAB");
  await expect.element(field("State")).toHaveValue("Delhi");
  await expect.element(field("State")).toBeDisabled();

  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByText("Enter a valid 15-character GSTIN")).toBeVisible();
  // The shop asks for the city of every customer.
  await expect.element(page.getByText("Required", { exact: true })).toBeVisible();
  expect(sent).toEqual([]);

  await field("GSTIN").clear();
  await expect.element(field("State")).toBeEnabled();
  await expect.element(field("State")).toHaveValue("Kerala");
});

test("a price tier that the shop has switched off stays in sight, and can be taken away", async () => {
  record = { ...stored, defaultPriceTierId: "trade", defaultPriceTierName: "Trade" };
  await open("/customers/c1/edit");
  await expect.element(field("Price tier")).toHaveValue("trade");
  await field("Price tier").selectOptions("Select…");
  await expect.element(page.getByText("Unsaved changes")).toBeVisible();
});

test("inside another record's page the form makes a new customer", async () => {
  const done: string[] = [];
  await open(
    "/customers/c1/edit",
    <CustomerFormPage
      initial={{ name: "Meena", phone: "9811122233", city: "Kochi" }}
      onDone={() => done.push("done")}
      onSaved={({ id }) => done.push(id)}
    />,
  );
  await expect.element(page.getByText("New Customer")).toBeVisible();
  await expect.element(field("Name")).toHaveFocus();
  await page.getByRole("button", { name: "Save" }).click();
  await expect.poll(() => done).toEqual(["c1", "done"]);
  expect(sent).toMatchObject([
    { method: "POST", path: "/customers", body: { name: "Meena", city: "Kochi" } },
  ]);
});

test("whose the number is, is said, and an archived customer is taken back", async () => {
  keepNotices();
  const answer = apiConfig.fetch;
  let status = "active";
  apiConfig.fetch = async (input, init) => {
    const { pathname } = new URL(String(input), location.origin);
    if (pathname !== "/api/v1/customers") return answer(input, init);
    if (init?.method !== "POST") {
      const items = [{ ...stored, phone: "9811122233", status }];
      return Response.json({ success: true, data: { items, nextCursor: null } });
    }
    const error = { code: "CONFLICT", message: "That phone number already belongs to another customer" };
    return Response.json({ success: false, error }, { status: 409 });
  };
  const saved: string[] = [];
  await open(
    "/customers/c1/edit",
    <>
      <QuestionHost />
      <CustomerFormDialog
        initial={{ name: "Anu", phone: "9811122233" }}
        onClose={() => {}}
        onSaved={({ id }) => saved.push(id)}
      />
    </>,
  );
  await page.getByRole("textbox", { name: "City" }).fill("Kochi");
  const save = page.getByRole("button", { name: "Save" });
  await save.click();
  await expect.element(page.getByText("already belongs to Anil Kumar")).toBeVisible();
  status = "inactive";
  await save.click();
  await page.getByRole("button", { name: "Take back" }).click();
  await expect.poll(() => saved).toEqual(["c1"]);
  await expect.element(page.getByText("Customer saved")).toBeVisible();
  await expect.element(page.getByText("already belongs to Anil Kumar")).not.toBeInTheDocument();
  expect(sent).toEqual([{ method: "PATCH", path: "/customers/c1", body: { status: "active" } }]);
});

test("no way out of the dialog drops what was typed unasked", async () => {
  const closed: string[] = [];
  await open(
    "/customers/c1/edit",
    <>
      <CustomerFormDialog onClose={() => closed.push("closed")} />
      <QuestionHost />
    </>,
  );
  await field("Name").fill("Meena");
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(field("Name")).toHaveValue("Meena");
  expect(closed).toEqual([]);
  await page.getByRole("button", { name: "Cancel" }).click();
  await page.getByRole("button", { name: "Leave without saving" }).click();
  await expect.poll(() => closed).toEqual(["closed"]);
});
