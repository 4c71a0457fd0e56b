import "#ui/kit/theme/index.css";
import { useQueryClient } from "@tanstack/react-query";
import { Link } from "react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { holdRequests, openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { MILL } from "../supplier.fixture.ts";
import { SupplierForm } from "./supplier-form.tsx";

/** Another counter has changed the supplier. */
let readAgain: () => Promise<void>;
function Form() {
  const queryClient = useQueryClient();
  readAgain = () => queryClient.invalidateQueries({ queryKey: ["suppliers"] });
  return (
    <>
      <Link to="/suppliers/new">Another one</Link>
      <SupplierForm />
    </>
  );
}

async function open(path: string, answers = {}) {
  const sent: unknown[] = [];
  const save = (body: unknown) => {
    sent.push(body);
    return MILL;
  };
  const server = testServer({
    "GET /api/v1/me": signedIn,
    "GET /api/v1/suppliers/mill": MILL,
    "PATCH /api/v1/suppliers/mill": save,
    "POST /api/v1/suppliers": save,
    ...answers,
  });
  await openPage(path, undefined, [
    { path: "/suppliers", element: "The list" },
    { path: "/suppliers/new", Component: Form },
    { path: "/suppliers/:id", Component: Form },
  ]);
  return { sent, server };
}

const field = (name: string) => page.getByLabelText(name, { exact: false });
const press = (keys: string) => userEvent.keyboard(keys);

test("a save from another tab leads to what is missing", async () => {
  const { sent } = await open("/suppliers/new");
  await expect.element(field("Supplier Name")).toHaveFocus();
  await press("Mill");
  await page.getByRole("tab", { name: "Terms" }).click();
  await field("Credit Days").fill("15 days");
  await press("{Control>}s{/Control}");
  await expect.element(field("Phone")).toHaveFocus();
  expect(sent).toEqual([]);

  await press("6000300001{Control>}s{/Control}");
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(sent).toMatchObject([{ name: "Mill", phone: "6000300001", creditDays: 15 }]);
});

test("a wrong rate in the section that is closed again is shown to whoever saves", async () => {
  const { sent } = await open("/suppliers/mill");
  await page.getByRole("tab", { name: "Terms" }).click();
  await page.getByRole("button", { name: "Tax deduction & RCM" }).click();
  await field("TDS Rate").fill("150");
  await page.getByRole("tab", { name: "Details" }).click();
  await press("{Control>}s{/Control}");
  await expect.element(field("TDS Rate")).toHaveFocus();
  expect(sent).toEqual([]);
  await field("TDS Rate").fill("15");
  await press("{Control>}s{/Control}");
  await expect.poll(() => sent).toEqual([{ tdsRate: "15" }]);
});

test("what cannot be read holds the save from another tab and a closed section", async () => {
  const { sent } = await open("/suppliers/mill");
  await page.getByRole("tab", { name: "Terms" }).click();
  await page.getByRole("button", { name: "Tax deduction & RCM" }).click();
  await field("TDS Rate").fill("1,5");
  await page.getByRole("tab", { name: "Details" }).click();
  await field("City").fill("Erode");
  await press("{Control>}s{/Control}");
  await expect.element(field("TDS Rate")).toHaveFocus();
  await expect.element(field("TDS Rate")).toHaveValue("1,5");
  expect(sent).toEqual([]);
  await field("TDS Rate").fill("1.5");
  await press("{Control>}s{/Control}");
  await expect.poll(() => sent).toEqual([{ city: "Erode", tdsRate: "1.5" }]);
});

test("what was typed stays when the record is read again, on every tab", async () => {
  const { sent, server } = await open("/suppliers/mill");
  await field("First name").fill("Ravi");
  await page.getByRole("tab", { name: "Banking" }).click();
  await field("Bank Name").fill("Canara Bank");
  await page.getByRole("button", { name: "Active", exact: true }).click();

  server.change({
    "GET /api/v1/suppliers/mill": { ...MILL, name: "Annavelu & Sons", bankName: "Other", upiId: "mill@upi" },
  });
  await readAgain();
  await expect.element(field("UPI ID")).toHaveValue("mill@upi");
  await expect.element(field("Bank Name")).toHaveValue("Canara Bank");

  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(sent).toEqual([
    {
      bankName: "Canara Bank",
      contactPersons: [expect.objectContaining({ firstName: "Ravi" })],
      status: "inactive",
    },
  ]);
});

test("the fields wait while the supplier is saved, and have the cursor again after a refusal", async () => {
  const { sent, server } = await open("/suppliers/new");
  await field("Supplier Name").fill("Mill");
  await field("Phone").fill("6000300002");
  await field("City").fill("Mysuru");
  server.change({ "POST /api/v1/suppliers": new Refused(409, "That phone number is taken") });
  const answer = holdRequests("/suppliers");
  await press("{Control>}s{/Control}");
  await press(" East");
  await expect.element(field("City")).toHaveValue("Mysuru");
  answer();
  await expect.element(page.getByText("That phone number is taken")).toBeVisible();
  await press(" South");
  await expect.element(field("City")).toHaveValue("Mysuru South");
  expect(sent).toEqual([]);
});

test("a new GSTIN brings its state along, also where the shop has switched that field off", async () => {
  const { sent } = await open("/suppliers/mill", {
    "GET /api/v1/settings/fields/supplier/form-config": {
      requiredFields: [],
      coreRequiredFields: [],
      hiddenFields: ["state"],
      hiddenSections: [],
    },
  });
  await expect.element(field("City")).toBeVisible();
  await expect.element(field("State")).not.toBeInTheDocument();
  await field("GSTIN").fill("27AAPFU0939F1ZV");
  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(sent).toEqual([{ gstin: "27AAPFU0939F1ZV", state: "Maharashtra" }]);
});

test("a row that lacks its name stops the save, and the form leads to it on its tab", async () => {
  const { sent } = await open("/suppliers/mill");
  await page.getByRole("tab", { name: "Terms" }).click();
  await page.getByRole("button", { name: "Add custom field" }).click();
  await page.getByRole("textbox", { name: "Value", exact: true }).fill("KA-1142");
  await page.getByRole("tab", { name: "Details" }).click();
  await field("Email / mobile").fill("98450 12345");
  await press("{Control>}s{/Control}");
  await expect.element(field("First name")).toHaveFocus();
  await expect.element(page.getByText("Required")).toBeVisible();

  await press("Ravi{Control>}s{/Control}");
  await expect.element(field("Field label")).toHaveFocus();
  expect(sent).toEqual([]);
  await press("Licence{Control>}s{/Control}");
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(sent).toMatchObject([
    {
      contactPersons: [{ firstName: "Ravi", contact: "98450 12345" }],
      customFields: [{ label: "Licence", value: "KA-1142" }],
    },
  ]);
});

test("contact persons that somebody else has changed meanwhile are shown before they are replaced", async () => {
  const { sent, server } = await open("/suppliers/mill");
  await field("First name").fill("Ravi");
  const gita = { isPrimary: true, firstName: "Gita", lastName: null, role: "Sales", contact: null };
  server.change({
    "GET /api/v1/suppliers/mill": { ...MILL, tags: ["Flour", "Weekly"], contactPersons: [gita] },
  });
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("Gita · Sales")).toBeVisible();
  await page.getByRole("button", { name: "Back to the form" }).click();
  await expect.element(field("First name")).toHaveValue("Ravi");
  expect(sent).toEqual([]);

  // With the record that is read again they are known.
  await expect.element(page.getByText("Weekly")).toBeVisible();
  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(sent).toEqual([{ contactPersons: [expect.objectContaining({ firstName: "Ravi" })] }]);
});

test("a new supplier whose answer was lost is not made again", async () => {
  const made: object[] = [];
  const { server } = await open("/suppliers/new");
  server.change({
    "GET /api/v1/suppliers": () => ({ items: made, nextCursor: null }),
    "POST /api/v1/suppliers": (body: object) => {
      made.push({ ...MILL, ...body });
      throw new TypeError("Failed to fetch");
    },
  });
  await field("Supplier Name").fill("Mill");
  await field("Phone").fill("6000300001");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText(/Could not reach the server/)).toBeVisible();
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("The list")).toBeVisible();
  expect(made.length).toBe(1);
});

test("a new supplier takes over nothing from the one that was open", async () => {
  await open("/suppliers/mill");
  await expect.element(field("Supplier Name")).toHaveValue(MILL.name);
  await field("Website").fill("https://example.com");
  await page.getByRole("link", { name: "Another one" }).click();
  await page.getByRole("button", { name: "Leave without saving" }).click();
  await expect.element(field("Supplier Name")).toHaveValue("");
  await expect.element(field("Website")).toHaveValue("");
});
