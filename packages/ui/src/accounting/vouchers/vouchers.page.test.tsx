/*
 * Drives the voucher page in a browser against a test server whose answers are looked up by method
 * and path. Most tests open an address, act as a user would, and check the page or the request
 * bodies gathered in an array. A colleague's work is played by swapping server.answers midway, a
 * lost answer by a handler that throws, and a slow one by holding the response back. The mode is
 * written before the page opens, because the editor reads it when it is drawn.
 */
import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { holdRequests, openPage, testServer } from "#ui/testing/test-page.tsx";
import { account, booksShop, clickAndSee, page as listPage } from "../accounting.fixture.ts";
import { writeVoucherMode } from "./mode.ts";

/**
 * Two accounts are enough for a balanced journal. The empty list of posting rules matters too:
 * without an answer to that read the editor would count no voucher as complete.
 */
const books = {
  ...booksShop,
  "GET /api/v1/accounting/accounts": { items: [account("a1", "Rent"), account("a2", "Capital")] },
  "GET /api/v1/accounting/posting-rules": [],
};

/**
 * Rent is debited and Capital credited with the same amount, so the voucher balances. The id stays
 * v1 whatever the amount, so a second answer reads as the same voucher corrected by somebody.
 */
const rentOf = (amount: string) => {
  const line = { memo: null, customerId: null, supplierId: null, gstRate: null, supplyKind: null };
  return {
    id: "v1",
    type: "journal",
    number: "JNL-1",
    voucherDate: "2026-09-05",
    narration: "September rent",
    editBlockedReason: null,
    lines: [
      { ...line, accountId: "a1", debit: amount, credit: "0.00" },
      { ...line, accountId: "a2", debit: "0.00", credit: amount },
    ],
  };
};

/**
 * The options are looked for only after the click has opened the picker.
 */
const choose = async (picker: string, name: string) => {
  await userEvent.click(page.getByRole("combobox", { name: picker }));
  await userEvent.click(page.getByRole("option", { name }));
};

test("a narration leaves the lines as a colleague has corrected them meanwhile", async () => {
  const sent: unknown[] = [];
  const shop = {
    ...books,
    "GET /api/v1/accounting/vouchers/v1": rentOf("100.00"),
    "POST /api/v1/accounting/vouchers/v1/edit": (body: unknown) => {
      sent.push(body);
      return rentOf("90.00");
    },
  };
  const server = testServer(shop);
  await openPage("/accounting/vouchers/new?edit=v1");
  await userEvent.fill(page.getByRole("textbox", { name: "Narration" }), "October rent");
  // Swapped after the page has loaded 100.00 and before saving. Only the narration was touched, so
  // the lines that go out must carry the 90.00 found at the time of saving.
  server.answers = { ...shop, "GET /api/v1/accounting/vouchers/v1": rentOf("90.00") };
  await userEvent.click(page.getByRole("button", { name: "Save changes" }));
  await expect
    .poll(() => sent)
    .toMatchObject([{ narration: "October rent", lines: [{ debit: "90.00" }, { credit: "90.00" }] }]);
});

test("after a lost answer a colleague's amounts stay, and one's own that got through are known again", async () => {
  const sent: unknown[] = [];
  const shop = {
    ...books,
    "GET /api/v1/accounting/vouchers/v1": rentOf("100.00"),
    "POST /api/v1/accounting/vouchers/v1/edit": (body: unknown) => {
      // Noted before the failure, as with a request that arrives but whose answer is lost. The
      // page cannot tell whether it got through.
      sent.push(body);
      throw new TypeError("Failed to fetch");
    },
  };
  const server = testServer(shop);
  const { path } = await openPage("/accounting/vouchers/new?edit=v1");
  const save = page.getByRole("button", { name: "Save changes" });
  // Both sides are changed, since 90 against 100 would not balance and could not be saved.
  for (const name of ["Debit 1", "Credit 2"]) await userEvent.fill(page.getByRole("textbox", { name }), "90");
  await userEvent.click(save);
  await expect.element(page.getByRole("alert")).toBeVisible();
  // 80.00 is neither the 100.00 that was opened nor the 90.00 that was sent, so it must come from
  // somebody else and nothing may overwrite it.
  server.answers = { ...shop, "GET /api/v1/accounting/vouchers/v1": rentOf("80.00") };
  await userEvent.click(save);
  await expect.element(page.getByText(/^Somebody changed this voucher/)).toBeVisible();
  // 90.00 is what the first attempt sent, so that attempt is now known to have got through. The
  // page leaves as after a normal save.
  server.answers = { ...shop, "GET /api/v1/accounting/vouchers/v1": rentOf("90.00") };
  await userEvent.click(save);
  await expect.poll(path).toBe("/accounting/journal-entries");
  // Three presses of the button, but one request: the second was refused and the third found its
  // work done.
  expect(sent).toHaveLength(1);
});

test("an edited voucher leaves nothing in the fields of the next one", async () => {
  testServer({ ...books, "GET /api/v1/accounting/vouchers/v1": rentOf("100.00") });
  const { router } = await openPage("/accounting/vouchers/new?edit=v1");
  const debit = page.getByRole("textbox", { name: "Debit" }).first();
  await expect.element(debit).toHaveValue("100.00");
  // Waits until the edited voucher is fully in the form, so there is something that could be left
  // behind.
  await expect.element(page.getByRole("button", { name: "Save changes" })).toBeEnabled();

  // The router changes the address without a reload. Only the new key on the editor throws the old
  // state away.
  await router.navigate("/accounting/vouchers/new");
  await expect.element(debit).toHaveValue("");
  await expect.element(page.getByRole("textbox", { name: "Narration" })).toHaveValue("");
});

test("a new voucher takes no correction away unasked", async () => {
  testServer({ ...books, "GET /api/v1/accounting/vouchers/v1": rentOf("100.00") });
  const { router } = await openPage("/accounting/vouchers/new?edit=v1");
  const narration = page.getByRole("textbox", { name: "Narration" });
  await expect.element(narration).toHaveValue("September rent");
  await userEvent.fill(narration, "October rent");
  // Not awaited, because the next step has to answer the question that this navigation raises.
  void router.navigate("/accounting/vouchers/new");
  await userEvent.click(page.getByRole("button", { name: "Keep editing" }));
  await expect.element(narration).toHaveValue("October rent");
});

test("the key of the type that is open already keeps what is entered", async () => {
  const supplier = { id: "s1", name: "Ravi Traders", phone: null };
  testServer({
    ...books,
    "GET /api/v1/suppliers": listPage([supplier]),
    "GET /api/v1/suppliers/s1": supplier,
  });
  // Stored for user u1, under whose id the editor looks the mode up.
  writeVoucherMode("u1", "simple");
  await openPage("/accounting/vouchers/new?type=payment");
  const picker = page.getByRole("combobox", { name: "Supplier" });
  await userEvent.click(picker);
  await userEvent.click(page.getByRole("option", { name: "Ravi Traders" }));
  // F5 is the key for a payment, the type already open, so changeType returns before it resets the
  // party.
  await userEvent.keyboard("{F5}");
  await expect.element(picker).toHaveTextContent("Ravi Traders");
  // F6 turns the form into a receipt, where the supplier must be gone and a customer is asked for.
  await userEvent.keyboard("{F6}");
  await expect
    .element(page.getByRole("combobox", { name: "Customer" }))
    .toHaveTextContent("Choose a customer");
});

test("money that a colleague has booked since the party was chosen is an advance only if somebody says so", async () => {
  // The supplier carries no balance itself; the page reads it from the summary. The customer
  // brings balanceDue along in its own record.
  const supplier = { id: "s1", name: "Ravi Traders", phone: null };
  const customer = { id: "c1", name: "Asha Nair", phone: null, balanceDue: "500.00" };
  const cash = { id: "m1", name: "Cash", kind: "cash", isActive: true, isSystem: true, branchId: null };
  const sent: unknown[] = [];
  const shop = {
    ...books,
    "GET /api/v1/settings": { ...booksShop["GET /api/v1/settings"], moneyAccounts: [cash] },
    "GET /api/v1/suppliers": listPage([supplier]),
    "GET /api/v1/suppliers/s1": supplier,
    "GET /api/v1/suppliers/s1/summary": { payable: "500.00" },
    "GET /api/v1/customers": listPage([customer]),
    "GET /api/v1/customers/c1": customer,
    "GET /api/v1/payments": listPage([]),
    "POST /api/v1/accounting/payables/s1/payments": (body: unknown) => {
      sent.push(body);
      return { paymentId: "p1", paymentNumber: "PAY-1", amount: "500.00" };
    },
    "POST /api/v1/receipts": (body: unknown) => {
      sent.push(body);
      return { id: "r1", receiptNumber: "RCV-1", amount: "500.00" };
    },
  };
  const server = testServer(shop);
  writeVoucherMode("u1", "simple");
  const { router } = await openPage("/accounting/vouchers/new?type=payment");
  await choose("Supplier", "Ravi Traders");
  await expect.element(page.getByText("₹500.00")).toBeVisible();
  await userEvent.fill(page.getByLabelText("Amount"), "500");
  // The page has already shown 500.00. From here on the supplier is owed nothing, as if a
  // colleague had paid in between.
  server.answers = { ...shop, "GET /api/v1/suppliers/s1/summary": { payable: "0.00" } };
  const post = page.getByRole("button", { name: "Post" }).first();
  await post.click();
  await expect.element(page.getByText("Ravi Traders is owed ₹0.00 by now")).toBeVisible();
  await page.getByRole("button", { name: "Don’t record it" }).click();
  await expect.element(post).toBeEnabled();
  // Declining must send nothing and leave the voucher ready to post.
  expect(sent).toEqual([]);
  // The question has to come a second time. The editor keeps the 500.00 it first saw, although the
  // newest read already says 0.00; otherwise this press would go through unasked.
  await post.click();
  await page.getByRole("button", { name: "Record it as an advance" }).click();
  await expect.poll(() => sent).toMatchObject([{ amount: "500.00", paidFromAccountId: "m1" }]);

  // The customer's balance does not change meanwhile, so this receipt goes out without a question.
  await router.navigate("/accounting/vouchers/new?type=receipt");
  await choose("Customer", "Asha Nair");
  await expect.element(page.getByText("₹500.00")).toBeVisible();
  await userEvent.fill(page.getByLabelText("Amount"), "500");
  await post.click();
  // Index 1, because the supplier payment was the first request. The receipt carries the balance
  // that was on the screen.
  await expect.poll(() => sent[1]).toMatchObject({ owedAsShown: "500.00", moneyAccountId: "m1" });
});

test("a gateway's fee goes when the money comes from another account", async () => {
  const sent: unknown[] = [];
  // The ids follow the order: m0 is the card machine, m1 the cash and m2 the bank. The same three
  // are needed in the chart and in the settings, where the kind is added.
  const money = ["Card machine", "Cash", "Bank"].map((name, index) => ({
    ...account(`m${index}`, name),
    name,
  }));
  // The code 7060 is how the editor finds the account for bank charges, so a fee could be booked
  // if one were left.
  testServer({
    ...books,
    "GET /api/v1/settings": {
      ...booksShop["GET /api/v1/settings"],
      moneyAccounts: money.map(({ id, name }, index) => ({
        id,
        name,
        kind: ["clearing", "cash", "bank"][index],
        isActive: true,
        branchId: null,
      })),
    },
    "GET /api/v1/accounting/accounts": { items: [...money, account("a1", "Bank charges", { code: "7060" })] },
    "POST /api/v1/accounting/vouchers": (body) => {
      sent.push(body);
      return { number: "CTR-1", lines: [] };
    },
  });
  writeVoucherMode("u1", "simple");
  await page.viewport(1366, 680);
  await openPage("/accounting/vouchers/new?type=contra");
  await userEvent.fill(page.getByLabelText("Amount"), "1000");
  await choose("From", "Card machine");
  await choose("To", "Bank");
  await userEvent.fill(page.getByLabelText("Gateway fee"), "20");
  // The fee of 20 was typed while the card machine was the source. Cash takes its place, and the
  // fee has to go with it.
  await choose("From", "Cash");
  await clickAndSee(page.getByRole("button", { name: "Post voucher" }));
  await expect.element(page.getByText("CTR-1 posted")).toBeVisible();
  // toMatchObject also compares the length of arrays, so a third line for the fee would fail. The
  // bank gets the full 1000.00.
  expect(sent).toMatchObject([{ lines: [{ accountId: "m2", debit: "1000.00" }, { accountId: "m1" }] }]);
});

/** A voucher whose posting waits; what is typed meanwhile follows the save key. */
async function postSlowly(mode: "simple" | "accountant", number: string) {
  // Opening and posting are split: the test fills in the voucher between the two and then calls
  // the returned function with the keys to strike behind the save.
  const posted = heldBack();
  const voucher = { id: "v2", number, lines: [] };
  testServer({ ...books, "POST /api/v1/accounting/vouchers": () => posted.wait.then(() => voucher) });
  writeVoucherMode("u1", mode);
  await page.viewport(1366, 680);
  await openPage("/accounting/vouchers/new?type=journal");
  return async (keysBehind: string) => {
    await userEvent.keyboard(`{Control>}s{/Control}${keysBehind}`);
    // Seeing the disabled button first proves that the keys were struck while the post was still
    // waiting. Only then is the answer let go.
    await expect.element(page.getByRole("button", { name: /Posting/ })).toBeDisabled();
    posted.letGo();
    await expect.element(page.getByText(`${number} posted`)).toBeVisible();
  };
}

test("what is typed while a voucher is being posted is the next one's", async () => {
  const post = await postSlowly("simple", "JNL-2");
  const amount = page.getByLabelText("Amount");
  await userEvent.fill(amount, "1000");
  await choose("Debit", "Rent");
  await choose("Credit", "Capital");
  await userEvent.fill(page.getByRole("textbox", { name: "Narration" }), "September rent");
  // The keys run through the next voucher from its first control: 250 as the amount, Tab, rent in
  // the debit picker, and Tab to take it.
  await post("250{Tab}rent{Tab}");
  await expect.element(amount).toHaveValue("250");
  await expect.element(page.getByRole("combobox", { name: "Debit" })).toHaveTextContent("Rent");
  // The narration belonged to the posted voucher and was not typed again, so it must be empty.
  await expect.element(page.getByRole("textbox", { name: "Narration" })).toHaveValue("");
});

test("a voucher that was posted without an answer is told from one of another amount", async () => {
  // The list of vouchers is served from this array, so it is empty until the post below adds to
  // it.
  const posted: object[] = [];
  testServer({
    ...books,
    "GET /api/v1/accounting/vouchers": () => listPage(posted),
    "POST /api/v1/accounting/vouchers": () => {
      // Stored first and failed afterwards, so the voucher exists although the page was told
      // nothing.
      posted.push({ id: "v2", number: "JNL-4", amount: "1000.00", lines: [] });
      throw new TypeError("Failed to fetch");
    },
  });
  writeVoucherMode("u1", "simple");
  await openPage("/accounting/vouchers/new?type=journal");
  const amount = page.getByLabelText("Amount");
  await userEvent.fill(amount, "1000");
  await choose("Debit", "Rent");
  await choose("Credit", "Capital");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("Could not reach the server", { exact: false })).toBeVisible();
  // With 1200 in place of 1000 the new attempt cannot pass for a repeat of the stored voucher, so
  // the page has to ask whether both are wanted.
  await userEvent.fill(amount, "1200");
  await userEvent.keyboard("{Control>}s{/Control}");
  const question = page.getByRole("dialog", { name: "Already saved as JNL-4" });
  await expect.element(question).toHaveTextContent("Saved: ₹1,000.00. Record ₹1,200.00 more?");
});

test("a type chosen while lines are being posted begins without them", async () => {
  const post = await postSlowly("accountant", "JNL-3");
  const debit = page.getByRole("textbox", { name: "Debit 1" });
  await choose("Account 1", "Rent");
  await userEvent.fill(debit, "1000");
  await choose("Account 2", "Capital");
  await userEvent.fill(page.getByRole("textbox", { name: "Credit 2" }), "1000");
  // F5 arrives during the post, when changeType does nothing. It must take effect afterwards, on
  // the next voucher.
  await post("{F5}");
  await expect.element(page.getByRole("combobox", { name: "Voucher type" })).toHaveTextContent("Payment");
  // An empty debit shows that the lines just posted were not refitted into the payment.
  await expect.element(debit).toHaveValue("");
});

test("an account that is typed before the chart has come is chosen once it is there", async () => {
  testServer(books);
  writeVoucherMode("u1", "simple");
  // Has to be in place before the page opens, or the chart could arrive before the typing does.
  const answer = holdRequests("/accounting/accounts");
  await openPage("/accounting/vouchers/new?type=journal");
  const debit = page.getByRole("combobox", { name: "Debit" });
  await userEvent.click(debit);
  // No account can be offered yet when Tab leaves the picker, so the typed text must be kept and
  // matched once the chart has come.
  await userEvent.keyboard("rent{Tab}");
  answer();
  await expect.element(debit).toHaveTextContent("Rent");
});
