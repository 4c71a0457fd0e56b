import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { RecordPayments } from "#shared/commerce/bill-payments.ts";
import { apiConfig } from "#ui/api/client.ts";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { RecordPaymentModal } from "./record-payment-modal.tsx";

const bill = { id: "b1", billNumber: "INV-7", customerName: null, total: "2399.00", amountPaid: "399.00" };
const account = (id: string, name: string, kind: string, branchId: string | null = null) => ({
  id,
  name,
  kind,
  branchId,
  isActive: true,
  isSystem: id === "bank",
});
const settings = {
  moneyAccounts: [
    account("cash", "Cash drawer", "cash"),
    account("bank", "Current account", "bank"),
    account("wallet", "UPI wallet", "wallet"),
  ],
};

let sent: RecordPayments["payments"][];
let loses: boolean;
const serverFetch = apiConfig.fetch;
beforeEach(() => {
  sent = [];
  loses = true;
  apiConfig.fetch = async (input, init) => {
    const path = String(input).replace("/api/v1", "");
    if (path === "/settings") return new Response(JSON.stringify({ success: true, data: settings }));
    if (path !== "/bills/b1/payments") return new Response("{}", { status: 404 });
    sent.push(JSON.parse(String(init?.body)).payments);
    if (loses) throw new TypeError("Failed to fetch");
    return new Response(JSON.stringify({ success: true, data: bill }));
  };
});
afterEach(() => {
  apiConfig.fetch = serverFetch;
});

test("a payment whose reply was lost is sent again as the same one, and a changed one as another", async () => {
  const Platform = onPlatform(testPlatform());
  const done = vi.fn();
  await render(
    <Platform>
      <ToastProvider>
        <RecordPaymentModal bill={bill} onClose={() => {}} onDone={done} />
      </ToastProvider>
    </Platform>,
  );
  await expect.element(page.getByText("Received into: Cash drawer")).toBeVisible();
  await page.getByRole("textbox", { name: "Cash" }).fill("1500.");
  await page.getByRole("button", { name: "+ UPI" }).click();
  // More than is due: the change goes back to the customer.
  await page.getByRole("textbox", { name: "UPI" }).fill("800");
  await page.getByLabelText("Received into").selectOptions("UPI wallet");
  await page.getByRole("button", { name: "Add a reference" }).click();
  await page.getByLabelText("Reference (optional)").fill(" UTR 42 ");

  const submit = page.getByRole("button", { name: "Record payment" });
  await submit.click();
  await expect.element(page.getByText(/Could not reach the server/)).toBeVisible();
  expect(done).not.toHaveBeenCalled();
  loses = false;
  await submit.click();
  await expect.poll(() => done.mock.calls.length).toBe(1);

  expect(sent[0]).toMatchObject([
    { method: "cash", amount: "1200.00", reference: "UTR 42" },
    { method: "upi", amount: "800.00", reference: "UTR 42", moneyAccountId: "wallet" },
  ]);
  expect(sent[1]).toEqual(sent[0]);

  // The server would answer another amount under the same key with the payment it knows.
  await page.getByRole("textbox", { name: "Cash" }).fill("900");
  await submit.click();
  await expect.poll(() => sent.length).toBe(3);
  const keys = sent.flatMap((payments) => payments.map(({ idempotencyKey }) => idempotencyKey));
  expect(new Set(keys).size).toBe(3);
  expect(keys[5]).toBe(keys[1]);
});
