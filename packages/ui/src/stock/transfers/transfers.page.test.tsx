/*
 * Runs the transfers screen in a browser against answers that each test supplies by route.
 * openTransfers opens the page for a user who may see and manage stock, and a test adds or
 * replaces answers and collects the request bodies it wants to check. The tests follow a send that
 * is repeated after a failure, a cancellation, a count that must not be lost, a whole round by
 * keyboard, and a counter whose branch is closed.
 */
import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { clerk, openFrame, twoBranches } from "#ui/frame/test-frame.tsx";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { counterAuth, Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { TransfersPanel } from "./transfers-panel.tsx";

/**
 * In transit and outgoing, so it can be cancelled; a copy turned to incoming gets the form for the
 * arrival instead. The tests share this object and copy it before they change anything. The copies
 * are shallow, so the lines still belong to all of them.
 */
const transfer = {
  id: "t1",
  transferNumber: "DC-1",
  status: "in_transit",
  direction: "outgoing",
  fromBranchName: "Market Road",
  toBranchName: "Station Road",
  transferDate: "2026-06-12",
  note: null,
  receiveNote: null,
  lines: [
    {
      id: "l1",
      itemId: "sugar",
      itemName: "Sugar",
      uom: "kg",
      quantitySent: "2.500",
      quantityReceived: null,
    },
  ],
};

async function openTransfers(
  answers: Record<string, object>,
  platform?: NonNullable<Parameters<typeof openFrame>[1]>["platform"],
) {
  await page.viewport(1366, 768);
  // The answers of the test are spread last and win over the ones here, which lets a test replace
  // even the user or the branches.
  return openFrame("/items/transfers", {
    platform,
    screens: { "/items/transfers": TransfersPanel },
    answers: {
      "GET /api/v1/me": {
        ...clerk,
        branchIds: ["b1"],
        permissions: ["inventory.view", "inventory.transfer.manage"],
      },
      "GET /api/v1/branches": { branches: twoBranches, registrations: [] },
      "GET /api/v1/inventory/items": { items: [SUGAR], nextCursor: null },
      ...answers,
    },
  });
}

test("sent again after a failure, it is the same transfer", async () => {
  const keys: unknown[] = [];
  await openTransfers({
    "GET /api/v1/stock-transfers": { items: [], nextCursor: null },
    "GET /api/v1/stock-transfers/t1": transfer,
    "POST /api/v1/stock-transfers": (body: { idempotencyKey: string }) => {
      keys.push(body.idempotencyKey);
      // A 504 leaves open whether the transfer was booked, which is the case the key exists for.
      // Only the second try gets an answer.
      return keys.length === 1 ? new Refused(504, "NOT_FROM_SERVER") : { id: "t1", transferNumber: "DC-1" };
    },
  });
  await page.getByRole("button", { name: /^Send Stock/ }).click();
  // Nothing is clicked before typing, so this also relies on the search having the focus from the
  // start.
  await userEvent.keyboard("8901{Enter}");
  const send = page.getByRole("button", { name: "Send", exact: true });
  await expect.element(send).toBeEnabled();
  // Scanned goods do not go with a slip of the hand.
  await page.getByRole("button", { name: "Cancel", exact: true }).click();
  // The question appears because the scanned line made the form dirty; keeping on must leave that
  // line to be sent.
  await page.getByRole("button", { name: "Keep editing" }).click();
  await send.click();
  // The second click must not come before the first request has arrived, or the two tries would
  // not be told apart.
  await expect.poll(() => keys.length).toBe(1);
  await send.click();
  await expect.element(page.getByRole("dialog", { name: "DC-1" })).toBeVisible();
  // The same key on both requests is what lets a server see the second as a repeat and not as
  // another transfer.
  expect(keys[1]).toBe(keys[0]);
});

test("corrected after silence, it is told as what was sent first, and no second one leaves", async () => {
  const sent: { lines: { quantity: string }[]; idempotencyKey: string }[] = [];
  await openTransfers({
    "GET /api/v1/stock-transfers": { items: [], nextCursor: null },
    "GET /api/v1/stock-transfers/t1": transfer,
    "POST /api/v1/stock-transfers": (body: (typeof sent)[number]) => {
      sent.push(body);
      // The first body is recorded although its answer fails, as if the server had booked it and
      // the reply had been lost.
      return sent.length === 1 ? new Refused(504, "NOT_FROM_SERVER") : transfer;
    },
  });
  await page.getByRole("button", { name: /^Send Stock/ }).click();
  await userEvent.keyboard("8901{Enter}");
  const send = page.getByRole("button", { name: "Send", exact: true });
  await send.click();
  await expect.poll(() => sent.length).toBe(1);
  // The fields are inert while the send is running, so the correction waits until the button can
  // be used again.
  await expect.element(send).toBeEnabled();
  await page.getByRole("textbox", { name: "Qty Sugar" }).fill("2");
  await send.click();
  await page.getByRole("button", { name: "Keep it as saved" }).click();
  await expect.element(page.getByRole("dialog", { name: "DC-1" })).toBeVisible();
  // The field said 2 by the second try, yet both requests carry 1: keeping it as saved repeats
  // what went out first.
  expect(sent.map(({ lines }) => lines[0]?.quantity)).toEqual(["1", "1"]);
  expect(sent[1]?.idempotencyKey).toBe(sent[0]?.idempotencyKey);
});

test("a cancelled transfer is said to be back, though its dialog has changed by then", async () => {
  // Its own copy, since the answer to the cancellation changes the status in place. Later reads of
  // t1 then see it cancelled.
  const current = { ...transfer };
  await openTransfers({
    "GET /api/v1/stock-transfers": { items: [transfer], nextCursor: null },
    "GET /api/v1/stock-transfers/t1": current,
    "POST /api/v1/stock-transfers/t1/cancel": () => {
      current.status = "cancelled";
      return current;
    },
  });
  await page.getByRole("cell", { name: /DC-1/ }).click();
  await page.getByRole("button", { name: "Cancel Transfer" }).click();
  const question = page.getByRole("dialog", { name: "Cancel this transfer?" });
  // The button behind the question has the same name, so the search is limited to the dialog that
  // asks.
  const confirm = question.getByRole("button", { name: "Cancel Transfer" });
  await seeNotice(page.getByText("Transfer cancelled - the stock is back."), confirm.click());
  // Both have to go, the question and the transfer beneath it.
  await expect.poll(() => page.getByRole("dialog").elements()).toEqual([]);
});

test("what was counted of an arrival does not go with a slip of the hand", async () => {
  const incoming = { ...transfer, direction: "incoming" };
  await openTransfers({
    "GET /api/v1/stock-transfers": { items: [incoming], nextCursor: null },
    "GET /api/v1/stock-transfers/t1": incoming,
  });
  await page.getByRole("cell", { name: /DC-1/ }).click();
  const arrived = page.getByRole("textbox", { name: "Arrived Sugar" });
  // Filling raises the input event that marks the arrival as counted; without it Escape would
  // close the dialog without a question.
  await arrived.fill("2");
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(arrived).toHaveValue("2");
});

test("stock is sent and received without a mouse", async () => {
  const stored: (typeof transfer)[] = [];
  const sent: { lines: { quantity: string }[] }[] = [];
  await openTransfers({
    "GET /api/v1/stock-transfers": () => ({ items: stored, nextCursor: null }),
    "GET /api/v1/stock-transfers/t1": () => stored[0] ?? {},
    "POST /api/v1/stock-transfers": (body: (typeof sent)[number]) => {
      sent.push(body);
      // Stored as incoming although it was just sent from here, so that the same test can go on to
      // receive it.
      stored.push({ ...transfer, direction: "incoming" });
      return transfer;
    },
    "POST /api/v1/stock-transfers/t1/receive": () => Object.assign(stored[0] ?? {}, { status: "received" }),
  });
  // The text of a focused row begins with the number of its transfer, which is how the checks
  // below recognise it.
  const focused = () => document.activeElement?.textContent;
  await expect.element(page.getByRole("button", { name: /^Send Stock/ })).toBeVisible();
  await userEvent.keyboard("{Control>}n{/Control}");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toHaveFocus();
  await userEvent.keyboard("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty Sugar" })).toHaveValue("1");
  // The 3 typed between the two tabs is the quantity the request has to carry further down.
  await userEvent.keyboard("{Tab}3{Tab}");
  await expect.element(page.getByRole("textbox", { name: "Qty Sugar" })).toHaveFocus();
  // Enter in the last quantity leads back to the search, ready for the next goods.
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toHaveFocus();
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByRole("dialog", { name: "DC-1" })).toBeVisible();
  expect(sent[0]?.lines).toMatchObject([{ quantity: "3" }]);

  // Nothing was counted yet, so the dialog closes without a question and the focus has to land on
  // the row of the transfer.
  await userEvent.keyboard("{Escape}");
  await expect.poll(focused).toMatch(/^DC-1/);
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Arrived Sugar" })).toHaveFocus();
  // The two tabs lead from the quantity over the note to the button that books the arrival.
  await userEvent.keyboard("{Tab}{Tab}{Enter}");
  await expect.element(page.getByText("Received", { exact: true }).first()).toBeVisible();
  // Booking closes the dialog as well, and the focus must come back to the same row.
  await expect.poll(focused).toMatch(/^DC-1/);
});

test("a counter whose own branch is closed sends nothing from another one", async () => {
  const state = { enrolled: true, branchId: "b1", sync: { outbox: {}, lastCompletedAt: null } };
  // Closes only the branch that the counter belongs to; the other one stays active and could be
  // picked by mistake.
  const branches = twoBranches.map((branch) => ({ ...branch, isActive: branch.id !== "b1" }));
  await openTransfers(
    {
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.transfer.manage"] },
      "GET /api/v1/branches": { branches, registrations: [] },
      "GET /api/v1/stock-transfers": { items: [transfer], nextCursor: null },
    },
    {
      auth: counterAuth,
      db: {},
      device: { state: () => Promise.resolve(state as never), onStateChanged: () => () => {} },
    },
  );
  // The row has to be seen first. The check after it does not wait, and on a page still loading
  // the button would be absent for the wrong reason.
  await expect.element(page.getByRole("cell", { name: /DC-1/ })).toBeVisible();
  expect(page.getByRole("button", { name: /^Send Stock/ }).query()).toBeNull();
});
