/*
 * Drives the bell and its panel in a browser page with prepared server answers. Both tests use one
 * feed of three unread alerts, two of stock and one payment that leads to a customer. The first
 * marks by tab and then follows an alert; the second has the marking refused and expects the old
 * state back.
 */
import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { Refused } from "#ui/testing/test-page.tsx";

/**
 * The params hold what each type used here reads, so one set serves them all. The rest is spread
 * last and can replace a default such as category or target.
 */
const alert = (key: string, rest: object) => ({
  key,
  severity: "warning",
  category: "stock",
  occurredAt: "2026-06-12T10:00:00Z",
  read: false,
  params: { count: "1", name: key, more: "0", days: "3", amount: "500" },
  target: null,
  ...rest,
});

const feed = {
  items: [
    alert("Rice", { type: "stock_low" }),
    alert("Milk", { type: "stock_out" }),
    alert("Rao", {
      type: "payment_overdue",
      category: "payments",
      target: { entity: "customer", id: "c1" },
    }),
  ],
  unreadCount: 3,
};

test("reading all of one kind leaves the others, and an alert leads to its screen", async () => {
  const sent: unknown[] = [];
  // The added permission is what lets the payment alert through the feed's filter, so the bell
  // counts 3 here and 2 in the next test.
  const { screen, path } = await openFrame("/reports", {
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: [...clerk.permissions, "customers.view"] },
      "GET /api/v1/notifications": feed,
      "POST /api/v1/notifications/read": (body) => {
        sent.push(body);
        return {};
      },
    },
  });
  await userEvent.click(screen.getByRole("button", { name: "Notifications — 3 unread" }));
  await userEvent.click(screen.getByRole("tab", { name: "Stock" }));
  await userEvent.click(screen.getByRole("button", { name: "Read all" }));
  // Rice and Milk are marked, Rao is not: 3 - 2 = 1.
  await expect.element(screen.getByRole("button", { name: "Notifications — 1 unread" })).toBeVisible();
  // No alert in the feed is of this category, while the feed itself is not empty, so the text for
  // a filtered list is due.
  await userEvent.click(screen.getByRole("tab", { name: "System" }));
  await expect.element(screen.getByText("Nothing here")).toBeVisible();
  await userEvent.click(screen.getByRole("tab", { name: "All" }));
  await userEvent.click(screen.getByText("Payment overdue · Rao"));
  await expect.poll(path).toBe("/customers/ledger");
  // Two requests in this order: the keys under the stock tab together, then the one alert that was
  // opened.
  await expect.poll(() => sent).toEqual([{ keys: ["Rice", "Milk"] }, { keys: ["Rao"] }]);
});

test("what the server refuses to mark is unread again", async () => {
  const { screen } = await openFrame("/reports", {
    answers: {
      "GET /api/v1/notifications": feed,
      "POST /api/v1/notifications/read": new Refused(500, "INTERNAL"),
    },
  });
  // Without the right to see customers nothing is said of what they owe.
  const unread = screen.getByRole("button", { name: "Notifications — 2 unread" });
  await userEvent.click(unread);
  await userEvent.click(screen.getByRole("button", { name: "Read all" }));
  // The button is drawn only while the tab holds something unread, so it has to stand here once
  // the old feed is put back.
  await expect.element(screen.getByRole("button", { name: "Read all" })).toBeVisible();
  await expect.element(unread).toBeVisible();
});
