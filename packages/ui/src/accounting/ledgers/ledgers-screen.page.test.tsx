/*
 * Drives the ledgers page in a real browser against a fake server and checks what the reader
 * meets: focus, address, figures, and rows. Answers are set up with testServer before openPage,
 * because the page starts to read as soon as it opens. Handlers written as functions run per
 * request, so a test can change a local flag or look at the query to alter the next answer. The
 * last test needs no page and calls the export directly.
 */
import { expect, test } from "vitest";
import "#ui/kit/theme/index.css";
import { page, userEvent } from "vitest/browser";
import type { AccountLedgerResponse, LedgerRow } from "#shared/accounting/account-ledgers.ts";
import { openPage, Refused, testServer } from "#ui/testing/test-page.tsx";
import { account, booksShop, page as listPage } from "../accounting.fixture.ts";
import { accountLedgerExport } from "./export.ts";

const bank = account("a1", "Bank", { code: "1201", roles: ["bank"] });
/**
 * A debit of 1200.00 lifts the opening -1500.00 to -300.00, which is why runningBalance stays
 * below zero on a bank account.
 */
const row: LedgerRow = {
  entryId: "e1",
  entryNumber: "JE-1",
  entryDate: "2026-09-05",
  narration: "Sale to Ravi Kumar",
  sourceType: "bill",
  sourceId: "b1",
  sourceLabel: "I-7",
  contraAccount: "Sundry Debtors",
  contraParty: "Ravi Kumar",
  partyName: null,
  debit: "1200.00",
  credit: "0.00",
  runningBalance: "-300.00",
  rate: null,
};
/**
 * The sums must agree: -1500.00 + 1200.00 - 0.00 = -300.00. Other tests spread this object and
 * replace just the fields they are about; with nextCursor null it is a ledger of a single page.
 */
const ledger: AccountLedgerResponse = {
  account: bank,
  openingBalance: "-1500.00",
  closingBalance: "-300.00",
  totalDebit: "1200.00",
  totalCredit: "0.00",
  movementCount: 1,
  rows: [row],
  nextCursor: null,
};

test("an account that the search finds opens by the keyboard, and a row shows its whole entry", async () => {
  // The ledger's handler reads this flag on each request, so the first read fails and the one
  // after Retry succeeds without a second testServer.
  let isAway = true;
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([bank]),
    "GET /api/v1/accounting/accounts/a1/ledger": () => (isAway ? new Refused(503, "AWAY") : ledger),
    "GET /api/v1/accounting/journal-entries/e1": {
      id: "e1",
      entryNumber: "JE-1",
      entryDate: "2026-09-05",
      sourceType: "bill",
      sourceId: "b1",
      sourceLabel: "I-7",
      narration: null,
      reversesEntryId: null,
      totalDebit: "1200.00",
      totalCredit: "1200.00",
      lines: [],
      createdAt: "2026-09-05T05:00:00.000Z",
    },
  });
  await page.viewport(1366, 680);
  const { router } = await openPage("/accounting/ledgers");
  const found = page.getByRole("button", { name: /1201\s*Bank/ });
  await expect.element(found).toBeVisible();
  // Keys go to whatever holds the focus, so this has to be settled before any are pressed.
  await expect
    .element(page.getByRole("searchbox", { name: "Find account, customer or supplier..." }))
    .toHaveFocus();
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}");
  await expect.poll(() => router.state.location.search).toBe("?account=a1");

  await expect.element(page.getByText("Could not load this ledger")).toBeVisible();
  // Flipped before the click, since the retry asks the server at once.
  isAway = false;
  await userEvent.click(page.getByRole("button", { name: "Retry" }));
  await expect.element(page.getByText("Sale to Ravi Kumar")).toBeVisible();
  // An asset stands on the debit side, so -300.00 is labelled Cr, and the figure keeps its minus
  // sign beside the label.
  await expect
    .poll(() => [...document.querySelectorAll("tfoot td")].map((cell) => cell.textContent))
    .toEqual(["Closing Balance", "1,200.00", "0.00", "-300.00 Cr"]);

  // The row leads to entry e1, and that entry names bill b1 as its source; the address at the end
  // proves that both ids were carried through.
  await userEvent.click(page.getByText("Sale to Ravi Kumar"));
  await userEvent.click(page.getByRole("button", { name: "Open document" }));
  // The bills are loaded first.
  await expect
    .poll(() => router.state.navigation.location ?? router.state.location)
    .toMatchObject({
      pathname: "/bills",
      search: "?bill=b1",
    });
});

test("a period on its way pales the figures of the last one, and is found again on coming back", async () => {
  // While true, the ledger's answer is a promise that never settles. The waiting state then lasts
  // as long as the test needs, with no race against a quick answer.
  let isSlow = false;
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([bank]),
    "GET /api/v1/accounting/accounts/a1/ledger": () => (isSlow ? new Promise<never>(() => {}) : ledger),
  });
  const { router } = await openPage("/accounting/ledgers?account=a1");
  const entries = page.getByText("1 entry this period");
  await expect.element(entries).toBeVisible();
  // Set after the first figures are on screen, so that there is something old to keep while the
  // new period is awaited.
  isSlow = true;
  await userEvent.click(page.getByRole("button", { name: "All time" }));
  await userEvent.click(page.getByRole("button", { name: "Last Month" }));
  // The old count must still be in the page, under an ancestor marked busy; had the figures been
  // taken away, there would be no element to start from.
  await expect.poll(() => entries.element().closest("[aria-busy]")?.ariaBusy).toBe("true");

  // Leaving unmounts the screen. The address it returns to has neither from nor to, so the period
  // can come only from what was kept.
  await router.navigate("/accounting");
  await router.navigate("/accounting/ledgers?account=a1");
  await expect.element(page.getByRole("button", { name: "Last Month" })).toBeVisible();
});

test("sums of crores stand whole at the foot of a ledger", async () => {
  // Nine digits before the point, grouped the Indian way as 99,99,99,999.99; the closing balance
  // needs still more room for its minus sign and side.
  const [totalDebit, closingBalance] = ["999999999.99", "-999999999.99"];
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([bank]),
    "GET /api/v1/accounting/accounts/a1/ledger": { ...ledger, totalDebit, closingBalance },
  });
  await page.viewport(1366, 680);
  await openPage("/accounting/ledgers?account=a1");
  await expect.element(page.getByText("99,99,99,999.99", { exact: true }).last()).toBeVisible();
  // A cell whose content is wider than its box has a scrollWidth above its clientWidth.
  const cut = [...document.querySelectorAll("tfoot td")].filter(
    (cell) => cell.scrollWidth > cell.clientWidth,
  );
  // Comparing texts instead of a count makes a failure name the figures that were cut.
  expect(cut.map((cell) => cell.textContent)).toEqual([]);
});

test("a ledger closes with its last entry, also with one that came in between two pages", async () => {
  // 1200.00 more on top of -300.00 gives 900.00. The first page still says that the ledger closes
  // at -300.00, and the second page says 900.00.
  const sale = { ...row, entryId: "e2", narration: "Sold meanwhile", runningBalance: "900.00" };
  const later = { ...ledger, rows: [sale], closingBalance: "900.00", movementCount: 2 };
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([bank]),
    "GET /api/v1/accounting/accounts/a1/ledger": (_body, _headers, query) =>
      query.has("cursor") ? later : { ...ledger, nextCursor: "p2" },
  });
  await openPage("/accounting/ledgers?account=a1");
  await userEvent.click(page.getByRole("button", { name: "Load more" }));
  await expect.element(page.getByText("Sold meanwhile")).toBeVisible();
  // The foot has to follow the page loaded last, or it would contradict the row right above it.
  expect(document.querySelector("tfoot td:last-child")?.textContent).toBe("900.00 Dr");
});

test("another period leaves no row of the last one, also where postings are split by rate", async () => {
  const sales = account("a1", "Sales", { type: "income" });
  // Parts with the same entryId and a rate are merged into one row on screen, so the two of e1
  // read as a single sale.
  const part = (entryId: string, rate: string): LedgerRow => ({
    ...row,
    entryId,
    narration: `Sale ${entryId}`,
    rate: { rate, kind: "intra", returns: false, untagged: false },
  });
  const [march, may] = [[part("e1", "5"), part("e1", "18")], [part("e2", "5")]];
  // A request without dateFrom is the one for all time; choosing Last Month adds the date and so
  // switches the answer.
  testServer({
    ...booksShop,
    "GET /api/v1/accounting/accounts": listPage([sales]),
    "GET /api/v1/accounting/accounts/a1/ledger": (_body, _headers, query) => ({
      ...ledger,
      account: sales,
      rows: query.has("dateFrom") ? may : march,
    }),
  });
  await openPage("/accounting/ledgers?account=a1");
  await expect.element(page.getByText("Sale e1")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "All time" }));
  await userEvent.click(page.getByRole("button", { name: "Last Month" }));
  await expect.element(page.getByText("Sale e2")).toBeVisible();
  // One entry with one part is expected, so any row left over from e1 would raise the count.
  expect(document.querySelectorAll("tbody tr[data-guide-id^='accounting.ledger.r']")).toHaveLength(1);
});

test("an exported ledger names whose account a line is, else who stands on its other side", () => {
  // One line has just its own party, the other just the party across from it, so each source of
  // the name is tried alone.
  const owed = { ...row, partyName: "Meera Nair", contraParty: null };
  const { table } = accountLedgerExport({ ...ledger, rows: [owed, row] }, false, []);
  // Found by its header, so columns may be reordered without breaking the test.
  const party = table.columns.findIndex(({ header }) => header === "Party");
  // Two entries give three table rows: the first one belongs to no party and has null there.
  expect(table.rows.map((cells) => cells[party])).toEqual([null, "Meera Nair", "Ravi Kumar"]);
});
