import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { Refused } from "#ui/session/test-page.tsx";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { SupplierBulkEditPage } from "./suppliers/pages.tsx";

test("only what differs is sent, and what was saved is not sent again", async () => {
  await page.viewport(1366, 768);
  const sent: [id: string, changes: unknown][] = [];
  let isRefusing = true;
  let oilPress = { ...MILL, id: "press", name: "Oil Press" };
  const update = (id: string) => (changes: unknown) => {
    sent.push([id, changes]);
    return id === "press" && isRefusing ? new Refused(409, "That phone belongs to another supplier") : MILL;
  };
  const { router } = await openFrame("/", {
    screens: { "/suppliers/bulk-edit": SupplierBulkEditPage },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["suppliers.view", "suppliers.edit"] },
      "GET /api/v1/suppliers/mill": MILL,
      "GET /api/v1/suppliers/press": () => oilPress,
      "PATCH /api/v1/suppliers/mill": update("mill"),
      "PATCH /api/v1/suppliers/press": update("press"),
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/suppliers/bulk-edit", { state: { supplierIds: ["mill", "press"] } });

  await expect.element(page.getByRole("textbox", { name: "Supplier Name" }).nth(0)).toHaveFocus();
  await userEvent.keyboard("Annavelu Roller Mills");
  await page.getByRole("textbox", { name: "Phone" }).nth(1).fill("+91 60003 00009");
  // At another counter, while the rows stand here.
  oilPress = { ...oilPress, city: "Erode" };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("That phone belongs to another supplier")).toBeVisible();
  expect(sent.splice(0)).toEqual([
    ["mill", { name: "Annavelu Roller Mills" }],
    ["press", { phone: "6000300009" }],
  ]);

  await expect.element(page.getByRole("textbox", { name: "City" }).nth(1)).toHaveValue("Erode");
  isRefusing = false;
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => router.state.location.pathname).toBe("/suppliers");
  expect(sent).toEqual([["press", { phone: "6000300009" }]]);
});
