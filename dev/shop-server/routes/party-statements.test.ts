/*
 * Checks through the API how a customer statement shows changes made after the day of the invoice.
 * One invoice is rewritten a day later and must look as if it had been so from the start; then a
 * voucher is voided and both its sides must stay visible. The steps share one shop and one clock
 * and build on each other, so their order matters.
 */
import { expect, test, vi } from "vitest";
import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { openShop, today } from "../shop.fixture.ts";

const { till } = await openShop();
const enter = <Answer>(path: string, body: object) => till.get<Answer>(`POST /api/v1${path}`, body);
const tomorrow = addDays(today, 1);

test("a discount that is taken back is no invoice, and a rewritten invoice leaves no trace on a later day", async () => {
  const editing = { allowInvoiceEditing: true, invoiceEditWindow: "month", editRecordMode: "rewrite" };
  await till.get("PUT /api/v1/settings/billing", { value: { enableRoundOff: false, ...editing } });
  const person = { name: "Hemali Kolhar", phone: "9000000041" };
  const { id: customerId } = await enter<CustomerResponse>("/customers", person);
  const lamp = { itemName: "Lamp", quantity: "1", uom: "pcs", gstRate: "0", gstType: "exclusive" };
  const lines = [{ ...lamp, unitPrice: "900" }];
  const { id, items } = await enter<BillDetailResponse>("/bills", { customerId, lines });
  // Finalized with no payment, so the full 900 is owed before the edit.
  await enter(`/bills/${id}/finalize`, { payments: [] });
  const statement = (days: string) =>
    till.get<CustomerStatementResponse>(
      `GET /api/v1/reports/customer-statement?customerId=${customerId}${days}`,
    );

  // Moves the clock on by a day, so the edit is made later than the invoice's own date.
  vi.setSystemTime(new Date(`${tomorrow}T06:00:00Z`));
  const corrected = [{ ...lamp, unitPrice: "700", sourceLineId: items[0]?.id }];
  await enter(`/bills/${id}/edit`, { customerId, lines: corrected });
  // The opening balance is already 700, not 900 with a row of -200 on the day of the edit.
  expect(await statement(`&from=${tomorrow}`)).toMatchObject({
    ...{ openingBalance: "700.00", rows: [], closingBalance: "700.00" },
  });
  expect((await statement("")).rows).toMatchObject([{ date: today, type: "invoice", debit: "700.00" }]);

  await till.get("PUT /api/v1/settings/billing", { value: { editRecordMode: "correction" } });
  const { items: chart } = await till.get<Page<AccountResponse>>("GET /api/v1/accounting/accounts");
  // Account ids aren't known beforehand, so they are looked up by code.
  const account = (code: string) => chart.find((row) => row.code === code)?.id;
  const voucher = await enter<{ id: string }>("/accounting/vouchers", {
    ...{ type: "journal", voucherDate: tomorrow },
    lines: [
      { accountId: account("6400"), debit: "50" },
      { accountId: account("1300"), credit: "50", customerId },
    ],
  });
  await enter(`/accounting/vouchers/${voucher.id}/void`, { reason: "Not agreed" });
  const { rows } = await statement(`&from=${tomorrow}`);
  // Both rows are payments: the credit of 50 took debt off, and voiding it puts the debt back
  // under the same name.
  expect(rows.slice(-2)).toMatchObject([
    { type: "payment", credit: "50.00" },
    { type: "payment", debit: "50.00" },
  ]);
});
