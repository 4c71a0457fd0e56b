import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import type { RecordPayments } from "#shared/commerce/bill-payments.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { apiConfig } from "#ui/api/client.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { holdRequests } from "#ui/testing/test-page.tsx";
import { RecordPaymentModal } from "./record-payment-modal.tsx";

const bill = { id: "b1", billNumber: "INV-7", customerName: null, total: "2399.00" };
const account = (id: string, name: string, kind: string, branchId: string | null = null) =>
  ({ id, name, kind, branchId, isActive: true, isSystem: id === "bank" }) as MoneyAccountBundle;
const settings = settingsBundleFrom({}, "", undefined, [
  account("cash", "Cash drawer", "cash"),
  account("bank", "Current account", "bank"),
  account("wallet", "UPI wallet", "wallet"),
]);

/** When the invoice was corrected. */
const givenBack = { id: "refund", method: "cash", amount: "-50.00" };

/** What the server has booked; a tender whose key it knows it does not book again. */
let booked: RecordPayments["payments"];
let sent: RecordPayments["payments"][];
let loses: boolean;
let arrives: boolean;
const billNow = () => ({
  ...bill,
  status: "finalized",
  amountPaid: toRupees(booked.reduce((sum, { amount }) => sum + toPaise(amount), 399_00n)),
  payments: [givenBack, ...booked.map((payment) => ({ ...payment, id: payment.idempotencyKey }))],
});
beforeEach(() => {
  booked = [];
  sent = [];
  loses = true;
  arrives = true;
  apiConfig.fetch = async (input, init) => {
    const path = String(input).replace("/api/v1", "");
    if (path === "/bills/b1") return Response.json({ success: true, data: billNow() });
    if (path !== "/bills/b1/payments") return new Response("{}", { status: 404 });
    const { payments }: RecordPayments = JSON.parse(String(init?.body));
    sent.push(payments);
    if (arrives) {
      const keys = booked.map(({ idempotencyKey }) => idempotencyKey);
      booked.push(...payments.filter(({ idempotencyKey }) => !keys.includes(idempotencyKey)));
    }
    if (loses) throw new TypeError("Failed to fetch");
    return Response.json({ success: true, data: billNow() });
  };
});
async function open() {
  const Platform = onPlatform(testPlatform(), settings);
  const done = vi.fn();
  await render(
    <Platform>
      <ToastProvider>
        <RecordPaymentModal bill={bill} onClose={() => {}} onDone={done} />
      </ToastProvider>
    </Platform>,
  );
  await expect.element(page.getByText("₹2,000", { exact: true }).first()).toBeVisible();
  return done;
}
const submit = page.getByRole("button", { name: "Record payment" });
const cash = page.getByRole("textbox", { name: "Cash" });
const amounts = () => booked.map(({ method, amount }) => `${method} ${amount}`);

test("tenders go out together, and once, also when their answer was lost", async () => {
  const done = await open();
  arrives = false;
  await userEvent.keyboard("1500.");
  await expect.element(cash).toHaveValue("1500.");
  await expect.element(page.getByText("Received into: Cash drawer")).toBeVisible();
  await page.getByRole("button", { name: "+ UPI" }).click();
  // More than is due: the change goes back to the customer.
  await page.getByRole("textbox", { name: "UPI" }).fill("800");
  await page.getByLabelText("Received into").selectOptions("UPI wallet");
  await page.getByRole("button", { name: "Add a reference" }).click();
  await page.getByLabelText("Reference (optional)").fill(" UTR 42 ");
  await submit.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent(/may have been saved all the same/);
  expect(done).not.toHaveBeenCalled();
  // Enter sends them again.
  await expect.element(submit).toHaveFocus();
  loses = false;
  arrives = true;
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => done.mock.calls.length).toBe(1);

  expect(sent[0]).toMatchObject([
    { method: "cash", amount: "1200.00", reference: "UTR 42" },
    { method: "upi", amount: "800.00", reference: "UTR 42", moneyAccountId: "wallet" },
  ]);
  expect(sent[1]).toEqual(sent[0]);
  expect(new Set(sent[0]?.map(({ idempotencyKey }) => idempotencyKey)).size).toBe(2);
});

test("a payment that was booked without an answer is not booked again", async () => {
  await open();
  await cash.fill("100");
  await submit.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  loses = false;
  await cash.fill("150");
  await submit.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Already saved");
  expect(amounts()).toEqual(["cash 100.00"]);
  await expect.element(page.getByText("₹1,900", { exact: true }).first()).toBeVisible();
});

test("a bill that is read late leaves the cursor in the reference", async () => {
  const answer = holdRequests("/bills/b1");
  const opened = open();
  await page.getByRole("button", { name: "Add a reference" }).click();
  await userEvent.keyboard("UTR ");
  answer();
  await opened;
  await expect.element(cash).toHaveValue("2,000");
  await userEvent.keyboard("42");
  await expect.element(page.getByLabelText("Reference (optional)")).toHaveValue("UTR 42");
});
