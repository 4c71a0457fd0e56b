import { onTestFinished, test } from "vitest";
import { STAFF } from "#dev/shop-server/seed/staff.ts";
import { startCounter } from "./counter.ts";

async function openCounter() {
  const counter = await startCounter();
  onTestFinished(counter.close);
  await counter.open();
  await counter.see("Quick Create");
  return counter;
}

test("a customer is found by keys alone, and alerts that were read stay read", async () => {
  const counter = await openCounter();
  // The dashboard lists invoices of its own.
  await counter.goTo("/reports");
  await counter.see("Quick Create");
  await counter.press("Control+k");
  await counter.type("adhikaran");
  await counter.see("Customers");
  await counter.click("Customers");
  const isFound = (shown: string) => /\nAdhikaran|Adhikaran\n/.test(shown) && !shown.includes("I-26-");
  await counter.waitUntil(isFound, "No customer was found");
  await counter.press("ArrowDown");
  await counter.press("Enter");
  await counter.waitUntil(() => /\/customers\/.+\/edit$/.test(counter.page.url()), "The record did not open");

  await counter.goTo("/reports");
  await counter.click("Notifications");
  await counter.click("Read all");
  await counter.waitUntil((shown) => !shown.includes("Read all"), "Nothing was marked");
  await counter.restart();
  await counter.goTo("/reports");
  await counter.click("Notifications");
  await counter.see("out of stock");
  await counter.waitUntil((shown) => !shown.includes("Read all"), "The alerts are unread again");
});

test("the next person at the counter finds what is theirs, and nothing else", async () => {
  const counter = await openCounter();
  await counter.see("Accounting");
  await counter.click(STAFF[0].name);
  await counter.click("Sign out");
  await counter.signIn("cashier");
  await counter.see("Quick Create");
  await counter.waitUntil((shown) => !/Accounting|Expenses|Insights/.test(shown), "A cashier sees too much");
  await counter.press("Control+b");
  await counter.waitUntil(() => counter.page.url().endsWith("/billing"), "No bill was started");
});
