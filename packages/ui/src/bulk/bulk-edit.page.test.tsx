import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { Refused } from "#ui/session/test-page.tsx";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { SupplierBulkEditPage } from "./suppliers/pages.tsx";

/** The mill, and an oil press that the shop answers for as the test wants. */
async function openEdit(press: { now: typeof MILL; save: () => object }) {
  await page.viewport(1366, 768);
  const sent: [id: string, changes: unknown][] = [];
  const update = (id: string, answer: () => object) => (changes: unknown) => {
    sent.push([id, changes]);
    return answer();
  };
  const { router } = await openFrame("/", {
    screens: { "/suppliers/bulk-edit": SupplierBulkEditPage },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["suppliers.view", "suppliers.edit"] },
      "GET /api/v1/suppliers/mill": MILL,
      "GET /api/v1/suppliers/press": () => press.now,
      "PATCH /api/v1/suppliers/mill": update("mill", () => MILL),
      "PATCH /api/v1/suppliers/press": update("press", () => press.save()),
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/suppliers/bulk-edit", { state: { supplierIds: ["mill", "press"] } });
  await expect.element(page.getByRole("textbox", { name: "Supplier Name" }).nth(0)).toHaveFocus();
  return { router, sent };
}

const OIL_PRESS = { ...MILL, id: "press", name: "Oil Press" };
const phone = page.getByRole("textbox", { name: "Phone" }).nth(1);

test("only what differs is sent, and what was saved is not sent again", async () => {
  const press = {
    now: OIL_PRESS,
    save: (): object => new Refused(409, "That phone belongs to another supplier"),
  };
  const { router, sent } = await openEdit(press);
  await userEvent.keyboard("Annavelu Roller Mills");
  await phone.fill("+91 60003 00009");
  // At another counter, while the rows stand here.
  press.now = { ...OIL_PRESS, city: "Erode" };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("That phone belongs to another supplier")).toBeVisible();
  expect(sent.splice(0)).toEqual([
    ["mill", { name: "Annavelu Roller Mills" }],
    ["press", { phone: "6000300009" }],
  ]);

  await expect.element(page.getByRole("textbox", { name: "City" }).nth(1)).toHaveValue("Erode");
  press.save = () => MILL;
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => router.state.location.pathname).toBe("/suppliers");
  expect(sent).toEqual([["press", { phone: "6000300009" }]]);
});

test("a row whose reply was lost is saved as soon as its record says so", async () => {
  const press = {
    now: OIL_PRESS,
    save() {
      press.now = { ...OIL_PRESS, phone: "6000300009" };
      return new Refused(504, "No answer");
    },
  };
  await openEdit(press);
  await phone.fill("6000300009");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("2 suppliers in this edit · 1 saved")).toBeVisible();
  await expect.element(phone).toBeDisabled();
});
