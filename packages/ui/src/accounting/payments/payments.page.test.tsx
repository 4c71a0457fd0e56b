/*
 * Drives the payments screen in a browser against a test server that answers by route. Each test
 * starts from the `booksShop` answers, overrides the routes it cares about, opens the page and
 * acts through visible names and roles. It then checks what is shown, where the page went or which
 * bodies were sent. Replacing `server.answers` halfway stands for something that changed on the
 * server while the page was open.
 */
import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import type { PaymentEditability } from "#shared/commerce/payments.ts";
import { holdRequests, openPage, Refused, testServer } from "#ui/testing/test-page.tsx";
import { booksShop, clickAndSee, page as listPage, receiptRow } from "../accounting.fixture.ts";

/**
 * The sums have to agree, as the first test counts on them: 500 for I-1, 300 for I-2 and 200 held
 * on account make up the 1000 received.
 */
const record: PaymentEditability = {
  kind: "receipt",
  id: "p1",
  number: "R-7",
  partyName: "Ravi Kumar",
  editBlockedReason: null,
  deleteBlockedReason: null,
  recordMode: "correction",
  window: "today",
  editableUntil: "2026-09-05",
  amount: "1000.00",
  method: "upi",
  reference: null,
  note: null,
  unallocated: "200.00",
  allocations: [
    { documentId: "b1", documentNumber: "I-1", date: null, amount: "500.00" },
    { documentId: "b2", documentNumber: "I-2", date: null, amount: "300.00" },
  ],
  openDue: "100.00",
  maxAmount: null,
};

test("a lower payment says which invoices will owe again, and a voided one says why", async () => {
  // The edit and the void share `keep`, so this holds both bodies in the order they were sent.
  const sent: unknown[] = [];
  const keep = (body: unknown) => {
    sent.push(body);
    return {};
  };
  const server = testServer({
    ...booksShop,
    "GET /api/v1/payments": listPage([receiptRow]),
    "GET /api/v1/payments/receipts/p1/editability": record,
    "POST /api/v1/payments/receipts/p1/edit": keep,
    "POST /api/v1/receipts/p1/void": keep,
  });
  await page.viewport(1366, 680);
  await openPage("/accounting/payments");
  const more = page.getByRole("button", { name: "More" });
  const menuItem = (name: string) => page.getByRole("menuitem", { name });
  await userEvent.hover(page.getByText("Ravi Kumar"));
  await userEvent.click(more);
  await userEvent.click(menuItem("Edit payment"));

  const save = page.getByRole("button", { name: "Save changes" });
  // Nothing differs from the record yet, so there is nothing to save.
  await expect.element(save).toBeDisabled();
  // Going from 1000 to 400 takes off 600. The 200 on account goes first, and the other 400 comes
  // from I-1, which keeps 100. I-2 keeps its 300, and 100 + 300 is the new amount.
  await userEvent.fill(page.getByLabelText("Amount"), "400");
  await expect.element(page.getByText("₹200.00 comes off the amount held on account")).toBeVisible();
  await expect.element(page.getByText("₹400.00 is released from I-1, which will owe it again")).toBeVisible();
  await clickAndSee(save);
  await expect.element(page.getByText("Payment updated")).toBeVisible();

  await userEvent.hover(page.getByText("Ravi Kumar"));
  await userEvent.click(more);
  await userEvent.click(menuItem("Void payment"));
  const confirm = page.getByRole("button", { name: "Void payment" });
  // Six characters, but only two once the spaces around them are dropped, which is too short for a
  // reason.
  await userEvent.fill(page.getByLabelText("Reason"), "  ab  ");
  await expect.element(confirm).toBeDisabled();
  await userEvent.fill(page.getByLabelText("Reason"), " Cheque bounced ");
  await clickAndSee(confirm);
  await expect.element(page.getByText("Payment voided")).toBeVisible();
  // The amount goes out as typed, the untouched fields as the record has them, and the reason
  // without its outer spaces.
  expect(sent).toEqual([
    { amount: "400", method: "upi", reference: null, note: null },
    { reason: "Cheque bounced" },
  ]);
  const listReads = () => server.asked.filter((route) => route === "GET /api/v1/payments").length;
  // One read opens the page and each of the two changes must bring another, so at least three are
  // expected. Polling is needed because the last read may come after the success message.
  await expect.poll(listReads).toBeGreaterThan(2);
});

test("who may see a supplier and not change him is led to his ledger", async () => {
  const permissions = ["accounting.view", "suppliers.view"];
  // Only the kind and the party are changed, so the row can still be found by the same name.
  const paid = { ...receiptRow, kind: "supplier_payment", partyType: "supplier", partyId: "s1" } as const;
  testServer({
    ...booksShop,
    "GET /api/v1/me": { ...booksShop["GET /api/v1/me"], permissions },
    "GET /api/v1/payments": listPage([paid]),
  });
  const { path } = await openPage("/accounting/payments");
  await userEvent.hover(page.getByText("Ravi Kumar"));
  await userEvent.click(page.getByRole("button", { name: "More" }));
  await userEvent.click(page.getByRole("menuitem", { name: "Open supplier" }));
  // The menu names the supplier's edit page first, but these permissions only allow viewing, so
  // the second path, the ledger, is taken.
  await expect.poll(path).toBe("/suppliers/ledger");
});

test("a note leaves the amount as a colleague has corrected it meanwhile", async () => {
  const sent: unknown[] = [];
  const shop = {
    ...booksShop,
    "GET /api/v1/payments": listPage([receiptRow]),
    "GET /api/v1/payments/receipts/p1/editability": record,
    "POST /api/v1/payments/receipts/p1/edit": (body: unknown) => sent.push(body),
  };
  const server = testServer(shop);
  await openPage("/accounting/payments");
  await userEvent.hover(page.getByText("Ravi Kumar"));
  await userEvent.click(page.getByRole("button", { name: "More" }));
  await userEvent.click(page.getByRole("menuitem", { name: "Edit payment" }));
  await userEvent.fill(page.getByLabelText("Note"), "By hand");
  const corrected = { ...record, amount: "900.00" };
  // The dialog was opened with 1000.00 and the colleague's 900.00 arrives only now, before saving.
  // The test passes only if saving reads the payment again.
  server.answers = { ...shop, "GET /api/v1/payments/receipts/p1/editability": corrected };
  await userEvent.click(page.getByRole("button", { name: "Save changes" }));
  // Only the note was typed here. Sending 1000.00 would undo the colleague's correction.
  await expect
    .poll(() => sent)
    .toEqual([{ amount: "900.00", method: "upi", reference: null, note: "By hand" }]);
});

test("older payments that cannot be read say why", async () => {
  const route = "GET /api/v1/payments";
  // The second argument makes this page say that older payments follow, without which there would
  // be no "Load more" button.
  const server = testServer({ ...booksShop, [route]: listPage([receiptRow], "older") });
  await openPage("/accounting/payments");
  const more = page.getByRole("button", { name: "Load more" });
  await expect.element(more).toBeVisible();
  // Set after the first page has loaded, so only the read of the older payments is refused.
  server.answers = { ...booksShop, [route]: new Refused(422, "BUSY") };
  await userEvent.click(more);
  await expect.element(page.getByRole("alert")).toBeVisible();
});

test("no amount can be typed into a payment while its change is being saved", async () => {
  testServer({
    ...booksShop,
    "GET /api/v1/payments": listPage([receiptRow]),
    "GET /api/v1/payments/receipts/p1/editability": record,
    "POST /api/v1/payments/receipts/p1/edit": {},
  });
  await openPage("/accounting/payments");
  await userEvent.hover(page.getByText("Ravi Kumar"));
  await userEvent.click(page.getByRole("button", { name: "More" }));
  await userEvent.click(page.getByRole("menuitem", { name: "Edit payment" }));
  const amount = page.getByLabelText("Amount");
  await userEvent.fill(amount, "400");
  // Must come after the dialog has read the payment, since that route contains the same path, and
  // before the click, so that the saving stays unfinished until `answer` is called.
  const answer = holdRequests("/payments/receipts");
  const save = page.getByRole("button", { name: "Save changes" });
  await userEvent.click(save);
  await expect.element(save).toBeDisabled();
  // Calling `focus` on a disabled field does nothing, so a field without focus shows that it
  // cannot be typed into.
  amount.element().focus();
  await expect.element(amount).not.toHaveFocus();
  // Lets the held request finish, so that it does not outlast the test.
  answer();
});
