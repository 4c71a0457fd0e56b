import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import type { WaitingDocument } from "#shared/sync/waiting-documents.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { counterAuth, seeNotice } from "#ui/testing/test-page.tsx";

const refused: WaitingDocument = {
  id: "b1",
  kind: "invoice",
  number: { number: "I-A-26-000007" },
  customerName: "Asha Rao",
  customerPhone: "9845012345",
  lines: [{ itemName: "Sona rice 5 kg", quantity: "2.000", uom: "pcs", lineTotal: "596.00" }],
  totals: { total: "596.00" },
  payments: [
    { method: "upi", amount: "500.00" },
    { method: "cash", amount: "96.00" },
  ],
  createdAtClient: "2026-07-14T09:00:00Z",
  isRefused: true,
  reason: "400 VALIDATION_ERROR: The totals don't add up",
  refusedWith: "VALIDATION_ERROR",
  formerShop: null,
};

test("a refused sale is read from the badge by keys: what, to whom, how paid, and why not", async () => {
  const outbox = { pending: 0, quarantined: 1, oldestPendingAt: null };
  const state = {
    enrolled: true,
    tenantId: clerk.tenantId,
    sync: { lastCompletedAt: "2026-07-14T09:00:00Z", outbox },
  };
  const sync = vi.fn(() => Promise.resolve(state as never));
  const device = { state: () => Promise.resolve(state as never), sync, onStateChanged: () => () => {} };
  let waiting = refused;
  const db = { waiting: () => Promise.resolve([waiting]) };
  const { screen } = await openFrame("/any", { platform: { auth: counterAuth, device, db: db as never } });
  const badge = screen.getByRole("button", { name: "1 needs attention" });
  await expect.element(badge).toBeVisible();
  badge.element().focus();
  await userEvent.keyboard("{Enter}");
  const dialog = screen.getByRole("dialog");
  for (const said of [
    "I-A-26-000007 · Asha Rao",
    "Sona rice 5 kg × 2 pcs",
    "UPI ₹500.00, Cash ₹96.00",
    "The totals don't add up",
    "Mend in the shop’s lists",
  ])
    await expect.element(dialog).toHaveTextContent(said);
  // The shop has mended that, and now the server says no in a way that this counter does not know.
  waiting = {
    ...refused,
    isRefused: false,
    reason: "422 SHOP_CLOSED: The year is closed",
    refusedWith: null,
  };
  const why = "Tried again, and the server did not take I-A-26-000007 · Asha Rao: The year is closed";
  await seeNotice(screen.getByText(why), dialog.getByRole("button", { name: "Try again now" }).click());
  expect(sync).toHaveBeenCalled();
  await expect.element(dialog).toHaveTextContent("It is tried again by itself");
});

test("when the server has been silent for long, whoever manages the shop is led to where it may be now", async () => {
  const oldestPendingAt = new Date(Date.now() - 660_000).toISOString();
  const outbox = { pending: 1, quarantined: 0, oldestPendingAt };
  const state = {
    enrolled: true,
    tenantId: clerk.tenantId,
    sync: { lastCompletedAt: "2026-07-14T09:00:00Z", outbox },
  };
  const device = { state: () => Promise.resolve(state as never), onStateChanged: () => () => {} };
  const waiting = { ...refused, isRefused: false, reason: "transport: no route", refusedWith: null };
  const db = { waiting: () => Promise.resolve([waiting]) };
  const paired = { origin: "http://10.0.0.2:3001", serverId: "s1", pairedAt: "" };
  const discovery = { paired: () => Promise.resolve(paired) };
  const { screen } = await openFrame("/any", {
    answers: { "GET /api/v1/me": { ...clerk, permissions: [...clerk.permissions, "settings.global"] } },
    platform: { auth: counterAuth, device, db: db as never, discovery },
  });
  await screen.getByRole("button", { name: "1 not synced" }).click();
  const dialog = screen.getByRole("dialog");
  await expect.element(dialog).toHaveTextContent("as soon as the server answers");
  expect(dialog.getByText(/another address by now/).query()).toBeNull();
  noteServerAnswers(false);
  onTestFinished(() => noteServerAnswers(true));
  await expect.element(dialog.getByText(/another address by now/)).toBeVisible();
  await expect.element(dialog.getByText("Find your shop’s server")).toBeVisible();
});
