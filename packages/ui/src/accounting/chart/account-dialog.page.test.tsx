import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import { openPage, Refused, testServer } from "#ui/testing/test-page.tsx";
import { account, booksShop, page as listPage } from "../accounting.fixture.ts";

const inGroup = { code: "2200", type: "liability", direction: "credit" } as const;
const group = account("g1", "Output GST", { ...inGroup, isGroup: true });
const tax = account("a1", "Output CGST", {
  ...{ ...inGroup, code: "2210" },
  parentId: group.id,
  taxHead: "output_cgst",
  isSystem: true,
});

test("a tax account keeps its group, which no other account could be moved to", async () => {
  const sent: unknown[] = [];
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([group, tax]),
    "GET /api/v1/accounting/accounts/summary": { groups: [], activeCount: 1, isBalanced: true },
    "PATCH /api/v1/accounting/accounts/a1": (input) => {
      sent.push(input);
      return sent.length === 1 ? new Refused(409, "TAKEN", { message: "Code 2211 is taken" }) : tax;
    },
  });
  await page.viewport(1366, 680);
  await openPage("/accounting/coa");
  const row = page.getByRole("row", { name: /Output CGST/ });
  await userEvent.click(row.getByRole("button", { name: "Edit" }));
  const dialog = page.getByRole("dialog", { name: "Edit Account" });
  const parent = dialog.getByRole("combobox", { name: /Under group/ });
  await expect.element(parent).toHaveDisplayValue("Output GST");
  expect(dialog.getByRole("button", { name: "Delete" }).elements()).toEqual([]);

  const code = dialog.getByRole("textbox", { name: /Account code/ });
  await userEvent.fill(code, "22");
  await userEvent.tab();
  await expect.element(code).toBeInvalid();
  await expect.element(dialog.getByRole("button", { name: "Save Account" })).toBeDisabled();
  await userEvent.fill(code, "2211");
  await userEvent.click(dialog.getByRole("button", { name: "Save Account" }));
  await expect.element(dialog.getByRole("alert")).toHaveTextContent("Code 2211 is taken");
  await userEvent.click(dialog.getByRole("button", { name: "Save Account" }));
  await expect.element(dialog).not.toBeInTheDocument();
  expect(sent).toEqual([{ code: "2211" }, { code: "2211" }]);
});
