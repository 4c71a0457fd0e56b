/*
 * Opens the frame with a faked counter device and checks the notices strip in both its shapes: one
 * notice with its button, and several behind a summary line. The signed-in clerk may create
 * invoices and nothing else, which decides which notices they can close.
 */
import { expect, test, vi } from "vitest";
import type { CounterNotice } from "#shared/sync/counter-notices.ts";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { counterAuth } from "#ui/testing/test-page.tsx";

const MISSING: CounterNotice = {
  kind: "missing numbers",
  isCertain: true,
  papers: [{ number: "I-A-26-000012", kind: "invoice" }],
};
/**
 * The books quantity carries three decimals here and is expected on screen as 177.
 */
const COUNT: CounterNotice = {
  kind: "count again",
  goods: [
    { itemId: "b", name: "Butter 500 g", sold: 5, changedAt: "2026-07-14T12:35:00Z", books: "177.000" },
  ],
};

/**
 * The device's state goes on answering with the notices, and its change subscription never fires.
 * The text can therefore leave the screen only through the state that closeNotice resolves to,
 * which the strip writes into the query cache.
 */
function counter(...notices: CounterNotice[]) {
  const outbox = { pending: 0, quarantined: 0, oldestPendingAt: null };
  const state = { enrolled: true, notices, sync: { lastCompletedAt: "2026-07-14", outbox } };
  const closeNotice = vi.fn(async () => ({ ...state, notices: undefined }) as unknown as DeviceState);
  const device = { state: async () => state, closeNotice, onStateChanged: () => () => {} };
  return { device: device as never, closeNotice };
}

test("one notice stands above every screen until somebody who makes bills has dealt with it", async () => {
  const { device, closeNotice } = counter(MISSING);
  const { screen } = await openFrame("/any", {
    answers: { "GET /api/v1/me": { ...clerk, permissions: ["billing.invoice.create"] } },
    platform: { auth: counterAuth, device },
  });
  const text = screen.getByText("I-A-26-000012 was given here and is in nobody's books.");
  await expect.element(text).toBeVisible();
  await screen.getByRole("button", { name: "Entered" }).click();
  await expect.element(text).not.toBeInTheDocument();
  // A notice of this kind is closed by its kind alone, without the paper numbers.
  expect(closeNotice).toHaveBeenCalledWith("missing numbers");
});

test("several open below one line, and say who can deal with them", async () => {
  const { device } = counter(MISSING, COUNT);
  const { screen } = await openFrame("/any", {
    answers: { "GET /api/v1/me": { ...clerk, permissions: ["billing.invoice.create"] } },
    platform: { auth: counterAuth, device },
  });
  // Each of the two notices makes one sentence, hence 2.
  await expect.element(screen.getByText("2 things at this counter wait for somebody.")).toBeVisible();
  await screen.getByRole("button", { name: "Show" }).click();
  // A pattern, because the time in the middle depends on how the date is formatted.
  await expect.element(screen.getByText(/^Butter 500 g: 5 sold before .* \(books: 177\)\.$/)).toBeVisible();
  // The clerk's permission does not cover stock, so this notice shows whom to tell in place of a
  // button.
  await expect.element(screen.getByText("Tell whoever manages the stock")).toBeVisible();
});
