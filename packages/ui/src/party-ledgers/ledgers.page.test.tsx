/*
 * Drives the customer and supplier ledger pages in a browser against a faked server and checks
 * what the user sees. Each test hands testServer a table of routes, mostly shop with an answer
 * replaced or added, opens a page by its address and acts through roles and labels. The answers
 * hold fixed figures, so the expected balances can be worked out by hand. expect.element and
 * expect.poll wait for the page to catch up, while a plain expect looks once, so it has to follow
 * a step that has already waited.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { statementRow } from "#shared/reports/party-statements.fixture.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import type { LedgerShare } from "#shared/settings/sharing.ts";
import { cellsOf } from "#ui/kit/list/cells.fixture.ts";
import { keepIn, openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";

/**
 * The figures hang together: 100.00 brought forward plus 1200.00 billed is 1300.00, and less
 * 1800.50 paid it is -500.50, a credit. The net movement is 1200.00 - 1800.50 = -600.50. Change
 * one and the others must follow, since the tests expect several of them on screen.
 */
const statement: CustomerStatementResponse = {
  customer: { id: "c1", name: "Ravi Kumar", phone: "9845012345", email: null },
  period: { from: null, to: "2026-06-30" },
  openingBalance: "100.00",
  carriedForward: "100.00",
  rows: [
    statementRow("invoice", {
      reference: "I-7",
      billId: "b1",
      itemCount: 1,
      debit: "1200.00",
      balance: "1300.00",
    }),
    statementRow("payment", {
      reference: "R-3",
      paymentMethod: "upi",
      credit: "1800.50",
      balance: "-500.50",
    }),
  ],
  totalDebit: "1200.00",
  totalCredit: "1800.50",
  netMovement: "-600.50",
  closingBalance: "-500.50",
  closingSense: "cr",
  totalBilled: "1200.00",
  totalPaid: "1800.50",
  totalReturned: "0.00",
  outstanding: "0.00",
  transactionCount: 2,
  isOverdue: false,
  overdueSince: null,
};

/**
 * Here the age band depends on the balance being exactly "0.00"; a negative balance gets
 * "days0To30" like a positive one.
 */
const party = (customerId: string, name: string, balance: string) => ({
  customerId,
  name,
  phone: null,
  priceTierName: "Wholesale",
  balance,
  ageBand: balance === "0.00" ? "settled" : "days0To30",
});

/**
 * The rights most tests sign in with. The supplier test adds two of its own.
 */
const permissions = ["customers.view", "suppliers.view", "billing.payment.record", "sharing.ledger.manage"];
/**
 * Asha Rao comes first and Ravi Kumar second, an order the keyboard test relies on. A nextCursor
 * of null ends the list, so the header speaks of the total and not of the parties listed so far.
 */
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/ledger/parties": {
    items: [party("c2", "Asha Rao", "500.00"), party("c1", "Ravi Kumar", "-500.50")],
    nextCursor: null,
  },
  "GET /api/v1/reports/customer-statement": statement,
};

test("a customer chosen from the list by the keyboard opens with what is owed after each row", async () => {
  testServer(shop);
  const { screen, router } = await openPage("/customers/ledger");
  // Asha's 500.00 alone: Ravi's -500.50 is money held in advance and is not set off against it.
  await expect.element(screen.getByText("₹500 total outstanding")).toBeVisible();
  await userEvent.click(page.getByRole("searchbox", { name: "Search customers" }));
  // Two steps down reach the second party, and Enter opens it. The address checked below proves
  // that it was c1.
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}");
  await expect.element(page.getByText("Wholesale · 9845012345")).toBeVisible();
  expect(router.state.location.search).toBe("?customer=c1");
  // The period has ended: what is owed today may differ.
  await expect.element(page.getByText("In credit as of 30 Jun 2026")).toBeVisible();
  // The first cell of each row is left out. That leaves the opening row with its balance alone,
  // and the later rows show 1,300 Dr turning into 500.50 Cr.
  await expect
    .poll(() => cellsOf("tbody").map((cells) => cells.slice(1)))
    .toEqual([
      ["₹100Dr"],
      ["I-7", "Invoice1 item", "-", "₹1,200", "-", "₹1,300Dr"],
      ["R-3", "PaymentUPI", "-", "-", "₹1,800.50", "₹500.50Cr"],
    ]);

  // With invoices alone, the footer's credit falls to ₹0 while the closing balance stays
  // ₹500.50Cr: the totals follow the filter, the balance is that of the whole account.
  await userEvent.click(page.getByRole("radio", { name: "Invoices" }));
  await expect.poll(() => cellsOf("tfoot")).toEqual([["Closing balance", "₹1,200", "₹0", "₹500.50Cr"]]);
  // The statement holds no return, so the filter leaves nothing and the table says so instead of
  // standing empty.
  await userEvent.click(page.getByRole("radio", { name: "Returns" }));
  await expect.element(page.getByText("Nothing of this kind in the period")).toBeVisible();
});

test("a return that was cancelled leaves no row behind in a filtered ledger", async () => {
  // Both rows share the id and reference of one return. The credit takes 100.00 down to 50.00 and
  // the debit brings it back to 100.00, so the rows after them still add up.
  const goods = { id: "r1", reference: "SR-1" };
  const rows = [
    statementRow("return", { ...goods, credit: "50.00", balance: "50.00" }),
    statementRow("return", { ...goods, debit: "50.00", balance: "100.00" }),
    ...statement.rows,
  ];
  testServer({ ...shop, "GET /api/v1/reports/customer-statement": { ...statement, rows } });
  await openPage("/customers/ledger?customer=c1");
  // The opening balance, two return rows, the invoice and the payment make five.
  await expect.poll(() => cellsOf("tbody").length).toBe(5);
  await userEvent.click(page.getByRole("radio", { name: "Payments" }));
  // The opening row has its balance in the second cell, where the other rows have their reference.
  // The debit of the cancelled return must go along with its credit, or it would show up here.
  await expect.poll(() => cellsOf("tbody").map((cells) => cells[1])).toEqual(["₹100Dr", "R-3"]);
});

test("when the customers could not be read, nobody is told that nothing is owed", async () => {
  testServer({ ...shop, "GET /api/v1/ledger/parties": new Refused(503, "Busy") });
  const { screen } = await openPage("/customers/ledger");
  await expect.element(page.getByText("The ledger could not be loaded")).toBeVisible();
  // This looks once without waiting, so it comes after the failure notice is visible. Earlier it
  // would pass merely because nothing had loaded yet.
  expect(screen.getByText("total outstanding").elements()).toEqual([]);
  // The routes are replaced while the page is open, so Retry gets a good answer without a reload.
  testServer(shop);
  await userEvent.click(page.getByRole("button", { name: "Retry" }));
  await expect.element(screen.getByText("₹500 total outstanding")).toBeVisible();
});

const LINK: LedgerShare = {
  id: "l1",
  partyKind: "customer",
  partyId: "c1",
  partyName: "Ravi Kumar",
  fromDate: "2025-04-01",
  toDate: "2025-06-30",
  expiresAt: "2027-09-30T00:00:00.000Z",
  createdAt: "2026-06-30T00:00:00.000Z",
  shareUrl: "https://shop.example/l/1",
};

test("a link is sent only while it shows the chosen days", async () => {
  // Shared by both routes: the POST changes its first entry, so a later GET lists the link with
  // its new days.
  const links = [LINK];
  const asked: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/sharing/ledger": links,
    "POST /api/v1/sharing/ledger": (request) => {
      asked.push(request);
      links[0] = { ...LINK, toDate: "2025-07-30" };
      return links[0];
    },
  });
  await openPage("/customers/ledger?customer=c1");
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  const address = page.getByRole("textbox", { name: "Public link" });
  const send = page.getByRole("button", { name: "Open WhatsApp" });
  await expect.element(address).toHaveValue(LINK.shareUrl);
  await expect.element(page.getByLabelText("Link expires in")).toHaveValue("1y");
  // The days in the dialog are still those of the link, so there is nothing to update.
  await expect.element(page.getByRole("button", { name: "Update link" })).toBeDisabled();

  const months = page.getByRole("textbox", { name: "Month" });
  // The second month field belongs to the end date. Typing 07 turns 2025-06-30 into 2025-07-30.
  await userEvent.click(months.nth(1));
  await userEvent.keyboard("07");
  // The URL is the same before and after the update, so this empty field in between is what shows
  // that the old link was withdrawn.
  await expect.element(address).toHaveValue("");
  await expect.element(send).toBeDisabled();
  await userEvent.click(page.getByRole("button", { name: "Update link" }));
  await expect.element(address).toHaveValue(LINK.shareUrl);
  await expect.element(send).toBeEnabled();
  // Exactly one request with the new end date: typing alone has asked for nothing.
  expect(asked).toEqual([
    { partyKind: "customer", partyId: "c1", fromDate: "2025-04-01", toDate: "2025-07-30", expiry: "1y" },
  ]);
});

test("a link up to the day on which it was made is made anew for what is owed today", async () => {
  const asked: unknown[] = [];
  // The link ends on the day of its createdAt, 2026-06-30. Update link can be pressed although no
  // date was touched, unlike in the test before.
  testServer({
    ...shop,
    "GET /api/v1/sharing/ledger": [{ ...LINK, toDate: "2026-06-30" }],
    "POST /api/v1/sharing/ledger": keepIn(asked, LINK),
  });
  await openPage("/customers/ledger?customer=c1");
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  await userEvent.click(page.getByRole("button", { name: "Update link" }));
  // The start is kept and the end moves to today. The rest of the request is not compared.
  await expect.poll(() => asked).toMatchObject([{ fromDate: LINK.fromDate, toDate: businessToday() }]);
});

test("nothing is sent while nobody knows the balance", async () => {
  // Holds one good reading. The page uses it up, for Share cannot be pressed before the statement
  // has arrived, and the next reading is refused.
  const readings = [statement];
  testServer({
    ...shop,
    "GET /api/v1/sharing/ledger": [LINK],
    "GET /api/v1/reports/customer-statement": () => readings.pop() ?? new Refused(500, "INTERNAL"),
  });
  await openPage("/customers/ledger?customer=c1");
  await userEvent.click(page.getByRole("button", { name: "Share" }));
  await expect.element(page.getByRole("textbox", { name: "Public link" })).toHaveValue(LINK.shareUrl);
  const send = page.getByRole("button", { name: "Open WhatsApp" });
  // The link itself is already shown by now, so what keeps the send button disabled is the missing
  // balance.
  await expect.element(page.getByRole("button", { name: "Retry" })).toBeVisible();
  await expect.element(send).toBeDisabled();
  // Puts one good reading back for Retry to fetch.
  readings.push(statement);
  await userEvent.click(page.getByRole("button", { name: "Retry" }));
  await expect.element(send).toBeEnabled();
  // A closing balance of -500.50 is worded as being in the customer's favour, without a minus
  // sign.
  await expect
    .element(page.getByRole("textbox", { name: "Message" }))
    .toHaveValue(expect.stringContaining("Balance: ₹500.50 in your favour."));
});

test("a supplier's statement begins with what was owed before, and its rows open their documents", async () => {
  const supplier = { id: "s1", name: "Annavelu Mills", phone: null, email: null };
  // The fields common to both rows. The payment sets its own paymentMethod after the spread, which
  // overrides the null here.
  const movement = { date: "2026-06-12", paymentMethod: null, note: null, account: "Purchases" };
  // For a supplier a credit raises the balance: 100.00 + 900.00 = 1000.00, and paying 1050.00
  // leaves -50.00, a debit. These are the opposite signs to the customer statement above.
  const server = testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: [...permissions, "reports.view", "purchasing.view"] },
    "GET /api/v1/suppliers": { items: [{ id: "s1", name: "Annavelu Mills", payable: "-50.00" }] },
    "GET /api/v1/reports/supplier-statement": {
      supplier,
      period: { from: null, to: "2026-06-30" },
      openingBalance: "100.00",
      rows: [
        {
          ...movement,
          id: "g1",
          type: "receipt",
          reference: "GRN-1",
          purchaseReceiptId: "g1",
          debit: "0.00",
          credit: "900.00",
          balance: "1000.00",
        },
        {
          ...movement,
          id: "p1",
          type: "payment",
          reference: "PAY-1",
          purchaseReceiptId: null,
          paymentMethod: "neft",
          debit: "1050.00",
          credit: "0.00",
          balance: "-50.00",
        },
      ],
      totalDebit: "1050.00",
      totalCredit: "900.00",
      closingBalance: "-50.00",
      closingSense: "dr",
      outstanding: "0.00",
    },
  });
  const { screen } = await openPage("/suppliers/ledger?supplier=s1");
  await expect.element(screen.getByText("No contact")).toBeVisible();
  // The one supplier listed has -50.00, an advance, so nothing is payable and the total is zero
  // rather than negative.
  await expect.element(screen.getByText("₹0 total payable")).toBeVisible();
  // The positive balances read Cr and the negative one Dr, the reverse of a customer's ledger.
  await expect
    .poll(() => cellsOf("tbody"))
    .toEqual([
      ["Opening balance", "₹100Cr"],
      ["12/06/26", "GRN-1", "Goods received", "Purchases", "-", "₹900", "₹1,000Cr"],
      ["12/06/26", "PAY-1", "PaymentNEFT", "Purchases", "₹1,050", "-", "₹50Dr"],
    ]);
  // The reference is a button, and pressing it must request the receipt named by
  // purchaseReceiptId.
  await userEvent.click(page.getByRole("button", { name: "GRN-1" }));
  await expect.poll(() => server.asked).toContain("GET /api/v1/purchasing/receipts/g1");
});
