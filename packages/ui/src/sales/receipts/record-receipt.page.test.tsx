/*
 * Runs RecordReceiptModal in a real browser page against a small fake server, which stands in for
 * apiConfig.fetch and keeps its books in the variables at module level. A receipt that is accepted
 * is appended to the taken list and lowers the open invoices, so later proposals, balances and
 * receipt lists reflect it. Tests steer the server by changing those variables, either before the
 * dialog opens or between two steps, to play lost answers, refusals and other counters. The books
 * are set up afresh before each test, and the expectations compare what the server booked, not
 * only what the dialog shows.
 */
import type { ReactNode } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { type CreateReceipt, OWES_LESS_CODE } from "#shared/commerce/receipts.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { apiConfig } from "#ui/api/client.ts";
import { QuestionHost } from "#ui/kit/overlay/question-host.tsx";
import { ToastProvider } from "#ui/kit/overlay/toast.tsx";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { onPlatform, testPlatform } from "#ui/platform/test-platform.tsx";
import { RecordReceiptModal } from "./record-receipt-modal.tsx";

// What the open invoices owe; each receipt that is taken lowers it.
let owed: Record<string, bigint>;
/** What the customer has paid ahead; below zero what he owes from before, without an invoice. */
let advance: bigint;
/**
 * Accepted receipts in the order they came. The position gives the id and the receipt number, so
 * entries are only appended.
 */
let taken: CreateReceipt[];
/** The invoice that another branch has made. */
let elsewhere: string;
/**
 * Starts as true: a test that wants UPI to go through has to switch it off first.
 */
let refusesUpi: boolean;
/** The receipt is taken, but its answer never arrives. */
let loses: boolean;
/** When the open invoices are known; rejected, they never are. */
let known: Promise<void>;

/**
 * Proposes how an amount in rupees is spread over the invoices that still owe something; settled
 * ones drop out. Sums are done in bigint paise and turned back into rupee text at the end. For
 * "700" against 600 and 400 the shares are 600 for INV-1 and 100 for INV-2.
 */
function suggestion(amount: string) {
  const open = Object.entries(owed).filter(([, left]) => left > 0n);
  const shares = allocateOutstanding(
    open.map(([key, outstanding]) => ({ key, outstanding })),
    toPaise(amount),
  );
  // The total counts invoices alone. Money paid ahead or an old debt shows up only in the
  // customer's balanceDue, so with 500 owed from before this says 1000 while the balance says
  // 1500. An invoice that the amount does not reach is still listed, with a share of zero.
  return {
    totalOutstanding: toRupees(open.reduce((sum, [, left]) => sum + left, 0n)),
    invoices: open.map(([billId, left]) => ({
      billId,
      billNumber: billId,
      invoiceDate: "2026-06-12",
      outstanding: toRupees(left),
      suggested: toRupees(shares.get(billId) ?? 0n),
      daysOverdue: 0,
      ...(billId === elsewhere && { branchId: "b2", branchName: "Kochi" }),
    })),
  };
}

/** The server's record of a receipt; a repeated key gives back the first one. */
const recordOf = (receipt: CreateReceipt) => {
  // The key has to be in the list by now, which the POST branch sees to. What comes back is the
  // stored receipt, so a repeat with another amount is answered with the first amount; the entry
  // at 0 becomes r0 and RCT-1.
  const at = taken.findIndex(({ idempotencyKey }) => idempotencyKey === receipt.idempotencyKey);
  return { ...taken[at], id: `r${at}`, receiptNumber: `RCT-${at + 1}` };
};

/**
 * The envelope of every successful answer; refusals are written out where they occur, since they
 * carry an error and a status.
 */
const answer = (data: unknown) => Response.json({ success: true, data });
// Every variable is set again here because tests change them freely; one left out would carry its
// value into the next test.
beforeEach(() => {
  itIsNoon();
  owed = { "INV-1": 600_00n, "INV-2": 400_00n };
  advance = 0n;
  taken = [];
  elsewhere = "";
  refusesUpi = true;
  loses = false;
  known = Promise.resolve();
  apiConfig.fetch = async (input, init) => {
    // The page's address serves as the base, so a relative path parses as well as a full one.
    const { pathname, searchParams } = new URL(String(input), location.href);
    if (pathname.endsWith("/receipts/suggest")) {
      // Waits before the proposal is worked out: an answer that was held back tells what is owed
      // when it is let go, not when it was asked for. If the promise is rejected, the request
      // fails as it would without a network.
      await known;
      return answer(suggestion(searchParams.get("amount") ?? "0"));
    }
    if (pathname.endsWith("/customers/c1")) {
      // Starting from the negated advance puts both cases into one sum: 200 paid ahead gives 1000
      // - 200 = 800, and an advance of -500 gives 1500.
      const balance = Object.values(owed).reduce((sum, left) => sum + left, -advance);
      return answer({ id: "c1", balanceDue: toRupees(balance) });
    }
    // Has to stand before the 404 below, which lets anything ending in /receipts pass on to be
    // booked. Only a request for all branches sees the receipts, newest first; one for a single
    // branch gets an empty list.
    if (pathname.endsWith("/receipts") && init?.method !== "POST") {
      // Another branch is in view than the one that takes the money.
      const isSeen = new Headers(init?.headers).get(BRANCH_HEADER) === ALL_BRANCHES;
      return answer({ items: isSeen ? taken.map(recordOf).reverse() : [], nextCursor: null });
    }
    if (!pathname.endsWith("/receipts")) return new Response("{}", { status: 404 });
    const receipt: CreateReceipt = JSON.parse(String(init?.body));
    // Refused before anything is booked, so neither the list nor the invoices change and the same
    // receipt can be sent again later.
    if (receipt.method === "upi" && refusesUpi) {
      return Response.json(
        { success: false, error: { code: "CONFLICT", message: "UPI is closed" } },
        { status: 409 },
      );
    }
    // A known key skips the checks as well as the booking. After 600 has settled INV-1 a repeat of
    // that receipt would otherwise be turned down, as the invoice owes nothing any more.
    if (!taken.some(({ idempotencyKey }) => idempotencyKey === receipt.idempotencyKey)) {
      // An invoice the server does not know counts as owing nothing, so any positive share for it
      // is refused. This check runs before the one on the balance and decides which error is seen
      // when both apply.
      if (receipt.allocations?.some(({ billId, amount }) => toPaise(amount) > (owed[billId] ?? 0n))) {
        const error = { code: "VALIDATION_ERROR", message: "That invoice is not an open one" };
        return Response.json({ success: false, error }, { status: 400 });
      }
      const now = Object.values(owed).reduce((sum, left) => sum + left, -advance);
      // Compares the balance the sender saw with the one of this moment. Shown 1000, now 250,
      // paying 1000: refused, with 250 sent along. An amount of up to 250 would pass, and so would
      // a receipt that does not say what was shown.
      const isLess = receipt.owedAsShown && now < toPaise(receipt.owedAsShown);
      if (isLess && toPaise(receipt.amount) > now) {
        const error = { code: OWES_LESS_CODE, message: "Owes less by now", owed: toRupees(now) };
        return Response.json({ success: false, error }, { status: 409 });
      }
      // Only the allocated shares lower what is owed. Money beyond them stays in the receipt and
      // does not raise the advance here.
      taken.push(receipt);
      for (const { billId, amount } of receipt.allocations ?? []) {
        owed[billId] = (owed[billId] ?? 0n) - toPaise(amount);
      }
    }
    // Comes after the booking on purpose: the receipt counts although the page sees a failed
    // request. Refusals have returned by now and still arrive.
    if (loses) throw new TypeError("Failed to fetch");
    return answer(recordOf(receipt));
  };
});
/**
 * Set by open, so a test can call it only after that.
 */
let openAgain: () => Promise<void>;
async function open(questions?: ReactNode, due?: string) {
  const close = vi.fn();
  // Made once per call and shared by both renderings; a new component type on the second one would
  // remount the whole tree instead of the dialog alone.
  const Platform = onPlatform(testPlatform());
  // Another key makes React drop the dialog with its state and mount a new one, while the toast
  // provider around it stays.
  const opening = (key: string) => (
    <Platform>
      <ToastProvider>
        <RecordReceiptModal key={key} customerId="c1" name="Meena" due={due} onClose={close} />
        {questions}
      </ToastProvider>
    </Platform>
  );
  const { rerender } = await render(opening("first"));
  openAgain = () => rerender(opening("second"));
  return close;
}
const amountOf = (method: string) => page.getByRole("textbox", { name: method, exact: true });
const submit = page.getByRole("button", { name: "Record Payment" });
/**
 * One flat row for each receipt: method, amount, then "invoice share" texts. A receipt without
 * allocations has two cells.
 */
const settled = () =>
  taken.map(({ method, amount, allocations }) => [
    method,
    amount,
    ...(allocations ?? []).map((share) => `${share.billId} ${share.amount}`),
  ]);

// Cash of 700 covers INV-1 with 600 and puts 100 on INV-2. Of the 1200 by UPI only the 300 left on
// INV-2 finds an invoice. UPI is refused at first, so the second press must send that part alone.
test("money in two ways settles the oldest invoices first, and what is taken is not taken again", async () => {
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await amountOf("Cash").fill("700");
  await page.getByRole("button", { name: "+ UPI" }).click();
  await expect.element(amountOf("UPI")).toHaveValue("300");
  await amountOf("UPI").fill("1200");
  await submit.click();

  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent(/₹700\.00 is recorded already.*UPI is closed/);
  // The row of what was booked has to go, or the next press would offer the same cash again.
  await expect.element(amountOf("Cash")).not.toBeInTheDocument();
  await expect.element(amountOf("UPI")).toHaveValue("1200");
  expect(close).not.toHaveBeenCalled();

  refusesUpi = false;
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([
    ["cash", "700.00", "INV-1 600.00", "INV-2 100.00"],
    ["upi", "1200.00", "INV-2 300.00"],
  ]);
});

test("what another counter took meanwhile is not asked for again", async () => {
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  // The proposal is there, too.
  await expect.element(submit).toBeEnabled();
  // The dialog still holds its proposal of 600 for INV-1, which the server now refuses. After that
  // it has to ask anew and arrive at the 400 of INV-2.
  owed["INV-1"] = 0n;
  await submit.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("That invoice is not an open one");
  await expect.element(amountOf("Cash")).toHaveValue("400");
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([["cash", "400.00", "INV-2 400.00"]]);
});

test("what pays a balance from before is not called an advance", async () => {
  // Below zero is debt: 1000 on invoices and 500 from before make 1500, and the 500 that no
  // invoice takes pays the old balance.
  advance = -500_00n;
  await open();
  await expect.element(amountOf("Cash")).toHaveValue("1500");
  await page.getByRole("button", { name: /Allocation/ }).click();
  await expect.element(page.getByText("₹500.00 (settles the account, not an invoice)")).toBeVisible();
});

test("an invoice gets no more than it is owed; what was typed stays beside another amount, and the others follow", async () => {
  const close = await open();
  await amountOf("Cash").fill("1500");
  await page.getByRole("button", { name: /Allocation/ }).click();
  await expect.element(page.getByText(/₹500\.00 \(Held as an advance/)).toBeVisible();
  const share = page.getByRole("textbox", { name: "Allocate INV-2" });
  await share.fill("450");
  await expect.element(page.getByText("More than this invoice owes")).toBeVisible();
  await expect.element(submit).toBeDisabled();

  // A share of 50 does not fit into 30, so saving is held back, but the typed text must survive.
  // With 600 it fits again: INV-2 keeps its 50 and INV-1 follows with 550.
  await share.fill("50.");
  await amountOf("Cash").fill("30");
  await expect.element(submit).toBeDisabled();
  await amountOf("Cash").fill("600");
  await expect.element(share).toHaveValue("50");
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([["cash", "600.00", "INV-1 550.00", "INV-2 50.00"]]);
});

test("money settles what is owed to its own branch first", async () => {
  // The fake proposal passes no branch to allocateOutstanding; the branch reaches the dialog only
  // as a field of the invoice. The 500 must nevertheless fill INV-2 with 400 before INV-1 gets
  // 100.
  elsewhere = "INV-1";
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await amountOf("Cash").fill("500");
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([["cash", "500.00", "INV-2 400.00", "INV-1 100.00"]]);
});

test("from a branch's list opens with what it says, though the customer owes the whole shop more", async () => {
  await open(undefined, "600.00");
  await expect.element(amountOf("Cash")).toHaveValue("600");
  await expect.element(page.getByText("₹1,000.00")).toBeVisible();
});

test.each([
  ["sent again as it stands", "700", true],
  ["corrected", "70", false],
])("a receipt whose answer was lost is taken once when it is %s", async (_, again, isDone) => {
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await amountOf("Cash").fill("700");
  loses = true;
  await submit.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent(/save once more, it is not done twice\.$/);
  loses = false;
  // The server counts the receipt by now: what it proposes for the same amount is another share.
  await amountOf("Cash").fill("1");
  await amountOf("Cash").fill(again);
  await submit.click();

  // Sent unchanged, it is answered with the first record and the dialog closes. Corrected to 70,
  // it must not be booked as a second receipt: the dialog tells of the 700 and shows the 300 that
  // remain. The books are the same in both cases.
  if (isDone) await expect.poll(() => close.mock.calls.length).toBe(1);
  else {
    await expect.element(page.getByRole("alert")).toHaveTextContent(/₹700\.00 is recorded already.*RCT-1/);
    await expect.element(amountOf("Cash")).not.toBeInTheDocument();
    await expect.element(page.getByText("₹300.00")).toBeVisible();
  }
  expect(settled()).toEqual([["cash", "700.00", "INV-1 600.00", "INV-2 100.00"]]);
});

test("after a lost answer the other way to pay still settles what it was meant for", async () => {
  refusesUpi = false;
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await amountOf("Cash").fill("700");
  await page.getByRole("button", { name: "+ UPI" }).click();
  await expect.element(amountOf("UPI")).toHaveValue("300");
  // Cash is booked while its answer is lost. When both go out again, cash has to be recognised as
  // the one already taken, and UPI has to land on the 300 still open on INV-2.
  loses = true;
  await submit.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  loses = false;
  // By now the first one counts, and ₹300.00 of the ₹1,000.00 are proposed.
  await expect.element(page.getByText(/₹300\.00 allocated/)).toBeVisible();
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([
    ["cash", "700.00", "INV-1 600.00", "INV-2 100.00"],
    ["upi", "300.00", "INV-2 300.00"],
  ]);
});

test("a receipt whose answer was lost is not taken again from another dialog", async () => {
  await open();
  await amountOf("Cash").fill("700");
  loses = true;
  await submit.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  loses = false;
  // State inside the first dialog is gone now, so the lost receipt has to be recognised from
  // elsewhere.
  await openAgain();
  await expect.element(amountOf("Cash")).toHaveValue("300");
  await amountOf("Cash").fill("700");
  await submit.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Already saved as RCT-1");
  await expect.element(page.getByText("₹300.00", { exact: true })).toBeVisible();
  expect(taken).toHaveLength(1);
});

// The counterpart to the test before: 300 is what the new dialog proposes once the lost 700
// counts, so it is a second payment and must go through without a question.
test("whoever sees in a new dialog that the lost receipt counts may take another amount at once", async () => {
  const close = await open();
  await amountOf("Cash").fill("700");
  loses = true;
  await submit.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  loses = false;
  await openAgain();
  await expect.element(amountOf("Cash")).toHaveValue("300");
  await submit.click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(taken.map(({ amount }) => amount)).toEqual(["700.00", "300.00"]);
});

test("a customer who has paid ahead is asked for the rest alone", async () => {
  advance = 200_00n;
  await open();
  await expect.element(amountOf("Cash")).toHaveValue("800");
  await expect.element(page.getByText("₹800.00", { exact: true })).toBeVisible();
});

test("nothing is recorded before it is known which invoices are open", async () => {
  known = Promise.reject(new TypeError("Failed to fetch"));
  await open();
  await amountOf("Cash").fill("300");
  await expect.element(page.getByText("What is owed could not be loaded")).toBeVisible();
  await expect.element(submit).toBeDisabled();
  // Each request for a proposal reads the variable anew, so replacing the promise is enough for
  // Retry to succeed.
  known = Promise.resolve();
  await page.getByRole("button", { name: "Retry" }).click();
  await expect.element(submit).toBeEnabled();
});

test("a save key that comes before the open invoices are known records once they are", async () => {
  await open();
  await expect.element(page.getByText("₹1,000.00", { exact: true })).toBeVisible();
  // Held back only after the first figures are shown, so it is the proposal for the newly typed
  // amount that is missing when the save key comes.
  const invoices = heldBack();
  known = invoices.wait;
  await userEvent.keyboard("300{Control>}s{/Control}");
  await expect.element(submit).toBeDisabled();
  expect(taken).toEqual([]);
  invoices.letGo();
  // No second press follows: the save that was asked for has to run by itself after the release.
  await expect.poll(() => taken.map(({ method, amount }) => `${method} ${amount}`)).toEqual(["cash 300.00"]);
});

test("an amount that is typed before the outstanding arrives stays", async () => {
  const outstanding = heldBack();
  known = outstanding.wait;
  await open();
  await userEvent.keyboard("30");
  outstanding.letGo();
  await expect.element(page.getByText("₹1,000.00")).toBeVisible();
  // One more digit shows that the arriving figures neither replaced the text nor selected it;
  // either would end in something other than 300.
  await userEvent.keyboard("0");
  await expect.element(amountOf("Cash")).toHaveValue("300");
});

test("an earlier try that is kept as it was saved ends the dialog", async () => {
  // The question about the earlier try is shown by QuestionHost, so it has to be rendered beside
  // the dialog.
  const close = await open(<QuestionHost />);
  loses = true;
  await amountOf("Cash").fill("100");
  await submit.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  loses = false;
  await amountOf("Cash").fill("150");
  await submit.click();
  await page.getByRole("button", { name: "Keep it as saved" }).click();
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(taken.map(({ amount }) => amount)).toEqual(["100.00"]);
});

test.each([
  ["Don’t record it", []],
  ["Record it as an advance", [["cash", "1000.00"]]],
])("an old debt that a colleague has entered as paid is asked about: %s", async (answer, booked) => {
  owed = {};
  advance = -1000_00n;
  const close = await open(<QuestionHost />);
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await expect.element(submit).toBeEnabled();
  // Changed after the dialog has shown 1000, so the receipt carries an outdated balance and is
  // refused. The rest asked about is 1000 - 250 = 750; declining leaves 250 in the field and books
  // nothing.
  advance = -250_00n;
  await submit.click();
  await expect.element(page.getByRole("dialog", { name: "Meena owes ₹250.00 by now" })).toBeVisible();
  await expect.element(page.getByText(/Is the rest, ₹750\.00, an advance\?/)).toBeVisible();
  await page.getByRole("button", { name: answer }).click();
  if (booked.length > 0) await expect.poll(() => close.mock.calls.length).toBe(1);
  else await expect.element(amountOf("Cash")).toHaveValue("250");
  expect(settled()).toEqual(booked);
});

test("from a part of the debt Tab leads on to its button, and the other ways to pay come behind", async () => {
  const close = await open();
  await expect.element(amountOf("Cash")).toHaveValue("1000");
  await userEvent.keyboard("40");
  const passed: unknown[] = [];
  for (let step = 0; step < 7; step++) {
    await userEvent.keyboard("{Tab}");
    // Buttons with only an icon have no text, so their label is taken instead.
    const { textContent, ariaLabel } = document.activeElement ?? {};
    passed.push(textContent || ariaLabel);
  }
  // The first two stops are left open here; the order counts from Cancel on.
  expect(passed.slice(2)).toEqual(["Cancel", "Record Payment", "Close", "Remove Cash", "+ UPI"]);
  await amountOf("Cash").click();
  // Two stops, then Cancel, then Record Payment: the fourth Tab lands on the button that Enter
  // presses.
  await userEvent.keyboard("{Tab}{Tab}{Tab}{Tab}{Enter}");
  await expect.poll(() => close.mock.calls.length).toBe(1);
  expect(settled()).toEqual([["cash", "40.00", "INV-1 40.00"]]);
});
